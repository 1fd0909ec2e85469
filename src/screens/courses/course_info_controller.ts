import type { CourseNet } from '../../backend/course_net';
import type { CourseInfo } from '../../backend/home_net';
import type { Navigator } from '../../platform/navigator';
import type { TrackStore } from '../../stores/track_store';
import { listData } from './list_data';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** `hasLevel`: it is known how hard the course is. Others have a word about them instead. */
    '/course_info': { in: { data: CourseInfo; hasLevel: boolean } };
  }
}

const videoPage = '发现页教程视频页面';

/** A course that is open to everyone: teaching videos and an explanation */
export class CourseInfoController {
  readonly videoList;

  constructor(
    { id }: Pick<CourseInfo, 'id'>,
    net: Pick<CourseNet, 'queryVideo'>,
    private readonly navigator: Pick<Navigator, 'push'>,
    private readonly track: Pick<TrackStore, 'trackBegin' | 'trackEnd'>,
  ) {
    this.videoList = listData(() => net.queryVideo({ courseId: `${id}` }));
  }

  onInit() {
    void this.videoList.load();
  }

  onClose() {
    this.videoList.onClose();
  }

  openVideo = async (link: string) => {
    this.track.trackBegin(videoPage);
    await this.navigator.push('/video', { link });
    this.track.trackEnd(videoPage);
  };
}
