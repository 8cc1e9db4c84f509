import type { CSSProperties } from 'react';

interface ChevronProps {
  readonly className?: string | undefined;
  readonly style?: CSSProperties;
}

/** After what leads somewhere. In text that runs from right to left the sign turns by itself. */
export const Chevron = ({ className, style }: ChevronProps) => (
  <span className={className} style={style} aria-hidden>
    ›
  </span>
);
