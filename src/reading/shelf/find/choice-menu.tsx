/*
 * Draws a radio menu over the page, through a portal on the body, and tells its parent what was
 * picked or that it should close. Whether the menu exists is the parent's state: mounting places
 * it against the anchor and moves focus to the checked item, and unmounting gives focus back to
 * the anchor. In between, arrow keys move focus among the items, and a press on the barrier, Tab
 * or the back level asks the parent to close.
 */
import { type KeyboardEvent, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { ownKey } from '#ui/controls/own-key.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useBackLevel } from '#ui/pages/use-back-level.ts';
import styles from './choice-menu.module.css';

export interface MenuChoice<Value> {
  readonly value: Value;
  readonly label: string;
  readonly testId: string;
}

interface ChoiceMenuProps<Value> {
  readonly anchor: HTMLElement;
  readonly label: string;
  readonly choices: readonly MenuChoice<Value>[];
  readonly current: Value;
  readonly onChoose: (value: Value) => void;
  readonly onClose: () => void;
}

const gap = 6;
const margin = 12;

/** A short list of choices under the control that opened it. */
export function ChoiceMenu<Value>(props: ChoiceMenuProps<Value>) {
  const { anchor, label, choices, current, onChoose, onClose } = props;
  const type = useType();
  const menu = useRef<HTMLDivElement>(null);

  // A layout effect runs before the browser paints, so the menu is not seen at an unplaced spot.
  // Example: with the chip's left at 300, a menu 120 wide and a window of 390, the left edge
  // becomes min(300, 390 - 12 - 120) = 258.
  useLayoutEffect(() => {
    const element = menu.current!;
    const chip = anchor.getBoundingClientRect();
    const { width, height } = element.getBoundingClientRect();
    const start = getComputedStyle(anchor).direction === 'rtl' ? chip.right - width : chip.left;
    const left = Math.max(margin, Math.min(start, innerWidth - margin - width));
    const below = chip.bottom + gap;
    // Below the chip is preferred. Otherwise the menu goes above it, but no higher than the
    // margin, so a tall menu in a low window still shows its top.
    const fitsBelow = below + height <= innerHeight - margin;
    element.style.left = `${left}px`;
    element.style.top = `${fitsBelow ? below : Math.max(margin, chip.top - gap - height)}px`;
    element.querySelector<HTMLElement>('[aria-checked="true"]')?.focus({ preventScroll: true });
    return () => anchor.focus({ preventScroll: true });
  }, [anchor]);

  useBackLevel(true, onClose);

  const step = (event: KeyboardEvent) => {
    const items = [...menu.current!.querySelectorAll<HTMLElement>('[role="menuitemradio"]')];
    const place = items.indexOf(document.activeElement as HTMLElement);
    const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 };
    const by = steps[ownKey(event)];
    if (event.key === 'Tab') onClose();
    if (by === undefined) return;
    event.preventDefault();
    // The remainder keeps its sign and at() counts negative places from the end, so focus wraps
    // both ways. With three items, up from the first gives -1, the last; down from the last gives
    // 3 % 3 = 0, the first.
    items.at((place + by) % items.length)?.focus();
  };

  // Presses on the items bubble up to the barrier as well, so it compares target with
  // currentTarget and closes only for those that land on itself.
  return createPortal(
    <div
      className={styles.barrier}
      onPointerDown={(event) => event.target === event.currentTarget && onClose()}
    >
      <div
        ref={menu}
        className={styles.menu}
        role="menu"
        aria-label={label}
        tabIndex={-1}
        onKeyDown={step}
      >
        {choices.map(({ value, label: words, testId }) => {
          const isCurrent = value === current;
          return (
            <Pressable
              key={testId}
              className={styles.choice}
              style={type.plain(13, { em: 0.1, weight: isCurrent ? 700 : 400 })}
              press={{ scale: 1, opacity: 0.7 }}
              role="menuitemradio"
              aria-checked={isCurrent}
              tabIndex={-1}
              testId={testId}
              onTap={() => {
                // Picking the current choice again just closes the menu, and onChoose hears of
                // real changes only.
                onClose();
                if (!isCurrent) onChoose(value);
              }}
            >
              {words}
            </Pressable>
          );
        })}
      </div>
    </div>,
    document.body,
  );
}
