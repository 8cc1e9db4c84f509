/*
 * Frames a block of the day page as a section with a heading, optional content beside it, and the
 * children below.
 */
import { type ReactNode, useId } from 'react';
import { useType } from '#ui/controls/use-type.ts';
import styles from './section.module.css';

interface DaySectionFrameProps {
  readonly title: string;
  /** Beside the title. */
  readonly trailing?: ReactNode;
  /** Closer to what stands above it. */
  readonly compact?: boolean;
  readonly testId?: string;
  readonly children: ReactNode;
}

export function DaySection({ title, trailing, compact, testId, children }: DaySectionFrameProps) {
  const type = useType();
  // Unique to each instance, so with several sections on a page each is labelled by its own
  // heading.
  const titleId = useId();
  // A false compact turns into undefined, which makes React leave the attribute out instead of
  // writing "false".
  return (
    <section
      className={styles.section}
      data-compact={compact || undefined}
      aria-labelledby={titleId}
      data-testid={testId}
    >
      <div className={styles.head}>
        <h2 id={titleId} className={styles.title} style={type.display(11.5, { em: 0.22 })}>
          {title}
        </h2>
        {trailing}
      </div>
      {children}
    </section>
  );
}
