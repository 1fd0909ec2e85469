import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { PageDataView } from '../shared/page_data_view';
import type { AllAnimController } from './all_anim_controller';
import { MoveList } from './move_list';
import css from './course_page.module.css';

export const AllAnimPage = ({ library }: { library: AllAnimController }) => (
  <main class={css.page}>
    <CustomAppBar title={translate('moveLibrary')} />
    <div class={css.library}>
      <PageDataView of={library.animCourseList} empty={translate('nothingHereYet')}>
        {(moves) => <MoveList moves={moves} onSelect={library.selectItem} />}
      </PageDataView>
    </div>
  </main>
);
