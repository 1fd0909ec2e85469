import { useId, useRef } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { KButton } from '../ko_button';
import css from './sheet.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    KoToggleComfirmDialog: {
      in: { title: string; content: string; label: string };
      out: { isConfirmed: boolean; isTicked: boolean };
    };
  }
}

export function KoToggleComfirmDialog({ route }: { route: Route<'KoToggleComfirmDialog'> }) {
  const { title, content, label } = route.arguments;
  const box = useRef<HTMLInputElement>(null);
  const labelId = useId();
  const close = (isConfirmed: boolean) => route.close({ isConfirmed, isTicked: box.current!.checked });
  return (
    <section class={`${css.sheet} ${css.grave}`} role="alertdialog" aria-modal aria-label={title}>
      <h2>{title}</h2>
      <p>{content}</p>
      {/* Not a label element: only a tap on the box itself agrees. */}
      <div class={css.toggle}>
        <input ref={box} type="checkbox" aria-labelledby={labelId} />
        <span id={labelId}>{label}</span>
      </div>
      <div class={css.pair}>
        <KButton.nomal width={338} height={111} radius={50} onClick={() => close(false)}>
          {translate('cancel')}
        </KButton.nomal>
        <KButton.nomal width={338} height={111} radius={50} onClick={() => close(true)}>
          {translate('comfirm')}
        </KButton.nomal>
      </div>
    </section>
  );
}
