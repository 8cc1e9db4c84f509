/*
 * Draws the bar with a button to skip, a row of dots and a button to go on. It keeps no state: the
 * count and the current place come in as props, and taps go out through onSkip and onNext.
 */
import { FittedFrame } from '#ui/controls/fitted-frame.tsx';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './intro-controls.module.css';

interface IntroControlsProps {
  readonly count: number;
  readonly current: number;
  /**
   * Only sets data-shown for the stylesheet; the bar is in the tree either way.
   */
  readonly isShown: boolean;
  readonly skipLabel: string;
  readonly nextLabel: string;
  readonly onSkip: () => void;
  readonly onNext: () => void;
}

const press = { scale: 0.96, opacity: 0.82 };

/** Stays below the pages while they change. */
export function IntroControls(props: IntroControlsProps) {
  const { count, current, isShown, skipLabel, nextLabel, onSkip, onNext } = props;
  const type = useType();
  const style = type.plain(14.5, { height: 1.3 });
  // With three pages this holds at place 2. Both sides are then inert, so neither taps nor the
  // keyboard reach their buttons, though they stay in the tree between which the dots stand.
  const isLast = current === count - 1;
  return (
    <FittedFrame>
      <div className={styles.bar} data-shown={isShown || undefined}>
        <div className={styles.side} inert={isLast} data-gone={isLast || undefined}>
          <Pressable
            className={styles.skip}
            radius={8}
            {...{ press, style }}
            testId="intro-skip"
            onTap={onSkip}
          >
            <FittedText>{skipLabel}</FittedText>
          </Pressable>
        </div>
        <IntroDots count={count} current={current} />
        <div className={styles.side} inert={isLast} data-gone={isLast || undefined}>
          <Pressable
            className={styles.next}
            radius={8}
            {...{ press, style }}
            testId="intro-next"
            onTap={onNext}
          >
            <FittedText>{nextLabel}</FittedText>
          </Pressable>
        </div>
      </div>
    </FittedFrame>
  );
}

/**
 * A false would be written out as the text "false", and a selector for the mere attribute would
 * match every dot; undefined leaves it out.
 */
function IntroDots({ count, current }: Pick<IntroControlsProps, 'count' | 'current'>) {
  return (
    <div className={styles.dots} aria-hidden="true">
      {Array.from({ length: count }, (_, place) => (
        <span key={place} data-current={place === current || undefined} />
      ))}
    </div>
  );
}
