import { PoseVideoView } from '../../../detection/pose_video_view';
import { translate } from '../../../l10n/translate';
import { KoLoadingView } from '../../../ui/ko_loading_view';
import { TintedIcon } from '../../../ui/tinted_icon';
import { ContainMediaView } from '../../shared/contain_media_view';
import type { LessonVideo } from '../lesson_video';
import css from './video_sight.module.css';

/** The lesson's video, or how its loading goes. */
export function VideoSight({ video }: { video: LessonVideo }) {
  const session = video.session.value;
  const state = video.state.value;
  return (
    <>
      {session && (
        <ContainMediaView sourceSize={session.size} fit="contain">
          <PoseVideoView session={session} />
        </ContainMediaView>
      )}
      <div class={css.cover} data-state={state}>
        {state !== 'ready' && <Loading video={video} />}
      </div>
    </>
  );
}

function Loading({ video }: { video: LessonVideo }) {
  const hasFailed = video.state.value === 'failed';
  const downloaded = video.downloaded.value;
  return (
    <>
      {hasFailed ? (
        <TintedIcon name="ui_error" size={110} class={css.accent} />
      ) : downloaded === undefined ? (
        <KoLoadingView size={160} />
      ) : (
        <progress class={css.bar} value={downloaded} aria-label={translate('loading')} />
      )}
      <p role="status">{video.status}</p>
      {hasFailed && (
        <button type="button" class={css.retry} onClick={video.load}>
          {translate('retry')}
        </button>
      )}
    </>
  );
}
