import { type CSSProperties, type Ref, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { GlyphRing } from '#ui/controls/glyph-ring.tsx';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { playSettleCue, playTickCue } from '#ui/sound/play-cues.ts';
import { soundCues } from '#ui/sound/sound-cues.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import { codeLength, takeCodeDigits } from './code-digits.ts';
import styles from './code-entry.module.css';

export type OtpVisual = 'entering' | 'verifying' | 'error' | 'expired' | 'locked' | 'success';

interface CodeEntryProps {
  readonly ref: Ref<HTMLInputElement>;
  readonly value: string;
  readonly visual: OtpVisual;
  /** Rises with each failure, which shakes the row. */
  readonly shakeCount: number;
  readonly onChange: (code: string) => void;
  readonly onCompleted: () => void;
}

const shakeMs = 320;
const revealEachMs = 36;
const submitAfterMs = 160;
const shakeFrames = [0, 8, -8, 5, -3, 0].map((x) => ({ translate: `${x}px 0` }));
const shakeOffsets = [0, 1, 3, 5, 6.5, 7.5].map((weight) => weight / 7.5);

/** Six cells for the digits of a mailed code, drawn under one plain text field. */
export function CodeEntry(props: CodeEntryProps) {
  const { ref, value, visual, shakeCount, onChange, onCompleted } = props;
  const text = useText();
  const row = useRef<HTMLDivElement>(null);
  const isOpen = visual !== 'expired' && visual !== 'locked' && visual !== 'success';
  const { digits: shown, revealedFrom } = useShownDigits(value, visual);
  const isStamped = useDelayed(visual === 'success', 80);

  const complete = useRef(onCompleted);
  complete.current = onCompleted;
  useEffect(() => {
    if (value.length < codeLength) return;
    const revealMs = prefersReducedMotion() ? 0 : (codeLength - revealedFrom) * revealEachMs;
    const timer = setTimeout(() => complete.current(), revealMs + motionDuration(submitAfterMs));
    return () => clearTimeout(timer);
  }, [value, revealedFrom]);

  useEffect(() => {
    if (shakeCount === 0) return;
    sharedSound.lightHaptic();
    const timer = setTimeout(() => sharedSound.playCue(soundCues.sink), 60);
    if (!prefersReducedMotion())
      row.current!.animate(
        shakeFrames.map((frame, place) => ({ ...frame, offset: shakeOffsets[place] })),
        shakeMs,
      );
    return () => clearTimeout(timer);
  }, [shakeCount]);

  const take = (written: string) => {
    const code = takeCodeDigits(written, value);
    if (code === value) return;
    if (code.length > value.length + 1) playSettleCue(sharedSound);
    else if (code.length > value.length) playTickCue(sharedSound);
    else sharedSound.selectionHaptic();
    onChange(code);
  };

  return (
    <div ref={row} className={styles.entry} data-visual={visual} data-testid="code-entry">
      <input
        ref={ref}
        className={styles.field}
        value={value}
        inputMode="numeric"
        autoComplete="one-time-code"
        enterKeyHint="done"
        dir="ltr"
        aria-label={text('signInCodeHint')}
        aria-invalid={visual === 'error' || undefined}
        readOnly={!isOpen || visual === 'verifying'}
        data-testid="flow-code"
        onChange={(event) => take(event.target.value)}
        onKeyDown={(event) => {
          if (event.key === 'Enter' && value.length === codeLength) onCompleted();
        }}
      />
      {Array.from({ length: codeLength }, (_, place) => (
        <span
          key={place}
          className={styles.cell}
          data-filled={place < shown.length || undefined}
          data-next={place === Math.min(shown.length, codeLength - 1) || undefined}
          style={{ '--place': place, '--wait': Math.max(0, place - revealedFrom) } as CSSProperties}
          aria-hidden="true"
        >
          {shown[place] && <span key={shown[place]}>{shown[place]}</span>}
        </span>
      ))}
      <span
        className={styles.caret}
        data-shown={(visual === 'entering' && shown.length < codeLength) || undefined}
        style={{ '--at': shown.length, '--beyond': shown.length > 2 ? 1 : 0 } as CSSProperties}
        aria-hidden="true"
      />
      <span className={styles.seal}>
        <GlyphRing glyph="霁" diameter={44} glyphSize={20} stamped={isStamped} />
      </span>
    </div>
  );
}

/**
 * A code that was handed in stays to be seen: until it is known to be right, or until the row has
 * shaken. Pasted digits come one after the other.
 */
function useShownDigits(value: string, visual: OtpVisual) {
  const [shown, setShown] = useState({ digits: value, revealedFrom: value.length });
  const isKept = value === '' && (visual === 'verifying' || visual === 'success');
  const isWrong = visual === 'error' || visual === 'locked';
  useLayoutEffect(() => {
    if (isKept) return;
    const show = () =>
      setShown(({ digits }) => ({
        digits: value,
        revealedFrom: value.startsWith(digits) ? digits.length : value.length,
      }));
    if (!isWrong || value !== '') return show();
    const timer = setTimeout(show, motionDuration(shakeMs));
    return () => clearTimeout(timer);
  }, [value, isKept, isWrong]);
  return shown;
}

function useDelayed(isOn: boolean, delayMs: number): boolean {
  const [isLate, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(isOn), isOn ? delayMs : 0);
    return () => clearTimeout(timer);
  }, [isOn, delayMs]);
  return isLate;
}
