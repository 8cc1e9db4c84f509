/*
 * Shows one line of a date as separate pieces, so that a changed piece can move while its
 * neighbours stay. Two counters drive the motion: a new pulses value flashes the whole line, and a
 * new changes value replaces one piece. The pieces are keyed by the kind of their segment, which
 * has to be unique within a line.
 */
import { type CSSProperties, useEffect, useRef } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { classNames } from '#ui/controls/class-names.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import type { CaptionItem, CaptionLine as Line } from '../dial/birth-dial-frame.ts';
import styles from './natal-sheet.module.css';

interface CaptionLineProps {
  readonly line: Line;
  readonly size: number;
  /** How far it grows with the reader's letters. */
  readonly largest: number;
  readonly height: number;
  readonly em: number;
  readonly testId: string;
}

const pulseMs = 400;

/** A date in pieces: what changes rolls in, and the others stand still. */
export function CaptionLine({ line, size, largest, height, em, testId }: CaptionLineProps) {
  const type = useType();
  const style = type.display(size, { height, em });
  const ref = useRef<HTMLDivElement>(null);
  const { pulses, items, isActive } = line;
  // Starts with the current count, so a line that has just appeared does not flash.
  const seen = useRef(pulses);
  useEffect(() => {
    if (seen.current === pulses) return;
    seen.current = pulses;
    const lit = { color: 'var(--accent-bright)' };
    // The empty last keyframe stands for the line's own colour: the bright accent holds for 200
    // ms, then fades back over the other 200.
    ref.current!.animate([lit, { ...lit, offset: 0.5 }, {}], { duration: pulseMs });
  }, [pulses]);
  return (
    <div
      ref={ref}
      className={classNames(styles.line, isActive && styles.activeLine)}
      style={{ ...style, fontSize: `min(${style.fontSize}, ${largest}px)` }}
      data-testid={testId}
    >
      <FittedText>
        {items.map((item) => (
          <CaptionPiece key={item.segment.kind} item={item} />
        ))}
      </FittedText>
    </div>
  );
}

/**
 * A new key makes React replace the span, which starts its CSS animation again. With changes at 0
 * the rolling class is left out, so the first text simply stands there.
 */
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
