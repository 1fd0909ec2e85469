import type { FeedbackData } from '../../backend/feedback_net';
import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { FeekbackType, isFeekbackType } from './feekback_types';
import css from './feekback_records.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/feekback_detail': { in: { data: FeedbackData } };
  }
}

export const FeekBackDetailPage = ({ data }: { data: FeedbackData }) => (
  <div class={css.page}>
    <CustomAppBar title={translate('feedbackDetail')} />
    <main class={css.detail}>
      {isFeekbackType(data.feedbackType) && (
        <>
          <h2>{translate('feedbackType')}</h2>
          <FeekbackType of={data.feedbackType} />
        </>
      )}
      <p class={css.message}>{data.feedbackContent}</p>
      <time>{data.feedbackDate}</time>
    </main>
  </div>
);
