import css from './signal_loader.module.css';

/** Three discs that grow and fade like a pulse. */
export const SignalLoader = () => (
  <div class={css.loader}>
    {[0.3, 0.6, 1].map((strength) => (
      <span key={strength} style={{ '--strength': strength }} />
    ))}
  </div>
);
