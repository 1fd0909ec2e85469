import { signal, type Signal } from '@preact/signals';
import type { CategoryCourse, CourseData } from '../../../backend/course_net';
import type { Reply } from '../../../backend/reply';
import type { Navigator } from '../../../platform/navigator';
import type { DevicePageSurroundings } from './surroundings';

const pageName = '设备教程视频页面';

/** Teaching videos and courses for one kind of device. */
export class DeviceVideos {
  readonly videos = signal<readonly CourseData[]>([]);
  readonly courses = signal<readonly CategoryCourse[]>([]);
  readonly actions = signal<readonly CategoryCourse[]>([]);
  /** Of the lists that are still empty */
  readonly state = signal<'loading' | 'failed' | 'shown'>('loading');
  #isClosed = false;

  constructor(
    private readonly deviceCategory: string,
    private readonly needs: Pick<DevicePageSurroundings, 'courses' | 'music' | 'track'>,
    private readonly navigator: Navigator,
  ) {}

  fetchVideos = async () => {
    this.state.value = 'loading';
    const request = { applicationScenes: '教学视频', deviceCategoryName: this.deviceCategory } as const;
    const isThere = this.#show(this.videos, await this.needs.courses.queryVideo(request));
    this.state.value = isThere ? 'shown' : 'failed';
    return isThere;
  };

  /** One after the other, in the order of their tabs */
  fetchAll = async () => {
    const { queryCategoryCourse } = this.needs.courses;
    if (!(await this.fetchVideos())) return;
    this.state.value = 'loading';
    const isWhole =
      this.#show(this.courses, await queryCategoryCourse(this.deviceCategory, '分类视频')) &&
      this.#show(this.actions, await queryCategoryCourse(this.deviceCategory, '动作分类'));
    this.state.value = isWhole ? 'shown' : 'failed';
  };

  onClose = () => {
    this.#isClosed = true;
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

  #show<T>(list: Signal<readonly T[]>, reply: Reply<readonly T[] | null>) {
    if (!reply.ok || this.#isClosed) return false;
    list.value = reply.data ?? [];
    return true;
  }
}
