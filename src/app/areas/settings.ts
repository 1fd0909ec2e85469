import { later } from '../later';

export const settingsRoutes = {
  '/test': { view: later(async () => (await import('./component_gallery')).ComponentGallery) },
  '/setting': { view: later(async () => (await import('./settings_pages')).SettingPage) },
  '/PERSON_INFOMATION': { view: later(async () => (await import('./profile_pages')).PersonInfomation) },
  '/person_infomation_change': { view: later(async () => (await import('./profile_pages')).PersonInfomationChange) },
  '/sport_report': { view: later(async () => (await import('./profile_pages')).SportReport) },
  '/account': { view: later(async () => (await import('./settings_pages')).Account) },
  '/about_us': { view: later(async () => (await import('./settings_pages')).AboutUs) },
  '/feekback': { view: later(async () => (await import('./settings_pages')).Feekback) },
  '/feekback_list': { view: later(async () => (await import('./settings_pages')).FeekbackList) },
  '/feekback_detail': { view: later(async () => (await import('./settings_pages')).FeekbackDetail) },
} as const;
