import type { AnimCourse, CourseNet } from '../../backend/course_net';
import type { Navigator } from '../../platform/navigator';
import { listData } from './list_data';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/all_anim': { in: { deviceCategory: string } };
  }
}

/** Every move that can be trained with one kind of device */
export class AllAnimController {
  readonly animCourseList;

  constructor(
    deviceCategory: string,
    net: Pick<CourseNet, 'queryAnimCourse'>,
    private readonly navigator: Pick<Navigator, 'push'>,
  ) {
    this.animCourseList = listData(() => net.queryAnimCourse('', deviceCategory));
  }

  onInit() {
    void this.animCourseList.load();
  }

  onClose() {
    this.animCourseList.onClose();
  }

  selectItem = (data: AnimCourse) => void this.navigator.push('/anim_course', { data, canExercise: true });
}
