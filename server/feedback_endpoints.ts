import { localDateTime } from '../src/platform/local_time.ts';
import type { Endpoints } from './endpoints.ts';

export const feedbackEndpoints: Endpoints = {
  'GET appFeedback/queryFeedback': ({ member }) => member.feedback,
  'POST appFeedback/addFeedback': ({ member, body }) => {
    const id = member.feedback.length + 1;
    member.feedback.unshift({
      ...body,
      id,
      feedbackId: id,
      feedbackDate: localDateTime(Date.now()),
      feedbackStatus: '已提交',
    });
    return null;
  },
};
