export interface Point {
  readonly x: number;
  readonly y: number;
}

export interface DragStart extends Point {
  readonly target: Element;
}

export interface DragHandlers {
  /**
   * Asked once, at the first move: is this drag ours? After a no the browser scrolls, and can't be
   * stopped any more.
   */
  accept(offset: Point, start: DragStart): boolean;
  /** The answer was no, or nobody could be asked any more: the browser scrolls. */
  onRefused?(): void;
  /** A finger is down, whatever comes of it. */
  onDown?(start: DragStart, atMs: number): void;
  onStart?(start: DragStart): void;
  /** The way since the finger went down. */
  onMove(offset: Point, place: Point, atMs: number): void;
  onEnd(end: DragEnd): void;
}

export interface DragEnd {
  /** In pixels per second. */
  readonly velocity: Point;
  /** After a mere touch nothing was dragged. */
  readonly dragged: boolean;
  readonly atMs: number;
}

const stillPixels = 3;
const velocityWindowMs = 100;

interface Sample extends Point {
  readonly atMs: number;
}

/** The speed of the last moments: a finger that rests before it lets go flings nothing. */
export function velocityOf(samples: readonly Sample[], nowMs: number): Point {
  const recent = samples.filter(({ atMs }) => nowMs - atMs <= velocityWindowMs);
  const first = recent[0];
  const last = recent.at(-1);
  if (!first || !last || last.atMs - first.atMs < 1) return { x: 0, y: 0 };
  const seconds = (last.atMs - first.atMs) / 1000;
  return { x: (last.x - first.x) / seconds, y: (last.y - first.y) / seconds };
}

interface Drag {
  readonly start: DragStart;
  /** Of the finger; a mouse has none. */
  readonly touchId: number | undefined;
  readonly samples: Sample[];
  isOurs: boolean | undefined;
}

type Place = Pick<Touch, 'clientX' | 'clientY'>;

