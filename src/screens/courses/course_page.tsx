import { useSignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { PillTabs } from '../../ui/pill_tabs';
import type { PageData } from '../shared/page_data';
import { Middle, PageDataView } from '../shared/page_data_view';
import css from './course_page.module.css';

interface Props<T> {
  title: string;
  /** Shows the course itself. */
  card: ComponentChildren;
  /** What it consists of */
  parts: PageData<readonly T[]>;
  /** What it says about itself. Without a word it is empty, not a view that draws nothing. */
  explanation: ComponentChildren;
  /** Stays in place below what scrolls. */
  foot?: ComponentChildren;
  children: (parts: readonly T[]) => ComponentChildren;
}

/** A course with two tabs below it: its parts and its explanation */
export function CoursePage<T>({ title, card, parts, explanation, foot, children }: Props<T>) {
  const tab = useSignal(0);
  return (
    <main class={css.page}>
      <CustomAppBar title={title} />
      <div class={css.course}>
        {card}
        <PillTabs
          titles={[translate('courseParts'), translate('courseExplanation')]}
          index={tab.value}
          onTab={(index) => (tab.value = index)}
        />
        <div>
          <PageDataView of={parts}>
            {(loaded) =>
              (tab.value === 0 ? loaded.length > 0 && children(loaded) : explanation) || (
                <Middle>{translate('nothingHereYet')}</Middle>
              )
            }
          </PageDataView>
        </div>
      </div>
      {foot}
    </main>
  );
}
