import type { ComponentChildren } from 'preact';
import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import { BlueConnectView } from './blue_connect_view';
import { DeviceGlassPanel } from './device_glass_panel';
import { NewVideoListView } from './new_video_list_view';
import { PictureButtons } from './picture_buttons';
import css from './device_detail_shell.module.css';

interface Props {
  device: BaseDeiviceController;
  metricPanel: ComponentChildren;
  /** Rows of tiles */
  actions: ComponentChildren;
  bottomBar: ComponentChildren;
}

/** The newer look: a large picture, over which panels of glass are drawn up. Watches over the connection, too. */
export function DeviceDetailShell({ device, metricPanel, actions, bottomBar }: Props) {
  const { deviceCategory, localDeviceState } = device.deviceModel.value;
  return (
    <BlueConnectView device={device}>
      <div class={css.shell}>
        <GlassPage icon={localDeviceState.icon} buttons={<PictureButtons deviceCategory={deviceCategory} />}>
          {metricPanel}
          {actions}
          <div class={css.videos}>
            <DeviceGlassPanel fillOpacity={0.48}>
              <NewVideoListView deviceCategory={deviceCategory} glassStyle />
            </DeviceGlassPanel>
          </div>
        </GlassPage>
        {bottomBar}
      </div>
    </BlueConnectView>
  );
}

interface GlassPageProps {
  /** The picture's path, without a slash in front */
  icon: string;
  buttons?: ComponentChildren;
  /** Panels and rows */
  children: ComponentChildren;
}

/** Also what a plain device has instead of a connection: its picture with panels over it. */
export const GlassPage = ({ icon, buttons, children }: GlassPageProps) => (
  <div class={css.content}>
    <div class={css.top}>
      <img class={css.picture} src={`/${icon}`} alt="" />
      <div class={css.buttons}>{buttons}</div>
    </div>
    <div class={css.panels}>{children}</div>
  </div>
);
