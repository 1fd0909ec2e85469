import { useSignal } from '@preact/signals';
import type { Route } from '../../platform/navigator';
import { Wheel } from './wheel';
import { WheelPanel } from './wheel_panel';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** `index` stands in the middle at first; the answer is the one that the person turned there. */
    KoSelectDialog: { in: { title: string; items: readonly string[]; index: number }; out: number };
  }
}

export function KoSelectDialog({ route }: { route: Route<'KoSelectDialog'> }) {
  const { title, items, index } = route.arguments;
  const selected = useSignal(index);
  return (
    <WheelPanel title={title} onCancel={() => route.close()} onConfirm={() => route.close(selected.value)}>
      <Wheel label={title} items={items} index={selected} />
    </WheelPanel>
  );
}
