import { type CSSProperties, useEffect, useMemo, useRef } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { classNames } from '#ui/controls/class-names.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { useValue } from '#ui/use-value.ts';
import type { CaptionItem } from './birth-dial-frame.ts';
import styles from './caption-line.module.css';
import type { SceneClock } from './scene-clock.ts';

interface CaptionLineProps {
  readonly clock: SceneClock;
  readonly place: 0 | 1;
  readonly size: number;
  /** How far it grows with the reader's letters. */
  readonly largest: number;
  readonly height: number;
  readonly em: number;
  readonly testId?: string;
}

const pulseMs = 400;

/** A date in pieces: what changes rolls in, and the others stand still. */
export function CaptionLine(props: CaptionLineProps) {
  const { clock, place, size, largest, height, em, testId } = props;
  const type = useType();
  const { rest } = useValue(clock.status);
  // The line is fitted to its place when the dial rests, not while pieces race by.
  // biome-ignore lint/correctness/useExhaustiveDependencies: another element makes it measure anew
  const pieces = useMemo(() => <CaptionPieces clock={clock} place={place} />, [rest, clock, place]);
  return (
    <div
      className={styles.line}
      style={atMost(`${largest}px`, type.display(size, { height, em }))}
      data-testid={testId}
    >
      <FittedText>{pieces}</FittedText>
    </div>
  );
}

function CaptionPieces({ clock, place }: Pick<CaptionLineProps, 'clock' | 'place'>) {
  const { items, pulses, isActive } = useValue(clock.captions)[place];
  const ref = useRef<HTMLSpanElement>(null);
  const seen = useRef(pulses);
  useEffect(() => {
    if (seen.current === pulses) return;
    seen.current = pulses;
    const lit = { color: 'var(--accent-bright)' };
    ref.current!.animate([lit, { ...lit, offset: 0.5 }, {}], { duration: pulseMs });
  }, [pulses]);
  return (
    <span ref={ref} className={isActive ? styles.activeLine : undefined}>
      {items.map((item) => (
        <CaptionPiece key={item.segment.kind} item={item} />
      ))}
    </span>
  );
}

function CaptionPiece({ item: { segment, opacity, changes, rises } }: { item: CaptionItem }) {
  return (
    <span
      // Another key lets it roll in anew.
      key={changes}
      className={classNames(styles.piece, changes > 0 && styles.rolling)}
      style={{ opacity, '--from': rises ? 0.38 : -0.38 } as CSSProperties}
    >
      <ChineseNames>{segment.text}</ChineseNames>
    </span>
  );
}
