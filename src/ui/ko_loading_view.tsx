import { translate } from '../l10n/translate';
import { dp } from './dp';
import { OmbrelStickFigure } from './ombrel_stick_figure';
import css from './ko_loading_view.module.css';

/**
 * The app's loading sign: a figure that works out. `size` is its room in design pixels; the tile itself is never smaller
 * than 36 real pixels nor larger than 88.
 */
export function KoLoadingView({ size }: { size?: number }) {
  const room = size === undefined ? '56px' : dp(size);
  return (
    <div class={css.box} style={{ width: room, height: room, '--tile': `clamp(36px, ${room}, 88px)` }}>
      <div class={css.tile} role="progressbar" aria-label={translate('loading')}>
        <div class={css.fill} />
        {[0, 1, 2, 3, 4].map((figure) => (
          <div key={figure} class={css.figure} style={{ '--turn': figure }}>
            <OmbrelStickFigure
              index={figure}
              color="currentColor"
              width="calc(0.5167 * var(--tile))"
              height="calc(0.62 * var(--tile))"
            />
          </div>
        ))}
      </div>
    </div>
  );
}
