import type { ComponentChildren } from 'preact';
import { currentTimeStr } from '../../l10n/ko_date_time_util';
import { translate } from '../../l10n/translate';
import { settings } from '../../platform/settings';
import { ImageFromUrl } from '../../ui/image_from_url';
import { QrCode } from '../../ui/qr_code';
import type { PosterSharing } from './poster_sharing';
import css from './share_poster.module.css';

interface Props {
  /** Whoever takes its picture */
  sharing: Pick<PosterSharing, 'poster' | 'madeAt'>;
  /** The address of what lies behind it all. Without one the ground is seen, which `class` may change. */
  picture?: string | undefined;
  class?: string | undefined;
  /** Stands below the app's name: the device that was used. */
  device: string;
  children: ComponentChildren;
}

/** What others get to see of a workout: whose app it was, when, where to get the app, and the figures. */
export const SharePoster = ({ sharing, picture, class: more = '', device, children }: Props) => (
  <article ref={sharing.poster} class={`${css.poster} ${more}`}>
    <div class={css.ground}>{picture && <ImageFromUrl address={picture} fit="cover" instead={null} />}</div>
    <header class={css.head}>
      <img class={css.logo} src="/assets/img/LOGO.png" alt="" />
      <p class={css.names}>
        <b>{translate('appDisplayName')}</b>
        {device}
      </p>
      <div class={css.stamp}>
        <time>{currentTimeStr(sharing.madeAt)}</time>
        <span class={css.code}>
          <QrCode text={settings.downloadAddress} />
        </span>
      </div>
    </header>
    {children}
  </article>
);

/** A pale panel on a poster. Thin lines part what stands in it side by side. */
export const PosterPanel = ({ children }: { children: ComponentChildren }) => <div class={css.panel}>{children}</div>;
