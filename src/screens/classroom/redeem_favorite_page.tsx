import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { PageDataView } from '../shared/page_data_view';
import { CourseCards } from './course_pane';
import type { RedeemFavoriteController } from './redeem_favorite_controller';
import css from './redeem_favorite_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/redeem_favorite': object;
  }
}

export const RedeemFavoritePage = ({ favorite }: { favorite: RedeemFavoriteController }) => (
  <main class={css.page}>
    <CustomAppBar title={translate('myFavourites')} />
    <div class={css.list}>
      <PageDataView of={favorite.favorites} empty={translate('noFavourites')}>
        {(courses) => <CourseCards classroom={favorite} courses={courses} />}
      </PageDataView>
    </div>
  </main>
);
