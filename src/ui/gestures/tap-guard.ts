/** Two quick taps are meant for one thing: what comes under the finger in between isn't it. */
export const secondTapMs = 500;
/** A second tap seldom hits the very same point. */
const sameSpotPixels = 40;

/** Pages and sheets answer for what is no control of its own, so each of them bears `data-layer`. */
const controls =
  'button, a, input, select, textarea, summary, [role="button"], [role="slider"], [role$="dialog"], [data-layer]';

interface Press {
  readonly pointerId: number;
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
  /** A busy page hears of a second press before it hears of the first click. */
  let presses: readonly Press[] = [];
  let lastTap: Tap | undefined;

  const down = (event: PointerEvent) => {
    if (!event.isPrimary) return;
    const control = controlOf(event.target);
    const { pointerId, clientX: x, clientY: y } = event;
    const press = { pointerId, control, x, y, isStray: isStray(control, event, lastTap) };
    presses = [...presses.slice(-2), press];
  };
  /** A finger that scrolls clicks nothing, and others that come beside it click without a press. */
  const cancel = ({ pointerId }: PointerEvent) => {
    presses = presses.filter((press) => press.pointerId !== pointerId);
  };
  // A press on a field would bring up the keyboard.
  const focus = (event: MouseEvent) => {
    const press = presses.at(-1);
    if (press && (press.isStray || press.control !== controlOf(event.target)))
      event.preventDefault();
  };
  const click = (event: MouseEvent) => {
    if (event.detail === 0) return;
    // Not every browser tells which finger has clicked.
    const { pointerId } = event as Partial<PointerEvent>;
    const begun = presses.findLast((press) => press.pointerId === pointerId) ?? presses.at(-1);
    if (!begun) return;
    presses = presses.filter((press) => press !== begun);
    if (!begun.isStray && controlOf(event.target) === begun.control) {
      lastTap = { ...begun, atMs: event.timeStamp };
      return;
    }
    event.preventDefault();
    event.stopPropagation();
  };

  addEventListener('pointerdown', down, true);
  addEventListener('pointercancel', cancel, true);
  addEventListener('mousedown', focus, true);
  addEventListener('click', click, true);
  return () => {
    removeEventListener('pointerdown', down, true);
    removeEventListener('pointercancel', cancel, true);
    removeEventListener('mousedown', focus, true);
    removeEventListener('click', click, true);
  };
}
