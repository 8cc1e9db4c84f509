/*
 * Renders an empty, focusable slider that passes input on to the dial state and tells assistive
 * technology what came of it. Pointers go through followFinger, keys and clicks through React
 * handlers. The way back skips React: listeners on the dial write the ARIA values straight to the
 * element, so turning the plate needs no new render.
 */
import { type KeyboardEvent, type MouseEvent, useEffect, useRef } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { ownKey } from '#ui/controls/own-key.ts';
import styles from './cast-dial.module.css';
import type { CastDialState } from './cast-dial-state.ts';
import { dialReadingAt, spokenDialReading } from './dial-reading.ts';
import { followFinger } from './follow-finger.ts';

const keyTurns: Readonly<Record<string, number>> = {
  ArrowLeft: -Math.PI / 12,
  ArrowRight: Math.PI / 12,
  ArrowDown: -Math.PI / 12,
  ArrowUp: Math.PI / 12,
};

const restMs = 300;

interface CastDialProps {
  readonly dial: CastDialState;
}

/** The plate for fingers, keys and screen readers. What is seen of it is painted on the stage. */
export function CastDial({ dial }: CastDialProps) {
  const text = useText();
  const { enabled } = dial.config;
  const ref = useRef<HTMLDivElement>(null);
  useEffect(() => followFinger(ref.current!, dial), [dial]);
  useEffect(() => {
    const tellCharge = () => {
      // Rounds to steps of five, so small moves leave the attribute alone: 0.2546 gives 5.09, then
      // 5, then 25.
      const percent = `${Math.round(dial.progress * 20) * 5}`;
      const element = ref.current!;
      if (element.getAttribute('aria-valuenow') !== percent)
        element.setAttribute('aria-valuenow', percent);
    };
    tellCharge();
    return dial.listen(tellCharge);
  }, [dial]);

  // While it turns nobody wants to hear of every hour that goes by.
  const isRead = dial.config.methodKey === 'dial';
  useEffect(() => {
    if (!isRead) return;
    const element = ref.current!;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const tell = () => {
      const spoken = spokenDialReading(text, dialReadingAt(dial.shownRadians));
      if (element.ariaValueText !== spoken) element.ariaValueText = spoken;
    };
    const stop = dial.listen(() => {
      clearTimeout(timer);
      // Each change starts the wait anew, so the reading is told only after 300 ms without one.
      timer = setTimeout(tell, restMs);
    });
    tell();
    return () => {
      stop();
      clearTimeout(timer);
      // Without this the last reading would stay on the element when the method is no longer read
      // aloud.
      element.ariaValueText = null;
    };
  }, [dial, text, isRead]);

  const onKeyDown = (event: KeyboardEvent) => {
    const key = ownKey(event);
    const turn = keyTurns[key];
    // Arrows may repeat while held, but a held Enter or space casts once. Other keys have returned
    // before preventDefault, so Tab and the like keep their usual effect.
    if (turn !== undefined) dial.rotateByKey(turn);
    else if (key !== 'Enter' && key !== ' ') return;
    else if (!event.repeat) dial.keyboardCommit();
    event.preventDefault();
  };

  // A finger has turned or held the plate already; a screen reader's click comes alone.
  const onClick = (event: MouseEvent) => {
    if (event.detail === 0) dial.keyboardCommit();
  };

  return (
    <div
      ref={ref}
      role="slider"
      tabIndex={enabled ? 0 : -1}
      aria-label={text('dialTitle')}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={0}
      aria-disabled={!enabled}
      className={styles.dial}
      style={{ inlineSize: '100%', blockSize: '100%' }}
      data-testid="home-plate"
      onKeyDown={onKeyDown}
      onClick={onClick}
    />
  );
}
