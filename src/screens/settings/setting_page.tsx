import { CustomAppBar } from '../../ui/custom_app_bar';
import { Middle } from '../shared/page_data_view';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/setting': object;
  }
}

/** Holds the place of a page that nothing leads to. What people know as the settings is "/setting_menu". */
export const SettingPage = () => (
  <>
    <CustomAppBar title="SettingView" centerTitle />
    <Middle>SettingView is working</Middle>
  </>
);
