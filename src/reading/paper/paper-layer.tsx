import { createContext, type ReactNode, useContext, useLayoutEffect, useRef } from 'react';
import type { PaperLayerKind, PaperMotion } from './paper-motion.ts';

/** How the paper around the view unfolds; none for one that comes like any page. */
export const PaperMotionScope = createContext<PaperMotion | undefined>(undefined);

interface PaperLayerProps {
  readonly kind: PaperLayerKind;
  readonly className?: string | undefined;
  readonly children?: ReactNode;
}

/** A part of a paper that appears by itself while the paper unfolds. */
export function PaperLayer({ kind, className, children }: PaperLayerProps) {
  const motion = useContext(PaperMotionScope);
  const ref = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => motion?.addLayer(ref.current!, kind), [motion, kind]);
  return (
    <div ref={ref} className={className} data-paper-layer={kind}>
      {children}
    </div>
  );
}
