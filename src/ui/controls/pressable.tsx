import {
  type ComponentProps,
  type FocusEvent,
  type MouseEvent,
  type PointerEvent,
  useEffect,
  useReducer,
  useRef,
} from 'react';
import '../kit.css';
import { afterHold } from '../gestures/after-hold.ts';
import { classNames } from './class-names.ts';
import { type PressLook, pressClass, pressMarks, pressStyle } from './press-scale.tsx';
import styles from './pressable.module.css';
import { neighbourMeant } from './touch-target.ts';

type ButtonProps = Omit<ComponentProps<'button'>, 'type' | 'onClick' | 'disabled'>;

export interface PressableProps extends ButtonProps {
  readonly onTap?: (event: MouseEvent<HTMLButtonElement>) => void;
  readonly onLongPress?: () => void;
  readonly onTapDown?: () => void;
  readonly onTapUp?: () => void;
  readonly onTapCancel?: () => void;
  readonly enabled?: boolean;
  readonly shape?: 'rectangle' | 'circle';
  readonly radius?: number;
  /** How it gives way under a finger; false when something inside does. */
  readonly press?: PressLook | false;
  readonly testId?: string;
}

const longPressMs = 500;
const slipPixels = 12;

interface Press {
  readonly x: number;
  readonly y: number;
  readonly stopWaiting: () => void;
  held: boolean;
}

/**
 * A button that is switched off while it has the focus keeps it until the user moves on: a browser
 * would take it away, and a screen reader begin again at the top.
 */
function useKeptFocus(enabled: boolean) {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const hasFocus = useRef(false);
  return {
    get current() {
      return hasFocus.current;
    },
    note({ type }: FocusEvent) {
      hasFocus.current = type === 'focus';
      if (!enabled && type === 'blur') redraw();
    },
  };
}

/** Marks a control that a tap meant for it, but caught by a small neighbour, must not set off. */
export const pressedOnly = { 'data-pressed-only': '' } as const;

function tapInstead(neighbour: HTMLElement): void {
  if (!neighbour.matches('[data-pressed-only]')) neighbour.click();
}

/** Whatever can be tapped: a button with a touch area of at least 48 by 48 and a focus ring. */
export function Pressable({
  onTap,
  onLongPress,
  onTapDown,
  onTapUp,
  onTapCancel,
  enabled = true,
  shape = 'rectangle',
  radius,
  press = {},
  testId,
  className,
  style,
  ...rest
}: PressableProps) {
  const current = useRef<Press | undefined>(undefined);
  const wasHeld = useRef(false);
  const neighbour = useRef<HTMLElement | undefined>(undefined);
  const keepsFocus = useKeptFocus(enabled);
  useEffect(() => () => current.current?.stopWaiting(), []);

  const end = (then?: () => void) => {
    const ended = current.current;
    if (!ended) return;
    ended.stopWaiting();
    current.current = undefined;
    wasHeld.current = ended.held;
    then?.();
  };

  const handlers = {
    onPointerDown(event: PointerEvent<HTMLButtonElement>) {
      if (!enabled || event.button !== 0 || !event.isPrimary) return;
      neighbour.current = neighbourMeant(event.currentTarget, event);
      if (neighbour.current) return;
      if (press) pressMarks.onPointerDown(event);
      const stopWaiting = onLongPress ? afterHold(longPressMs, hold) : () => {};
      wasHeld.current = false;
      current.current = { x: event.clientX, y: event.clientY, stopWaiting, held: false };
      onTapDown?.();
    },
    onPointerMove(event: PointerEvent<HTMLButtonElement>) {
      const from = current.current;
      if (!from || Math.hypot(event.clientX - from.x, event.clientY - from.y) < slipPixels) return;
      from.stopWaiting();
      event.currentTarget.removeAttribute('data-pressed');
      // Unlike a mouse, a finger that slides off a button isn't said to leave it.
      const under = document.elementFromPoint(event.clientX, event.clientY);
      if (!event.currentTarget.contains(under)) end(onTapCancel);
    },
    onPointerUp(event: PointerEvent<HTMLButtonElement>) {
      pressMarks.onPointerUp(event);
      end(onTapUp);
    },
    onPointerCancel(event: PointerEvent<HTMLButtonElement>) {
      pressMarks.onPointerCancel(event);
      end(onTapCancel);
    },
    onPointerLeave(event: PointerEvent<HTMLButtonElement>) {
      pressMarks.onPointerLeave(event);
      end(onTapCancel);
    },
  };

  function hold() {
    if (current.current) current.current.held = true;
    onLongPress?.();
  }

  return (
    <button
      aria-disabled={!enabled || undefined}
      {...rest}
      {...handlers}
      type="button"
      disabled={!enabled && !keepsFocus.current}
      data-testid={testId}
      className={classNames(styles.pressable, press && pressClass, className)}
      style={{
        ...(press && pressStyle(press)),
        ...(shape === 'circle' && { borderRadius: '50%' }),
        ...(radius !== undefined && { borderRadius: radius }),
        ...style,
      }}
      onClick={(event) => {
        const meant = neighbour.current;
        neighbour.current = undefined;
        if (!enabled) return;
        if (meant) tapInstead(meant);
        else if (wasHeld.current) wasHeld.current = false;
        else onTap?.(event);
      }}
      onFocus={(event) => {
        keepsFocus.note(event);
        rest.onFocus?.(event);
      }}
      onBlur={(event) => {
        keepsFocus.note(event);
        rest.onBlur?.(event);
      }}
      onKeyDown={(event) => {
        // A key held down taps once, as a finger does.
        if (event.repeat && event.key === 'Enter') event.preventDefault();
        rest.onKeyDown?.(event);
      }}
      onContextMenu={(event) => {
        // The browser's menu never opens; the menu key and a right click stand for a long press.
        event.preventDefault();
        if (enabled && !current.current) onLongPress?.();
      }}
    />
  );
}
