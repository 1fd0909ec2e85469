import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { QrCode } from '../../ui/qr_code';
import css from './report_link_dialog.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** How the link is to go out; undefined if it was only scanned. */
    ReportLinkDialog: { in: { link: string }; out: 'copy' | 'share' };
  }
}

export function ReportLinkDialog({ route }: { route: Route<'ReportLinkDialog'> }) {
  return (
    <section class={css.dialog} role="dialog" aria-modal aria-label={translate('reportLink')}>
      <h2>{translate('reportLink')}</h2>
      <p>{translate('reportLinkHint')}</p>
      <div class={css.code}>
        <QrCode text={route.arguments.link} label={translate('reportLinkCode')} />
      </div>
      <p class={css.expiry}>{translate('reportLinkExpiry')}</p>
      <footer>
        <button type="button" onClick={() => route.close('copy')}>
          {translate('reportLinkCopy')}
        </button>
        <button type="button" onClick={() => route.close('share')}>
          {translate('reportLinkShare')}
        </button>
        <button type="button" onClick={() => route.close()}>
          {translate('close')}
        </button>
      </footer>
    </section>
  );
}
