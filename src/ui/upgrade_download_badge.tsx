import type { ReadonlySignal } from '@preact/signals';
import { translate } from '../l10n/translate';
import { percent } from '../platform/rounding';
import { TintedIcon } from './tinted_icon';
import { showToast } from './toast';
import css from './upgrade_download_badge.module.css';

interface Props {
  phase: ReadonlySignal<'idle' | 'downloading' | 'installing' | 'failed'>;
  /** From 0 to 1 */
  progress: ReadonlySignal<number>;
}

/** A small ring above every page while a new version of the app is on its way. */
export function UpgradeDownloadBadge({ phase, progress }: Props) {
  const now = phase.value;
  if (now === 'idle') return null;
  const done = percent(progress.value);
  const text = {
    downloading: `${translate('downloading')} ${done}%`,
    installing: translate('beginUpgrade'),
    failed: translate('downloadFailed'),
  }[now];
  return (
    <button
      type="button"
      class={css.badge}
      data-phase={now}
      style={{ '--share': now === 'failed' ? '100%' : `${done}%` }}
      aria-label={text}
      onClick={() => showToast(text)}
    >
      {now === 'installing' && <TintedIcon name="ui_system_update" size={44} />}
      {now === 'failed' && <TintedIcon name="ui_close" size={40} />}
      {now === 'downloading' && done}
    </button>
  );
}
