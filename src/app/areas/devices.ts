import type { DeviceModel } from '../../backend/device_model';
import type { OTAData } from '../../backend/device_net';
import { later } from '../later';
import { unbuilt } from '../unbuilt_page';

/** Whoever builds one of these moves its line into `RouteMap` beside the page. */
declare module '../../platform/navigator' {
  interface RouteMap {
    /** Takes the category of the kind. */
    '/main-page/device-list-page/common-bind-page': { in: string };
    '/weight_bind': { in: DeviceModel };
    '/ota': { in: { otaData: OTAData; deviceCategory: string } };
    /** Without a device every kind is looked for. */
    '/new_common_bind': { in: { deviceModel: DeviceModel | null } };
    '/manual_bind': object;
    '/manual_search_bind': object;
    '/softap_provision': {
      in: { alreadyBound: boolean; mac: string; deviceCategory: string; deviceName: string; wifiStatus: string };
    };
  }
}

export const devicesRoutes = {
  '/main-page/device-list-page': { view: later(async () => (await import('./device_list_pages')).DeviceList) },
  '/main-page/device-list-page/common-bind-page': unbuilt,
  '/base_device_detail': { view: later(async () => (await import('./device_pages')).BaseDeviceDetail) },
  '/device_manage': { view: later(async () => (await import('./device_list_pages')).DeviceManage) },
  '/my_device': { view: later(async () => (await import('./device_list_pages')).MyDevice) },
  '/weight_bind': unbuilt,
  '/device_info': { view: later(async () => (await import('./device_list_pages')).DeviceInfo) },
  '/ota': unbuilt,
  '/new_common_bind': { ...unbuilt, motion: 'rise', isSeeThrough: true },
  '/manual_bind': { ...unbuilt, motion: 'rise', isSeeThrough: true },
  '/manual_search_bind': unbuilt,
  '/nomal_device': { view: later(async () => (await import('./device_list_pages')).NomalDevice) },
  '/softap_provision': unbuilt,
  MusicDialogFragment: {
    view: later(async () => (await import('./device_pages')).MusicDialog),
    motion: 'none',
    isSeeThrough: true,
  },
} as const;
