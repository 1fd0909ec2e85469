import { translate } from '../l10n/translate';
import type { Navigator } from '../platform/navigator';
import { settings } from '../platform/settings';

const files = {
  privacyPolicy: 'veltrano_privacy.html',
  termOfService: 'veltrano_term_service.html',
  disClaimer: 'veltrano_disclaimer.html',
};

/** Shows what the person agrees to. */
export const openLegalPage = (navigator: Navigator, page: keyof typeof files) =>
  navigator.push('/html_show', {
    title: translate(page),
    url: `${settings.webHost}/veltrano_website/${files[page]}`,
  });
