import { translate } from '../l10n/translate';
import type { RouteName } from '../platform/navigator';
import type { RouteProps } from '../platform/web/stage';
import { KButton } from '../ui/ko_button';
import { Notice } from './notice';
import { services } from './services';

/** What people see in place of a page that has a fault of ours, with the way back, or a fresh start on the last page. */
export function BrokenPage({ route }: RouteProps<RouteName>) {
  const leave = () => (services.navigator.stack.value.length > 1 ? route.close() : location.reload());
  return (
    <Notice>
      <p>{translate('pageBroken')}</p>
      <KButton.nomal height={126} radius={63} onClick={leave}>
        {translate('back')}
      </KButton.nomal>
    </Notice>
  );
}
