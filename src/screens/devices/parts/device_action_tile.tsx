import type { ComponentChildren } from 'preact';
import { useContext } from 'preact/hooks';
import { translate } from '../../../l10n/translate';
import { Surroundings } from '../../../ui/surroundings';
import { TintedIcon } from '../../../ui/tinted_icon';
import { DeviceGlassPanel } from './device_glass_panel';
import css from './device_action_tile.module.css';

interface Props {
  title: string;
  /** A file of `assets/svg/`, without its ending */
  icon: string;
  subtitle?: string;
  /** Without one the tile is the face of something else that takes the taps, such as a menu. */
  onTap?: () => void;
  enabled?: boolean;
  dimWhenDisabled?: boolean;
}

/** A tile of frosted glass that leads somewhere or sets something */
export function DeviceActionTile({ title, icon, subtitle, onTap, enabled = true, dimWhenDisabled }: Props) {
  const face = (
    <DeviceGlassPanel insets={[0, 40]}>
      <span class={css.face}>
        <span class={css.texts}>
          <b>{title}</b>
          {subtitle && <span class={css.subtitle}>{subtitle}</span>}
        </span>
        <TintedIcon name={icon} size={40} />
      </span>
    </DeviceGlassPanel>
  );
  if (!onTap) return face;
  return (
    <button
      type="button"
      class={`${css.button} ${dimWhenDisabled && !enabled ? css.dimmed : ''}`}
      disabled={!enabled}
      onClick={onTap}
    >
      {face}
    </button>
  );
}

/** Side by side, all of the same width */
export const DeviceActionRow = ({ children }: { children: ComponentChildren }) => <div class={css.row}>{children}</div>;

/** On the glass pages of smart devices and those of plain ones */
export function StatisticsAction({ deviceCategory: deviceType }: { deviceCategory: string }) {
  const { navigator } = useContext(Surroundings);
  return (
    <DeviceActionTile
      title={translate('dataStatistcs')}
      icon="data_statistics"
      onTap={() => navigator.push('/Statictics', { deviceType })}
    />
  );
}
