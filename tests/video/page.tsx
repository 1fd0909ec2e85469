import { signal } from '@preact/signals';
import { render } from 'preact';
import { PoseVideos, type PoseVideoSession } from '../../src/detection/pose_video_session';
import { PoseVideoView } from '../../src/detection/pose_video_view';
import { VideoCacheService } from '../../src/detection/video_cache_service';
import { loadTexts } from '../../src/l10n/translate';
import { webClock } from '../../src/platform/web/clock';
import { webFiles } from '../../src/platform/web/files';
import { webHashedWrite } from '../../src/platform/web/hashed_write';
import { webScreenMode } from '../../src/platform/web/screen_mode';
import { openWebVideoPlayer } from '../../src/platform/web/video_player';
import { webVideoStills } from '../../src/platform/web/video_stills';

await loadTexts('zh-CN');

/** Shows the video in the first of two places; the returned step moves it to the other. */
function show(session: PoseVideoSession) {
  const place = signal(0);
  const Places = () => (
    <>
      <header>{place.value === 0 && <PoseVideoView session={session} />}</header>
      <footer>{place.value === 1 && <PoseVideoView session={session} />}</footer>
    </>
  );
  render(<Places />, document.body);
  return () => void (place.value = 1);
}

const exposed = {
  cache: new VideoCacheService(webFiles, webHashedWrite, webClock),
  videos: new PoseVideos(openWebVideoPlayer, webClock),
  stills: webVideoStills,
  files: webFiles,
  screenMode: webScreenMode,
  show,
};

declare global {
  var lessons: typeof exposed;
}
globalThis.lessons = exposed;
