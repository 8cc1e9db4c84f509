import { afterHold } from './after-hold.ts';
import { type DragStart, swallowClick } from './track-drag.ts';

export interface HoldHandlers {
  /** A finger, or the mouse, has rested. After a yes the page doesn't scroll until it is let go. */
  onHold(start: DragStart): boolean;
  /** How far it is from where it went down. */
  onMove(distance: number): void;
  onEnd(): void;
}

const holdMs = 500;
const slipPixels = 12;

/**
 * Tells when something is held and for how long. Whoever moves before that scrolls as ever. The
 * call that comes back ends it.
 */
export function trackHold(element: HTMLElement, handlers: HoldHandlers): () => void {
  let start: DragStart | undefined;
  let stopWaiting = () => {};
  let isHeld = false;

  function down(x: number, y: number, target: EventTarget | null): void {
    const begun = { x, y, target: target instanceof Element ? target : element };
    start = begun;
    stopWaiting();
    stopWaiting = afterHold(holdMs, () => {
      isHeld = handlers.onHold(begun);
    });
  }

  function move(x: number, y: number): void {
    if (!start) return;
    const distance = Math.hypot(x - start.x, y - start.y);
    if (isHeld) handlers.onMove(distance);
    else if (distance > slipPixels) stopWaiting();
  }

  /** Tells whether something was held. */
  function end(): boolean {
    stopWaiting();
    start = undefined;
    if (!isHeld) return false;
    isHeld = false;
    handlers.onEnd();
    return true;
  }

  // What is held may leave the page meanwhile: the rest of the touch is then told to it alone.
  let touched: EventTarget | null = null;
  const touchStart = ({ touches, target }: TouchEvent) => {
    const touch = touches[0];
    if (touches.length > 1 || !touch) return void end();
    leaveTouched();
    touched = target;
    target?.addEventListener('touchmove', touchMove as EventListener, { passive: false });
    target?.addEventListener('touchend', touchEnd as EventListener);
    target?.addEventListener('touchcancel', touchCancel);
    down(touch.clientX, touch.clientY, target);
  };
  const touchMove = (event: TouchEvent) => {
    const touch = event.touches[0];
    if (touch) move(touch.clientX, touch.clientY);
    if (isHeld && event.cancelable) event.preventDefault();
  };
  const touchEnd = (event: TouchEvent) => {
    leaveTouched();
    if (end() && event.cancelable) event.preventDefault();
  };
  const touchCancel = () => {
    leaveTouched();
    end();
  };
  function leaveTouched(): void {
    touched?.removeEventListener('touchmove', touchMove as EventListener);
    touched?.removeEventListener('touchend', touchEnd as EventListener);
    touched?.removeEventListener('touchcancel', touchCancel);
    touched = null;
  }
  // Makes the browser ask before it scrolls.
  const beAsked = () => {};

  const mouseMove = ({ clientX, clientY }: PointerEvent) => move(clientX, clientY);
  const mouseUp = () => {
    removeEventListener('pointermove', mouseMove);
    removeEventListener('pointerup', mouseUp);
    if (end()) swallowClick();
  };
  const mouseDown = ({ pointerType, button, clientX, clientY, target }: PointerEvent) => {
    if (pointerType !== 'mouse' || button !== 0) return;
    down(clientX, clientY, target);
    addEventListener('pointermove', mouseMove);
    addEventListener('pointerup', mouseUp);
  };

  element.addEventListener('touchstart', touchStart, { passive: true });
  element.addEventListener('touchmove', beAsked, { passive: false });
  element.addEventListener('pointerdown', mouseDown);
  return () => {
    end();
    leaveTouched();
    element.removeEventListener('touchstart', touchStart);
    element.removeEventListener('touchmove', beAsked);
    element.removeEventListener('pointerdown', mouseDown);
    removeEventListener('pointermove', mouseMove);
    removeEventListener('pointerup', mouseUp);
  };
}
