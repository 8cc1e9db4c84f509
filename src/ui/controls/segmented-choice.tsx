/*
 * Lays out the items as toggle buttons in a labelled group and marks the one whose value equals
 * the selected one. It keeps no choice itself: a tap hands over the value, and the mark moves when
 * the caller passes a new selection.
 */
import { Pressable } from './pressable.tsx';
import styles from './segmented-choice.module.css';
import { useType } from './use-type.ts';

export interface SegmentedChoiceItem<Value> {
  /**
   * Compared by identity, and its text is the React key, so two values must not read the same as
   * strings.
   */
  readonly value: Value;
  readonly label: string;
  /**
   * A badge of 0 is shown; only undefined leaves it out.
   */
  readonly badge?: number | undefined;
  readonly testId?: string;
}

interface SegmentedChoiceProps<Value> {
  /** What is chosen among, for who can't see it. */
  readonly label: string;
  readonly items: readonly SegmentedChoiceItem<Value>[];
  readonly selected: Value;
  readonly onSelect: (value: Value) => void;
  readonly size?: number;
  /** A dot beside the chosen word. */
  readonly hasDot?: boolean;
}

/** A few words in a row, one of them chosen. */
export function SegmentedChoice<Value>(props: SegmentedChoiceProps<Value>) {
  const { label, items, selected, onSelect, size = 13, hasDot = false } = props;
  const type = useType();
  return (
    <fieldset className={styles.choice} aria-label={label} style={type.plain(size, { em: 0.08 })}>
      {items.map(({ value, label: word, badge, testId }) => (
        <Pressable
          key={String(value)}
          className={styles.item}
          aria-pressed={value === selected}
          data-dot={hasDot || undefined}
          testId={testId}
          onTap={() => onSelect(value)}
        >
          {word}
          {badge !== undefined && <span className={styles.badge}> {badge}</span>}
        </Pressable>
      ))}
    </fieldset>
  );
}
