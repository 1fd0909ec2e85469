import { PoseVideoView } from '../../detection/pose_video_view';
import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { KoCard } from '../../ui/ko_card';
import { KoLoadingView } from '../../ui/ko_loading_view';
import type { UnpackingVideo } from './unpacking_video';
import css from './unpacking_video_dialog.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    UnpackingVideoDialog: object;
  }
}

interface Props {
  route: Route<'UnpackingVideoDialog'>;
  video: UnpackingVideo;
}

/** What a slide board is for, when one has just been added */
export function UnpackingVideoDialog({ route, video }: Props) {
  const session = video.videoSession.value;
  return (
    <section class={css.dialog} role="dialog" aria-modal aria-label={translate('slideBoardGuide')}>
      <KoCard.nomal1 class={css.card}>
        <h2>{translate('slideBoardGuide')}</h2>
        <p>{translate('slideBoardGuideText')}</p>
        <div class={css.video}>
          {session?.isReady ? <PoseVideoView session={session} /> : <KoLoadingView size={70} />}
        </div>
      </KoCard.nomal1>
      <button type="button" class={css.close} aria-label={translate('close')} onClick={() => route.close()}>
        <img src="/assets/svg/close_while.svg" alt="" />
      </button>
    </section>
  );
}
