import { Notifier } from '#base/notifier.ts';

/** Tells of everything a person does that may let a page sound or vibrate. */
export const touches = new Notifier();

let touched = false;

for (const type of ['pointerdown', 'pointerup', 'touchend', 'click', 'keydown']) {
  globalThis.addEventListener?.(
    type,
    (event) => {
      touched ||= event.isTrusted && type !== 'pointerdown';
      touches.notify();
    },
    { capture: true, passive: true },
  );
}

/** Whether the page has been touched since it was loaded; until then a browser keeps it quiet. */
export function hasBeenTouched(): boolean {
  return globalThis.navigator?.userActivation?.hasBeenActive ?? touched;
}
