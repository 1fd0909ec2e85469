import type { RxCourseItem } from '../../backend/redeem_courses';
import type { RedeemNet } from '../../backend/redeem_net';
import { PageData, silently } from '../shared/page_data';
import type { RedeemClassroomController } from './redeem_classroom_controller';

type Classroom = Pick<RedeemClassroomController, 'openCourse' | 'flipFavorite'>;

export class RedeemFavoriteController {
  readonly favorites = new PageData<RxCourseItem[]>(() => this.net.favorites(), silently);
  readonly openCourse;

  constructor(
    private readonly net: Pick<RedeemNet, 'favorites'>,
    private readonly classroom: Classroom,
  ) {
    this.openCourse = classroom.openCourse;
  }

  onInit = () => this.favorites.load();

  toggleFavorite = async (course: RxCourseItem) => {
    const reply = await this.classroom.flipFavorite(course);
    if (reply?.ok) await this.favorites.load();
  };

  onClose() {
    this.favorites.onClose();
  }
}
