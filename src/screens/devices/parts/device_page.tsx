import type { ComponentChildren } from 'preact';
import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import { BlueConnectView } from './blue_connect_view';
import { NewVideoListView } from './new_video_list_view';
import { TopView } from './top_view';
import css from './device_page.module.css';

interface Props {
  device: BaseDeiviceController;
  /** Cards and tiles, two in a row */
  children: ComponentChildren;
  bottom: ComponentChildren;
  /** Two kinds have the older `VideoListView`. */
  videos?: ComponentChildren;
}

/** For a tile that has no neighbour */
export const WholeRow = ({ children }: { children: ComponentChildren }) => <div class={css.wholeRow}>{children}</div>;

/** What the pages of jump ropes, hoop, bars and their like have in common: picture, figures, videos, a bar below */
export const DevicePage = ({ device, children, bottom, videos }: Props) => (
  <BlueConnectView device={device}>
    <div class={css.page}>
      <div class={css.content}>
        <TopView device={device} />
        <div class={css.tiles}>{children}</div>
        {videos ?? <NewVideoListView deviceCategory={device.deviceModel.value.deviceCategory} />}
      </div>
      {bottom}
    </div>
  </BlueConnectView>
);
