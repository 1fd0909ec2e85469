import { useMemo } from 'preact/hooks';
import { encode } from 'uqr';
import css from './qr_code.module.css';

/** As wide as its box. `label` says where it leads, for those who can't scan it; on a poster it is there for others. */
export function QrCode({ text, label }: { text: string; label?: string }) {
  const { size, dark } = useMemo(() => squares(text), [text]);
  return (
    <svg class={css.code} viewBox={`0 0 ${size} ${size}`} role="img" aria-label={label} aria-hidden={!label}>
      <path d={dark} />
    </svg>
  );
}

function squares(text: string) {
  const { size, data } = encode(text, { ecc: 'L', border: 2 });
  const dark = data.flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')));
  return { size, dark: dark.join('') };
}
