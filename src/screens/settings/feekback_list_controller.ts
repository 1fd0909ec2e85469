import type { FeedbackData, FeedbackNet } from '../../backend/feedback_net';
import type { Navigator } from '../../platform/navigator';
import { PageData } from '../shared/page_data';

export class FeekbackListController {
  readonly feedbackList = new PageData(() => this.net.queryFeedbackHistory());
  onInit = this.feedbackList.load;
  onClose = this.feedbackList.onClose;

  constructor(
    private readonly net: Pick<FeedbackNet, 'queryFeedbackHistory'>,
    private readonly navigator: Navigator,
  ) {}

  jumeToDetail(data: FeedbackData) {
    void this.navigator.push('/feekback_detail', { data });
  }
}
