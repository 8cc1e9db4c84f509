/** Two quick taps are meant for one thing: what comes under the finger in between isn't it. */
const secondTapMs = 600;
/** A second tap seldom hits the very same point. */
const sameSpotPixels = 40;

/** Pages and sheets answer for what is no control of its own, so each of them bears `data-layer`. */
const controls =
  'button, a, input, select, textarea, summary, [role="button"], [role$="dialog"], [data-layer]';

interface Press {
  readonly control: Element | null;
  readonly x: number;
  readonly y: number;
  readonly isStray: boolean;
}

interface Tap extends Press {
  readonly atMs: number;
}

function controlOf(target: EventTarget | null): Element | null {
  if (!(target instanceof Element)) return null;
  return target.closest('label')?.control ?? target.closest(controls);
}

const isBack = (control: Element | null) => control?.hasAttribute('data-back') === true;

/** Whether what was tapped has gone or moved, and something else lies there now. */
const hasGivenWay = ({ control, x, y }: Tap): boolean =>
  controlOf(document.elementFromPoint(x, y)) !== control;

function isStray(control: Element | null, event: PointerEvent, last: Tap | undefined): boolean {
  if (!last || event.timeStamp - last.atMs > secondTapMs || control === last.control) return false;
  if (Math.hypot(event.clientX - last.x, event.clientY - last.y) > sameSpotPixels) return false;
  return hasGivenWay(last) && !(isBack(control) && isBack(last.control));
}

/**
 * Lets a click through only to the control on which its press began, and the second of two quick
 * taps only to the control that got the first; Back alone may be tapped in a row. Clicks by key and
 * screen reader have no press, and pass. The call that comes back ends it.
 */
export function guardTaps(): () => void {
  let press: Press | undefined;
  let lastTap: Tap | undefined;

  const down = (event: PointerEvent) => {
    if (!event.isPrimary) return;
    const control = controlOf(event.target);
    const { clientX: x, clientY: y } = event;
    press = { control, x, y, isStray: isStray(control, event, lastTap) };
  };
  // A press on a field would bring up the keyboard.
  const focus = (event: MouseEvent) => {
    if (press?.isStray || (press && press.control !== controlOf(event.target)))
      event.preventDefault();
  };
  const click = (event: MouseEvent) => {
    const begun = press;
    press = undefined;
    if (!begun || event.detail === 0) return;
    if (!begun.isStray && controlOf(event.target) === begun.control) {
      lastTap = { ...begun, atMs: event.timeStamp };
      return;
    }
    event.preventDefault();
    event.stopPropagation();
  };

  addEventListener('pointerdown', down, true);
  addEventListener('mousedown', focus, true);
  addEventListener('click', click, true);
  return () => {
    removeEventListener('pointerdown', down, true);
    removeEventListener('mousedown', focus, true);
    removeEventListener('click', click, true);
  };
}
