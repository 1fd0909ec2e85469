import type { MVR39Controller } from '../../../devices/kinds/mvr39_controller';
import { translate } from '../../../l10n/translate';
import { KoSwitch } from '../../../ui/ko_switch';
import { DeviceActionRow, DeviceActionTile, StatisticsAction } from '../parts/device_action_tile';
import { DeviceBottomBar, PaleButton } from '../parts/device_bottom_bar';
import { DeviceDetailShell } from '../parts/device_detail_shell';
import { DeviceGlassPanel } from '../parts/device_glass_panel';
import { DeviceMetricPanel } from '../parts/device_metric_panel';
import css from './mvr39_view.module.css';

export function MVR39View({ device }: { device: MVR39Controller }) {
  const { speed, workState, mode } = device.state.value;
  const isConnected = device.deviceState.value === 'SERVICE_DISCOVERED';
  const unit = translate('gearUnit');
  return (
    <DeviceDetailShell
      device={device}
      metricPanel={
        <DeviceMetricPanel
          device={device}
          battery={-1} // It never tells.
          primary={{ label: translate('currentGear'), value: String(speed), unit }}
          secondary={[{ label: translate('countdown'), value: device.timeStr.value }]}
        />
      }
      actions={
        <>
          <DeviceActionRow>
            <DeviceActionTile
              title={translate('speedAdjustment')}
              icon="icon_speed"
              subtitle={`${workState === 'WORKING' ? speed : '--'} ${unit}`}
              enabled={isConnected && workState === 'WORKING' && mode === 0}
              dimWhenDisabled
              onTap={device.chooseGear}
            />
            <DeviceActionTile
              title={translate('timeAdjustment')}
              icon="icon_time"
              subtitle={device.settingTimeStr.value}
              enabled={isConnected && workState === 'POWON' && mode === 0}
              dimWhenDisabled
              onTap={device.chooseMinutes}
            />
          </DeviceActionRow>
          <DeviceActionRow>
            <StatisticsAction deviceCategory={device.deviceModel.value.deviceCategory} />
            <DeviceActionTile
              title={translate('modeSwitching')}
              icon="switching_mode"
              subtitle={device.modeStr.value}
              enabled={isConnected && workState === 'POWON'}
              dimWhenDisabled
              onTap={device.chooseMode}
            />
          </DeviceActionRow>
          <PowerRow device={device} isConnected={isConnected} />
        </>
      }
      bottomBar={
        <DeviceBottomBar device={device}>
          {workState === 'WORKING' ? (
            <PaleButton onClick={device.toggleWork}>{translate('stopRunning')}</PaleButton>
          ) : (
            <button type="button" onClick={device.toggleWork}>
              {translate('startRunning')}
            </button>
          )}
        </DeviceBottomBar>
      }
    />
  );
}

/** All of it can be tapped. */
const PowerRow = ({ device, isConnected }: { device: MVR39Controller; isConnected: boolean }) => (
  <DeviceGlassPanel insets={[0, 40]}>
    <label class={`${css.power} ${isConnected ? '' : css.dimmed}`}>
      {translate('devicePower')}
      <KoSwitch
        isOn={device.isOn}
        label={translate('devicePower')}
        scale={0.55}
        {...(isConnected && { onChange: device.togglePower })}
      />
    </label>
  </DeviceGlassPanel>
);
