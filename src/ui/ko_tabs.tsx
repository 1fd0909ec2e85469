import { dp } from './dp';
import { TabList, type TabListProps } from './tab_list';
import css from './ko_tabs.module.css';

interface Props extends TabListProps {
  /** Design pixels. */
  normalSize: number;
  selectedSize: number;
}

/** A row of text tabs, of which the selected one is larger. */
export const KoTabs = ({ normalSize, selectedSize, ...tabs }: Props) => (
  <TabList
    {...tabs}
    class={css.tabs}
    style={{ '--normal-size': dp(normalSize), '--selected-size': dp(selectedSize) }}
  />
);
