import type { CSSProperties } from 'react';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';

interface ChevronProps {
  readonly className?: string | undefined;
  readonly style?: CSSProperties;
}

/** After what leads somewhere. */
export function Chevron({ className, style }: ChevronProps) {
  const sign = useIsRightToLeft() ? '‹' : '›';
  return (
    <span className={className} style={style} aria-hidden>
      {sign}
    </span>
  );
}
