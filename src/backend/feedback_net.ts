import * as z from 'zod/mini';
import { integerIfAny, listReply, text } from './lenient_fields';
import type { RestClient } from './rest_client';

const feedbackData = z.object({ feedbackContent: z.string(), feedbackDate: text, feedbackType: integerIfAny });
export type FeedbackData = z.infer<typeof feedbackData>;

/** What a person fills in; the backend adds the rest. */
interface NewFeedback {
  feedbackUserId: number;
  phone: string;
  feedbackContent: string;
  feedbackType: number;
}

export class FeedbackNet {
  constructor(private readonly client: RestClient) {}

  queryFeedbackHistory = () => this.client.get('appFeedback/queryFeedback', listReply(feedbackData));

  addFeedback = (feedback: NewFeedback) =>
    this.client.post('appFeedback/addFeedback', z.unknown(), {
      feedbackId: 0,
      feedbackDate: '',
      id: -1,
      feedbackStatus: '',
      ...feedback,
    });
}
