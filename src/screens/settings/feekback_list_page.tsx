import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { TintedIcon } from '../../ui/tinted_icon';
import { PageDataView } from '../shared/page_data_view';
import type { FeekbackListController } from './feekback_list_controller';
import css from './feekback_records.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/feekback_list': object;
  }
}

export const FeekBackListPage = ({ records }: { records: FeekbackListController }) => (
  <div class={css.page}>
    <CustomAppBar title={translate('feedbackRecord')} />
    <main>
      <PageDataView of={records.feedbackList} empty={translate('noData')}>
        {(list) =>
          list?.map((record, place) => (
            <button key={place} type="button" class={css.row} onClick={() => records.jumeToDetail(record)}>
              <span class={css.content}>{record.feedbackContent}</span>
              <time>{record.feedbackDate}</time>
              <TintedIcon name="forward" size={42} class={css.arrow ?? ''} />
            </button>
          ))
        }
      </PageDataView>
    </main>
  </div>
);
