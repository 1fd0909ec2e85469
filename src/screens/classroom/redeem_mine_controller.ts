import type { RxCourseItem } from '../../backend/redeem_courses';
import type { RedeemNet } from '../../backend/redeem_net';
import type { Navigator } from '../../platform/navigator';
import type { UserStore } from '../../stores/user_store';
import type { LoginQuestion } from '../shared/login_question';
import { PageData, silently } from '../shared/page_data';

export class RedeemMineController {
  readonly courses = new PageData<RxCourseItem[]>(
    async () => (this.isGuest ? { ok: true, data: [] } : this.net.mine()),
    silently,
  );

  constructor(
    private readonly net: Pick<RedeemNet, 'mine'>,
    private readonly user: Pick<UserStore, 'isGuestOrUnavailable'>,
    private readonly login: LoginQuestion,
    private readonly navigator: Navigator,
  ) {}

  get isGuest() {
    return this.user.isGuestOrUnavailable;
  }

  load = () => this.courses.loadAnother();
  onInit = this.load;
  onClose = () => this.courses.onClose();

  askToLogIn = () => this.login.ask();

  addCourse = () =>
    this.login.requireLoginThen(async () => {
      await this.navigator.push('/redeem_classroom');
      await this.load();
    });

  openCourse = ({ courseCode }: RxCourseItem) =>
    this.login.requireLoginThen(async () => {
      await this.navigator.push('/redeem_course', { courseCode });
      await this.load();
    });

  openReports = () => this.navigator.push('/redeem_training_report');
}