/** Follows one finger, or the mouse, over an element. The call that comes back ends it. */
export function trackDrag(element: HTMLElement, handlers: DragHandlers): () => void {
  let drag: Drag | undefined;

  function down({ target, timeStamp }: Event, { clientX: x, clientY: y }: Place, touchId?: number) {
    const start = { x, y, target: target instanceof Element ? target : element };
    drag = { start, touchId, samples: [], isOurs: undefined };
    handlers.onDown?.(start, timeStamp);
  }

  /** Tells whether the browser must keep its hands off. */
  function move(x: number, y: number, atMs: number, isTaken: boolean): boolean {
    if (!drag || drag.isOurs === false) return false;
    const offset = { x: x - drag.start.x, y: y - drag.start.y };
    if (drag.isOurs === undefined) {
      if (Math.hypot(offset.x, offset.y) < stillPixels) return false;
      drag.isOurs = !isTaken && handlers.accept(offset, drag.start);
      if (!drag.isOurs) {
        handlers.onRefused?.();
        return false;
      }
      handlers.onStart?.(drag.start);
    }
    drag.samples.push({ x, y, atMs });
    handlers.onMove(offset, { x, y }, atMs);
    return true;
  }

  function end(atMs: number, isCancelled = false): boolean {
    const ended = drag;
    if (!ended) return false;
    drag = undefined;
    const dragged = ended.isOurs === true;
    const velocity = isCancelled ? { x: 0, y: 0 } : velocityOf(ended.samples, atMs);
    handlers.onEnd({ velocity, dragged, atMs });
    return dragged;
  }

  let stopFollowing = () => {};
  const ourTouch = (touches: TouchList) =>
    [...touches].find(({ identifier }) => identifier === drag?.touchId);
  const touchStart = (event: TouchEvent) => {
    const touch = event.touches[0];
    if (event.touches.length !== 1 || !touch) return;
    stopFollowing();
    stopFollowing = followWhenGone(event.target!, element, { touchMove, touchEnd, touchCancel });
    down(event, touch, touch.identifier);
  };
  const touchMove = (event: TouchEvent) => {
    const touch = ourTouch(event.touches);
    if (!touch) return;
    // Two fingers that come down together want to zoom.
    if (drag?.isOurs === undefined && event.touches.length > 1) return void end(event.timeStamp);
    const isTaken = event.defaultPrevented || !event.cancelable;
    if (move(touch.clientX, touch.clientY, event.timeStamp, isTaken) && event.cancelable)
      event.preventDefault();
  };
  const touchEnd = (event: TouchEvent) => {
    if (ourTouch(event.changedTouches) && end(event.timeStamp) && event.cancelable)
      event.preventDefault();
  };
  const touchCancel = (event: TouchEvent) => {
    end(event.timeStamp, true);
  };

  const mouseMove = (event: PointerEvent) => {
    move(event.clientX, event.clientY, event.timeStamp, false);
  };
  const mouseUp = (event: PointerEvent) => {
    removeEventListener('pointermove', mouseMove);
    removeEventListener('pointerup', mouseUp);
    if (end(event.timeStamp)) swallowClick();
  };
  const mouseDown = (event: PointerEvent) => {
    if (event.pointerType !== 'mouse' || event.button !== 0) return;
    down(event, event);
    addEventListener('pointermove', mouseMove);
    addEventListener('pointerup', mouseUp);
  };

  element.addEventListener('touchstart', touchStart, { passive: true });
  element.addEventListener('touchmove', touchMove, { passive: false });
  element.addEventListener('touchend', touchEnd);
  element.addEventListener('touchcancel', touchCancel);
  element.addEventListener('pointerdown', mouseDown);
  return () => {
    stopFollowing();
    element.removeEventListener('touchstart', touchStart);
    element.removeEventListener('touchmove', touchMove);
    element.removeEventListener('touchend', touchEnd);
    element.removeEventListener('touchcancel', touchCancel);
    element.removeEventListener('pointerdown', mouseDown);
    removeEventListener('pointermove', mouseMove);
    removeEventListener('pointerup', mouseUp);
  };
}

interface TouchListeners {
  readonly touchMove: (event: TouchEvent) => void;
  readonly touchEnd: (event: TouchEvent) => void;
  readonly touchCancel: (event: TouchEvent) => void;
}

/** What a finger went down on may leave the page: the rest of the touch is then told to it alone. */
function followWhenGone(
  target: EventTarget,
  element: HTMLElement,
  { touchMove, touchEnd, touchCancel }: TouchListeners,
): () => void {
  const ifGone = (listener: (event: TouchEvent) => void) => (event: Event) => {
    if (!element.contains(target as Node)) listener(event as TouchEvent);
  };
  const [move, end, cancel] = [touchMove, touchEnd, touchCancel].map(ifGone) as [
    EventListener,
    EventListener,
    EventListener,
  ];
  target.addEventListener('touchmove', move, { passive: false });
  target.addEventListener('touchend', end);
  target.addEventListener('touchcancel', cancel);
  return () => {
    target.removeEventListener('touchmove', move);
    target.removeEventListener('touchend', end);
    target.removeEventListener('touchcancel', cancel);
  };
}

/** A mouse that has dragged something clicks on it, too, when it is let go. */
export function swallowClick(): void {
  const swallow = (event: Event) => {
    event.stopPropagation();
    event.preventDefault();
  };
  addEventListener('click', swallow, { capture: true, once: true });
  setTimeout(() => removeEventListener('click', swallow, true));
}

/** Whether a finger that moves down would scroll something between the two elements. */
export function canScrollUp(from: Element, to: Element): boolean {
  for (let element: Element | null = from; element; element = element.parentElement) {
    if (element.scrollTop > 0 && element.scrollHeight > element.clientHeight) return true;
    if (element === to) return false;
  }
  return false;
}
