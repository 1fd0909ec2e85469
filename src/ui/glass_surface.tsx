import type { ComponentChildren } from 'preact';

interface Props {
  children: ComponentChildren;
  /** CSS lengths, as is `padding`. */
  radius: string;
  padding: string;
  borderColor: string;
  color?: string;
}

/** A panel that lets the picture below shine through. */
export function GlassSurface({ children, radius, padding, borderColor, color = '#12100fcc' }: Props) {
  return (
    <div style={{ padding, border: `1px solid ${borderColor}`, borderRadius: radius, background: color }}>
      {children}
    </div>
  );
}
