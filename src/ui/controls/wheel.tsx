import { type CSSProperties, type KeyboardEvent, useLayoutEffect, useRef } from 'react';
import { clamp } from '#base/numbers.ts';
import { prefersReducedMotion } from '../motion/reduced-motion.ts';
import { ownKey } from './own-key.ts';
import { useFitted } from './use-fitted.ts';
import styles from './wheel.module.css';

interface WheelProps {
  readonly label: string;
  readonly items: readonly string[];
  readonly selected: number;
  readonly onSelect: (place: number) => void;
  readonly style?: CSSProperties;
  readonly testId?: string;
}

const itemHeight = 40;

const steps: Readonly<Record<string, number>> = {
  ArrowUp: -1,
  ArrowDown: 1,
  PageUp: -5,
  PageDown: 5,
  Home: Number.NEGATIVE_INFINITY,
  End: Number.POSITIVE_INFINITY,
};

/** A list that turns under the finger; what stands in its middle is chosen. */
export function Wheel({ label, items, selected, onSelect, style, testId }: WheelProps) {
  const ref = useRef<HTMLDivElement>(null);
  const rows = useRef<HTMLDivElement>(null);
  /** The place in the middle at the moment, also while it still turns. */
  const shown = useRef(-1);

  // All rows shrink as the widest one does.
  useFitted(ref, { text: rows });

  const turnTo = (place: number, behavior: ScrollBehavior) =>
    ref.current!.scrollTo({ top: place * itemHeight, behavior });

  // biome-ignore lint/correctness/useExhaustiveDependencies: another length moves the items
  useLayoutEffect(() => {
    if (shown.current === selected) return;
    shown.current = selected;
    turnTo(selected, 'instant');
  }, [selected, items.length]);

  const onScroll = () => {
    const place = clamp(Math.round(ref.current!.scrollTop / itemHeight), 0, items.length - 1);
    if (place === shown.current) return;
    shown.current = place;
    onSelect(place);
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const step = steps[ownKey(event)];
    if (step === undefined) return;
    event.preventDefault();
    onSelect(clamp(selected + step, 0, items.length - 1));
  };
  return (
    <div
      ref={ref}
      className={styles.wheel}
      style={style}
      role="spinbutton"
      tabIndex={0}
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={items.length - 1}
      aria-valuenow={selected}
      aria-valuetext={items[selected]}
      data-testid={testId}
      onScroll={onScroll}
      onKeyDown={onKeyDown}
    >
      <div ref={rows} className={styles.items} aria-hidden>
        {items.map((item, place) => (
          // biome-ignore lint/a11y: a tap only spares turning; keys turn the wheel itself
          <div
            key={place}
            className={styles.item}
            data-current={place === selected || undefined}
            onClick={() => turnTo(place, prefersReducedMotion() ? 'instant' : 'smooth')}
          >
            {item}
          </div>
        ))}
      </div>
    </div>
  );
}
