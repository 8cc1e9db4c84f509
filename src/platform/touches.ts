import { Notifier } from '#base/notifier.ts';

/** Tells of everything a person does that may let a page sound or vibrate. */
export const touches = new Notifier();

let touched = false;

// A finger that comes down counts for nothing yet: it may be about to scroll.
for (const type of ['mousedown', 'pointerup', 'touchend', 'keydown']) {
  globalThis.addEventListener?.(
    type,
    (event) => {
      touched ||= event.isTrusted;
      touches.notify();
    },
    { capture: true, passive: true },
  );
}

/** Whether the page has been touched since it was loaded; until then a browser keeps it quiet. */
export function hasBeenTouched(): boolean {
  return touched && (navigator.userActivation?.hasBeenActive ?? true);
}
