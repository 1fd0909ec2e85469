import { TabList, type TabListProps } from './tab_list';
import css from './pill_tabs.module.css';

/** A few short tabs, centred, of which the selected one is filled. */
export const PillTabs = (tabs: TabListProps) => <TabList {...tabs} class={css.tabs} />;
