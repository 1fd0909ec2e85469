import { signal, type Signal } from '@preact/signals';
import type { CategoryCourse, CourseData } from '../../../backend/course_net';
import type { Reply } from '../../../backend/reply';
import type { Navigator } from '../../../platform/navigator';
import type { DevicePageSurroundings } from './surroundings';

const pageName = '设备教程视频页面';

/** Teaching videos and courses for one kind of device. What can't be loaded stays empty: they are never what a page is for. */
export class DeviceVideos {
  readonly videos = signal<readonly CourseData[]>([]);
  readonly courses = signal<readonly CategoryCourse[]>([]);
  readonly actions = signal<readonly CategoryCourse[]>([]);
  #isClosed = false;

  constructor(
    private readonly deviceCategory: string,
    private readonly around: Pick<DevicePageSurroundings, 'courses' | 'music' | 'track'>,
    private readonly navigator: Navigator,
  ) {}

  async fetchVideos() {
    const request = { applicationScenes: '教学视频', deviceCategoryName: this.deviceCategory } as const;
    return this.#show(this.videos, await this.around.courses.queryVideo(request));
  }

  /** One after the other, in the order of their tabs */
  async fetchAll() {
    const { queryCategoryCourse } = this.around.courses;
    if (!(await this.fetchVideos())) return;
    if (!this.#show(this.courses, await queryCategoryCourse(this.deviceCategory, '分类视频'))) return;
    this.#show(this.actions, await queryCategoryCourse(this.deviceCategory, '动作分类'));
  }

  onClose = () => {
    this.#isClosed = true;
  };

  play = ({ videoLink: link }: CourseData) => {
    this.around.music.pause();
    return this.navigator.push('/video', { link });
  };

  /** Its time counts as that of a page. */
  playCounted = async (video: CourseData) => {
    this.around.track.trackBegin(pageName);
    await this.play(video);
    this.around.track.trackEnd(pageName);
  };

  openCourse = (data: CategoryCourse) => {
    this.around.music.pause();
    void this.navigator.push('/category_course', { data });
  };

  browseMoves = () => void this.navigator.push('/all_anim', { deviceCategory: this.deviceCategory });

  #show<T>(list: Signal<readonly T[]>, reply: Reply<readonly T[] | null>) {
    if (!reply.ok || this.#isClosed) return false;
    list.value = reply.data ?? [];
    return true;
  }
}
