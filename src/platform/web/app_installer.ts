import type { AppInstaller } from '../app_installer';

/** Browsers install no packages. */
export const webAppInstaller: AppInstaller | undefined = undefined;
