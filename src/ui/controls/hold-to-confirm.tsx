/*
 * A button that fills a bar while it is held and confirms when the bar is full. Pointer and keys
 * both go through `hold` and `letGo`, which drive one animated value; a listener paints it onto
 * the elements without rendering. A click that comes without a pointer confirms at once. All ways
 * end in `confirm`, which lets just the first one through.
 */
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { AnimatedValue } from '../motion/animated-value.ts';
import { leave, linear } from '../motion/curves.ts';
import { sharedSound } from '../sound/sound-service.ts';
import { FittedText } from './fitted-text.tsx';
import styles from './hold-to-confirm.module.css';
import { Pressable, pressedOnly } from './pressable.tsx';
import { useType } from './use-type.ts';

interface HoldToConfirmButtonProps {
  readonly label: string;
  readonly onConfirmed: () => void;
  readonly testId?: string;
}

const holdMs = 1500;
const isHoldKey = ({ key }: KeyboardEvent) => key === 'Enter' || key === ' ';

/** For what must not happen by a stray touch: confirmed once, when the bar is full. */
export function HoldToConfirmButton({ label, onConfirmed, testId }: HoldToConfirmButtonProps) {
  const text = useText();
  const type = useType();
  const [filled] = useState(() => new AnimatedValue());
  // Never set back, so a button confirms once for as long as it is mounted.
  const isConfirmed = useRef(false);
  const fill = useRef<HTMLSpanElement>(null);
  const words = useRef<HTMLSpanElement>(null);

  useLayoutEffect(() => {
    const paint = () => {
      fill.current!.style.transform = `scaleX(${filled.value})`;
      words.current!.toggleAttribute('data-covered', filled.value > 0.5);
    };
    const stop = filled.listen(paint);
    return () => {
      stop();
      filled.stop();
    };
  }, [filled]);

  const confirm = () => {
    if (isConfirmed.current) return;
    isConfirmed.current = true;
    onConfirmed();
  };

  const hold = async () => {
    if (isConfirmed.current) return;
    sharedSound.selectionHaptic();
    // A new press starts from empty even while the bar still runs back, so it takes the full 1500
    // ms.
    filled.jumpTo(0);
    const isFull = await filled.animateTo(1, { durationMs: holdMs, curve: linear });
    // Letting go starts another animation on the same value, and this one then ends without being
    // full.
    if (!isFull || isConfirmed.current) return;
    sharedSound.hapticHeavy();
    confirm();
  };

  const letGo = () => {
    // After confirming, the bar stays full.
    if (!isConfirmed.current) void filled.animateTo(0, { durationMs: 160, curve: leave });
  };

  return (
    <Pressable
      className={styles.button}
      press={false}
      style={type.plain(15, { weight: 600 })}
      {...pressedOnly}
      aria-description={text('recordsHoldUntilFilled')}
      testId={testId}
      onTapDown={hold}
      onTapUp={letGo}
      onTapCancel={letGo}
      onKeyDown={(event) => {
        if (!isHoldKey(event)) return;
        // Otherwise the browser would turn the key into a click with a `detail` of 0, which
        // confirms at once.
        event.preventDefault();
        // A key held down repeats, and each repeat would start the bar anew.
        if (!event.repeat) void hold();
      }}
      onKeyUp={(event) => {
        if (!isHoldKey(event)) return;
        // Space clicks a button when it comes up, so it has to be stopped here, too.
        event.preventDefault();
        letGo();
      }}
      onBlur={letGo}
      onTap={({ detail }) => {
        // A browser counts the click after a touch; that of a screen reader comes alone.
        if (detail === 0) confirm();
      }}
    >
      <span ref={fill} className={styles.fill} />
      <span ref={words} className={styles.label}>
        <FittedText lines={2}>{label}</FittedText>
      </span>
    </Pressable>
  );
}
