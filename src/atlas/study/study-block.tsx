/*
 * Builds the frame that studies share: a list of titled sections, with rows that can be tapped or
 * not. A labelled row is a plain row with a label set before its text, so it takes its tap, its
 * chevron and its test id from there. On a first show the list wraps its parts to bring them in by
 * turns; otherwise it is a bare list.
 */
import { Children, type ReactNode } from 'react';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { TimedReveal } from '#ui/motion/timed-reveal.tsx';
import styles from './study-block.module.css';

interface StudyBlockListProps {
  /** The parts come in one after the other. */
  readonly isFirstShow?: boolean;
  readonly children: ReactNode;
}

/** A short study of one thing, in parts. */
export function StudyBlockList({ isFirstShow = false, children }: StudyBlockListProps) {
  // toArray drops null and false children, such as a block left out by a condition. The places
  // therefore run on without gaps: of three blocks with the second one false, the others get index
  // 1 and 2.
  const blocks = Children.toArray(children);
  if (!isFirstShow) return <div className={styles.list}>{blocks}</div>;
  return (
    <TimedReveal>
      <div className={styles.list}>
        {blocks.map((block, place) => (
          <FadeSlideIn key={place} index={place + 1}>
            {block}
          </FadeSlideIn>
        ))}
      </div>
    </TimedReveal>
  );
}

interface StudyBlockProps {
  readonly title: string;
  readonly name: string;
  readonly children: ReactNode;
}

export function StudyBlock({ title, name, children }: StudyBlockProps) {
  return (
    <section data-testid={`study-block-${name}`}>
      <StudyBlockHeader>{title}</StudyBlockHeader>
      {children}
    </section>
  );
}

function StudyBlockHeader({ children }: { readonly children: string }) {
  const type = useType();
  return (
    <h2 className={styles.header} style={type.plain(11.5, { em: 0.22 })}>
      {children}
    </h2>
  );
}

interface StudyBlockRowProps {
  /** A row that leads nowhere has no chevron. */
  readonly onTap?: (() => void) | undefined;
  readonly testId: string;
  readonly children: ReactNode;
}

export function StudyBlockRow({ onTap, testId, children }: StudyBlockRowProps) {
  // Without onTap there is nothing to press, so the row is a plain div and not a control.
  if (!onTap)
    return (
      <div className={styles.row} data-testid={testId}>
        {children}
      </div>
    );
  return (
    <Pressable
      className={styles.row}
      press={{ scale: 1, opacity: 0.7 }}
      testId={testId}
      onTap={onTap}
    >
      {children}
      <RowChevron />
    </Pressable>
  );
}

interface LabelledRowProps extends StudyBlockRowProps {
  readonly label: string;
  /** All labels that stand one below the other: what follows them begins after the widest. */
  readonly column: readonly string[];
}

/** A row that begins with what it is about. */
export function LabelledRow({ label, column, children, ...row }: LabelledRowProps) {
  // The labels go into data-column one to a line, so rows that should line up need the same list:
  // ['A', 'Bcd'] becomes A, a line break, Bcd.
  const type = useType();
  return (
    <StudyBlockRow {...row}>
      <span className={styles.labelled}>
        <span
          className={styles.label}
          style={type.plain(12.5, { height: 1.7, em: 0.06 })}
          data-column={column.join('\n')}
        >
          {label}
        </span>{' '}
        <span className={styles.value} style={type.plain(13.5, { height: 1.6 })}>
          {children}
        </span>
      </span>
    </StudyBlockRow>
  );
}
