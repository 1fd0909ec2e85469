import { useSignal } from '@preact/signals';
import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { loadable, safeAddress } from '../../platform/safe_address';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { SignalLoader } from '../../ui/signal_loader';
import css from './html_show_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/html_show': { in: { title: string; url: string } };
  }
}

interface Props {
  route: Route<'/html_show'>;
  /** As the phone's button: first through what was opened inside the web page, then out of it. */
  handleBack: () => void;
}

/**
 * No page can lead the whole app elsewhere. One from the app's own address, perhaps uploaded there, could also reach all
 * that the app keeps, so that it is shown as if it came from nowhere.
 */
const sandboxOf = (address: string) =>
  new URL(address).origin === location.origin
    ? 'allow-forms allow-popups allow-scripts'
    : 'allow-forms allow-popups allow-popups-to-escape-sandbox allow-same-origin allow-scripts';

export function HtmlShowPage({ route, handleBack }: Props) {
  const loading = useSignal(true);
  const { title, url } = route.arguments;
  const safe = safeAddress(url);
  const address = safe && loadable(safe);
  return (
    <div class={css.page}>
      <CustomAppBar title={title} backCallback={handleBack} />
      <div class={css.body}>
        {address ? (
          <iframe
            src={address}
            title={title}
            onLoad={() => (loading.value = false)}
            referrerpolicy="no-referrer"
            sandbox={sandboxOf(address)}
          />
        ) : (
          <p role="alert">{translate('addressRefused')}</p>
        )}
        {address && loading.value && (
          <div class={css.loading} role="status">
            <SignalLoader />
            <span>Loading</span>
          </div>
        )}
      </div>
    </div>
  );
}
