import { limitsOfSeconds, type HorizontalbarController } from '../../../devices/kinds/horizontalbar_controller';
import { translate, translateWithParams } from '../../../l10n/translate';
import { CountdownPage } from '../parts/countdown_page';
import { ModeTile } from '../parts/countdown_tiles';

/** Of both generations. The older one knows no pause, and only its own limits of time. */
export const HorizontalbarView = ({ device }: { device: HorizontalbarController }) =>
  device.state.value.isAA55 ? (
    <CountdownPage device={device} />
  ) : (
    <CountdownPage device={device} showPause={false} modeMenu={<LimitMenu device={device} />} />
  );

function LimitMenu({ device }: { device: HorizontalbarController }) {
  const { mode, settingTime } = device.state.value;
  return (
    <ModeTile
      device={device}
      items={limitsOfSeconds.map((s) => (s ? translateWithParams('wholeSeconds', { s }) : translate('onlyCounting')))}
      index={limitsOfSeconds.findIndex((seconds) => seconds === (mode === 'TIME' ? settingTime : 0))}
      onSelected={device.switchLimit}
    />
  );
}
