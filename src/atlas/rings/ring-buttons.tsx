import { type KeyboardEvent, useEffect, useRef } from 'react';
import { floorMod } from '#base/numbers.ts';
import { ownKey } from '#ui/controls/own-key.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import styles from './ring.module.css';
import type { RingController } from './ring-controller.ts';

interface RingButton {
  readonly name: string;
  /** Its middle, counted from the centre of the ring. */
  readonly x: number;
  readonly y: number;
  readonly onTap: () => void;
}

interface RingButtonsProps {
  readonly label: string;
  readonly buttons: readonly RingButton[];
  readonly size: number;
  /** They turn with the inner layer of this ring. */
  readonly turnsWith?: RingController;
}

const stepOfKey: Readonly<Record<string, number>> = {
  ArrowRight: 1,
  ArrowDown: 1,
  ArrowLeft: -1,
  ArrowUp: -1,
};

/**
 * What is painted on a ring, as buttons for keys and screen readers: one stop for the Tab key, with
 * arrow keys inside. Fingers touch the ring itself.
 */
export function RingButtons({ label, buttons, size, turnsWith }: RingButtonsProps) {
  const group = useRef<HTMLDivElement>(null);

  useEffect(() => {
    if (!turnsWith) return;
    const follow = () => {
      if (group.current) group.current.style.rotate = `${turnsWith.layerAngle('inner')}deg`;
    };
    follow();
    return turnsWith.listen(() => {
      if (turnsWith.phase === 'idle') drawThisFrame(follow);
    });
  }, [turnsWith]);

  const goOn = (event: KeyboardEvent) => {
    const step = stepOfKey[ownKey(event)];
    if (step === undefined) return;
    event.preventDefault();
    const all = [...group.current!.querySelectorAll('button')];
    const from = all.indexOf(event.target as HTMLButtonElement);
    const next = all[floorMod(from + step, all.length)]!;
    for (const button of all) button.tabIndex = button === next ? 0 : -1;
    next.focus();
  };

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms
    <div ref={group} role="group" aria-label={label} className={styles.buttons} onKeyDown={goOn}>
      {buttons.map(({ name, x, y, onTap }, place) => (
        <button
          key={place}
          type="button"
          tabIndex={place === 0 ? 0 : -1}
          aria-label={name}
          className={styles.button}
          style={{ inlineSize: size, blockSize: size, translate: `${x}px ${y}px` }}
          onClick={onTap}
        />
      ))}
    </div>
  );
}
