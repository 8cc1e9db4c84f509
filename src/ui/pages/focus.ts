import { isShown } from '../layout/is-shown.ts';

const titles = 'h1, h2, [role="heading"]';
/** A text field isn't among them, since it would bring up the keyboard. */
const controls = ['button', 'a[href]', '[tabindex="0"]']
  .map((control) => `${control}:not([tabindex="-1"])`)
  .join();

/** An element with all that is around it, the nearest first: what has gone can't tell any more. */
export type FocusPlace = readonly Element[];

export function placeOf(element: Element | null): FocusPlace {
  const place: Element[] = [];
  for (let box = element; box; box = box.parentElement) place.push(box);
  return place;
}

const isInReach = (element: Element): boolean =>
  element.isConnected &&
  !element.closest('[inert]') &&
  !element.matches(':disabled') &&
  isShown(element, { visibilityProperty: true });

/** Where reading begins: what asks for it, else the title, else the first control. */
function startIn(box: Element): HTMLElement | undefined {
  for (const wanted of ['[data-first-focus]', titles, controls]) {
    const start = [...box.querySelectorAll<HTMLElement>(wanted)].find(isInReach);
    if (start) return start;
  }
  return undefined;
}

function focus(element: HTMLElement): void {
  if (element.tabIndex < 0 && !element.hasAttribute('tabindex')) element.tabIndex = -1;
  element.focus({ preventScroll: true });
}

export function focusStart(element: HTMLElement): void {
  focus(startIn(element) ?? element);
}

/** The place itself or, where it has gone, the nearest box around it that still has something. */
function nearest([wanted, ...around]: FocusPlace): HTMLElement | undefined {
  if (wanted instanceof HTMLElement && wanted !== document.body && isInReach(wanted)) return wanted;
  for (const box of around) {
    const start = isInReach(box) ? startIn(box) : undefined;
    if (start) return start;
  }
  return undefined;
}

function focusNear(place: FocusPlace): void {
  const element = nearest(place);
  if (element) focus(element);
}

/** Gives the focus back, unless the user has already moved it elsewhere. */
export function returnFocus(leaving: HTMLElement, opener: FocusPlace): void {
  const focused = document.activeElement;
  const isLost = !focused || focused === document.body || leaving.contains(focused);
  if (isLost) focusNear(opener);
}

const whatHides = ['inert', 'disabled', 'hidden'];

/**
 * Who goes by keys, or listens, would begin again at the top whenever the control that has the
 * focus goes or rests, perhaps long after it was pressed. So the focus moves on to what is nearest.
 * The call that comes back ends it.
 */
export function guardFocus(): () => void {
  let last: FocusPlace = [];
  let isWatching = false;
  let isChecking = false;

  const moveOn = () => {
    isChecking = false;
    const isLost = !document.activeElement || document.activeElement === document.body;
    // What is still there was left on purpose.
    if (isWatching && isLost && last[0] && !isInReach(last[0])) focusNear(last);
  };
  // A browser takes the focus away only when it draws.
  const checkSoon = () => {
    if (isChecking) return;
    isChecking = true;
    requestAnimationFrame(() => setTimeout(moveOn));
  };
  const observer = new MutationObserver(checkSoon);
  const watch = () => {
    if (isWatching) return;
    isWatching = true;
    const all = { childList: true, subtree: true, attributeFilter: whatHides };
    observer.observe(document.documentElement, all);
  };
  const rest = () => {
    isWatching = false;
    observer.disconnect();
  };
  const note = ({ target }: FocusEvent) => {
    last = placeOf(target as Element);
  };
  const heedClick = ({ detail }: MouseEvent) => {
    if (detail === 0) watch();
  };

  const ends = new AbortController();
  const options = { capture: true, signal: ends.signal };
  addEventListener('focusin', note, options);
  addEventListener('focusout', checkSoon, options);
  addEventListener('keydown', watch, options);
  addEventListener('click', heedClick, options);
  addEventListener('pointerdown', rest, options);
  return () => {
    ends.abort();
    rest();
  };
}
