import { CustomAppBar } from '../../ui/custom_app_bar';
import css from './placeholder_pages.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/qr_core': object;
    '/common': object;
  }
}

export const QRCodePage = () => (
  <main class={css.code}>
    <CustomAppBar title="QRCodePage" />
    <p>QRCodeController</p>
  </main>
);

export const CommonView = () => (
  <main class={css.common}>
    <CustomAppBar title="CommonView" centerTitle />
    <p>CommonView is working</p>
  </main>
);
