import { useSignal } from '@preact/signals';
import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { Wheel } from './wheel';
import { WheelPanel } from './wheel_panel';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** Takes and gives a count in steps of ten. */
    KoSelectDialog3: { in: { count: number }; out: number };
  }
}

const numbers = Array.from({ length: 100 }, (_, number) => String(number));

/** How many repetitions a device counts down. */
export function KoSelectDialog3({ route }: { route: Route<'KoSelectDialog3'> }) {
  const { count } = route.arguments;
  const hundreds = useSignal(Math.min(99, Math.floor(count / 100)));
  const tens = useSignal(Math.floor((count % 100) / 10));
  return (
    <WheelPanel
      title={translate('backwardCounting')}
      onCancel={() => route.close()}
      onConfirm={() => route.close(hundreds.value * 100 + tens.value * 10)}
    >
      <Wheel label={translate('hundreds')} items={numbers} index={hundreds} width={200} />
      {translate('hundreds')}
      <Wheel label={translate('tens')} items={numbers} index={tens} width={200} />
      {translate('tens')}
    </WheelPanel>
  );
}
