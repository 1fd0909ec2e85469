import { later } from '../later';

export const devicesRoutes = {
  '/main-page/device-list-page': { view: later(async () => (await import('./device_list_pages')).DeviceList) },
  '/main-page/device-list-page/common-bind-page': {
    view: later(async () => (await import('./binding_pages')).CommonBind),
  },
  '/base_device_detail': { view: later(async () => (await import('./device_pages')).BaseDeviceDetail) },
  '/device_manage': { view: later(async () => (await import('./device_list_pages')).DeviceManage) },
  '/my_device': { view: later(async () => (await import('./device_list_pages')).MyDevice) },
  '/weight_bind': { view: later(async () => (await import('./binding_pages')).WeightBind) },
  '/device_info': { view: later(async () => (await import('./device_list_pages')).DeviceInfo) },
  '/ota': { view: later(async () => (await import('./ota_pages')).OTA) },
  '/new_common_bind': {
    view: later(async () => (await import('./binding_pages')).NewCommonBind),
    motion: 'rise',
    isSeeThrough: true,
  },
  '/manual_bind': {
    view: later(async () => (await import('./binding_pages')).ManualBind),
    motion: 'rise',
    isSeeThrough: true,
  },
  '/manual_search_bind': { view: later(async () => (await import('./binding_pages')).ManualSearchBind) },
  '/nomal_device': { view: later(async () => (await import('./device_list_pages')).NomalDevice) },
  '/softap_provision': { view: later(async () => (await import('./provision_pages')).SoftApProvision) },
  MusicDialogFragment: {
    view: later(async () => (await import('./device_pages')).MusicDialog),
    motion: 'none',
    isSeeThrough: true,
  },
} as const;
