/*
 * Renders one paragraph whose direction follows its own text; a plain string is wrapped in Facts,
 * while other children pass through as they are, so a caller with mixed content wraps its text
 * itself.
 */
import type { ReactNode } from 'react';
import { useType } from '#ui/controls/use-type.ts';
import { Facts } from '#ui/text/facts.tsx';
import styles from './text.module.css';

interface DayLineProps {
  readonly size?: number;
  readonly tone?: 'ink' | 'muted' | 'faint' | 'accent';
  readonly testId?: string;
  readonly children: ReactNode;
}

/** A line of the almanac. */
export function DayLine({ size = 12.5, tone = 'muted', testId, children }: DayLineProps) {
  const type = useType();
  return (
    <p
      dir="auto"
      className={styles[tone]}
      style={type.plain(size, { height: 1.6 })}
      data-testid={testId}
    >
      {typeof children === 'string' ? <Facts>{children}</Facts> : children}
    </p>
  );
}
