/*
 * Keeps its children mounted from the start and sets one data attribute for the styles once the
 * route has settled.
 */
import { type ReactNode, useState } from 'react';
import { classNames } from '#ui/controls/class-names.ts';
import { useAfterRouteSettled } from '#ui/motion/activity.tsx';
import styles from './late-figure.module.css';

interface LateFigureProps {
  readonly className?: string | undefined;
  readonly children: ReactNode;
}

/** Fades in a little after its page has come. */
export function LateFigure({ className, children }: LateFigureProps) {
  const [isHere, setHere] = useState(false);
  useAfterRouteSettled(() => setHere(true));
  // Undefined leaves data-here out, whereas React would write false as text and a [data-here]
  // selector would match it.
  return (
    <div className={classNames(styles.late, className)} data-here={isHere || undefined}>
      {children}
    </div>
  );
}
