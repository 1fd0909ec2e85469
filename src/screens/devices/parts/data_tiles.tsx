import type { ReadonlySignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { KoCard } from '../../../ui/ko_card';
import { CardContainerView } from './card_container_view';
import { Figure } from './figure';
import css from './data_tiles.module.css';

interface DataProps {
  label: string;
  value: string | ReadonlySignal<string>;
  unit: string;
}

/** A figure of the oldest pages, ab roller and fascia gun */
export const DataContainerView = ({ label, value, unit }: DataProps) => (
  <CardContainerView height={180}>
    <div class={css.value}>
      <Figure value={value} unit={unit} size={65} unitSize={30} />
      <p>{label}</p>
    </div>
  </CardContainerView>
);

/** Their tile that leads to the statistics. The page puts it into a button. */
export const ItemBlueDataView = ({ title }: { title: string }) => (
  <ItemBlueDataView2
    title={title}
    trailing={<img class={css.statistics} src="/assets/img/icon_statistics.png" alt="" />}
  />
);

/** Their tile with something of its own at the end, such as a running time */
export const ItemBlueDataView2 = ({ title, trailing }: { title: string; trailing: ComponentChildren }) => (
  <CardContainerView height={180}>
    <span class={css.title}>{title}</span>
    {trailing}
  </CardContainerView>
);

interface ItemData2Model {
  value: string;
  unit: string;
  label: string;
}

/** A card as wide as the page, with figures side by side */
export const ThreeDataRow2View = ({ items }: { items: readonly ItemData2Model[] }) => (
  <KoCard.nomal2 class={css.three}>
    {items.map(({ value, unit, label }) => (
      <div key={label}>
        <Figure value={value} unit={unit} size={40} unitSize={31} />
        <p>{label}</p>
      </div>
    ))}
  </KoCard.nomal2>
);
