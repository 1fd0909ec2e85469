import * as z from 'zod/mini';
import { orNull } from './or_null';
import type { RestClient } from './rest_client';

const feedbackData = z.object({
  feedbackUserId: z.int(),
  feedbackId: z.int(),
  phone: z.string(),
  feedbackContent: z.string(),
  feedbackDate: z.string(),
  id: z.int(),
  feedbackStatus: z.string(),
  feedbackType: orNull(z.int()),
});
export type FeedbackData = z.infer<typeof feedbackData>;

/** What a person fills in; the backend adds the rest. */
type NewFeedback = Pick<FeedbackData, 'feedbackUserId' | 'phone' | 'feedbackContent' | 'feedbackType'>;

export class FeedbackNet {
  constructor(private readonly client: RestClient) {}

  queryFeedbackHistory = () => this.client.get('appFeedback/queryFeedback', z.nullable(z.array(feedbackData)));

  addFeedback = (feedback: NewFeedback) =>
    this.client.post('appFeedback/addFeedback', z.unknown(), {
      feedbackId: 0,
      feedbackDate: '',
      id: -1,
      feedbackStatus: '',
      ...feedback,
    } satisfies FeedbackData);
}
