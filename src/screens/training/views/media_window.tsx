import type { ComponentChildren } from 'preact';
import { translate } from '../../../l10n/translate';
import type { FormBorderState } from '../../../pose/compare/pose_bloc';
import css from './media_window.module.css';

interface Props {
  isLarge: boolean;
  isBesideHud: boolean;
  /** Of the small window, in real pixels. */
  width: number;
  aspectRatio: number | undefined;
  /** Tells the person how they do. */
  form?: FormBorderState | undefined;
  children: ComponentChildren;
  /** What stands over the small window only. */
  details: ComponentChildren;
  onSwap: () => void;
}

/** A picture that fills the screen, or floats in its upper right corner. */
export const MediaWindow = (props: Props) => (
  <section
    class={css.window}
    data-size={props.isLarge ? 'large' : 'small'}
    data-beside-hud={props.isBesideHud}
    data-form={props.form}
    style={{ '--width': `${props.width}px`, '--ratio': props.aspectRatio || 0.75 }}
  >
    {props.children}
    {!props.isLarge && (
      <>
        {props.details}
        <button type="button" class={css.swap} aria-label={translate('tapToSwapView')} onClick={props.onSwap} />
      </>
    )}
  </section>
);
