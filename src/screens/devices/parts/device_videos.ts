import type { CategoryCourse, CourseData } from '../../../backend/course_net';
import type { Navigator } from '../../../platform/navigator';
import { PageData, silently } from '../../shared/page_data';
import type { DevicePageSurroundings } from './surroundings';

const pageName = '设备教程视频页面';

/** Teaching videos and courses for one kind of device */
export class DeviceVideos {
  readonly videos = new PageData(() => {
    const request = { applicationScenes: '教学视频', deviceCategoryName: this.deviceCategory } as const;
    return this.needs.courses.queryVideo(request);
  }, silently);
  readonly courses = this.#coursesOf('分类视频');
  readonly actions = this.#coursesOf('动作分类');

  constructor(
    private readonly deviceCategory: string,
    private readonly needs: Pick<DevicePageSurroundings, 'courses' | 'music' | 'track'>,
    private readonly navigator: Navigator,
  ) {}

  fetchVideos = () => this.videos.load();

  /** One after the other, in the order of their tabs */
  fetchAll = async () => {
    await this.fetchVideos();
    await this.courses.load();
    await this.actions.load();
  };

  onClose = () => {
    for (const list of [this.videos, this.courses, this.actions]) list.onClose();
  };

  play = ({ videoLink: link }: CourseData) => {
    this.needs.music.pause();
    return this.navigator.push('/video', { link });
  };

  /** Its time counts as that of a page. */
  playCounted = async (video: CourseData) => {
    this.needs.track.trackBegin(pageName);
    await this.play(video);
    this.needs.track.trackEnd(pageName);
  };

  openCourse = (data: CategoryCourse) => {
    this.needs.music.pause();
    void this.navigator.push('/category_course', { data });
  };

  browseMoves = () => void this.navigator.push('/all_anim', { deviceCategory: this.deviceCategory });

  #coursesOf(type: string) {
    return new PageData(() => this.needs.courses.queryCategoryCourse(this.deviceCategory, type), silently);
  }
}
