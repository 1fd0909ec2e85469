import { useContext } from 'preact/hooks';
import { PoseVideoView } from '../../detection/pose_video_view';
import { translate } from '../../l10n/translate';
import { KoLoadingView } from '../../ui/ko_loading_view';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import { ContainMediaView } from '../shared/contain_media_view';
import { CustomVideoControls } from './custom_video_controls';
import type { VideoController } from './video_controller';
import css from './video_page.module.css';

export function VideoPage({ video }: { video: VideoController }) {
  const { navigator } = useContext(Surroundings);
  const panel = video.panel.value;
  return (
    <main class={css.page}>
      {panel ? (
        <div class={css.panel}>
          <ContainMediaView sourceSize={panel.session.size} fit="contain">
            <PoseVideoView session={panel.session} />
          </ContainMediaView>
          <CustomVideoControls panel={panel} />
        </div>
      ) : (
        <>
          <button type="button" class={css.back} aria-label={translate('back')} onClick={() => navigator.back()}>
            <TintedIcon name="ui_back" />
          </button>
          {video.loadFailed.value ? <p role="alert">{translate('videoLoadFailed')}</p> : <KoLoadingView size={132.9} />}
        </>
      )}
    </main>
  );
}
