/** Where a screen reader begins to read: what asks for it, else the title, else the whole. */
export function focusStart(element: HTMLElement): void {
  const start =
    element.querySelector<HTMLElement>('[data-first-focus]') ??
    element.querySelector<HTMLElement>('h1, h2, [role="heading"]') ??
    element;
  if (start.tabIndex < 0 && !start.hasAttribute('tabindex')) start.tabIndex = -1;
  start.focus({ preventScroll: true });
}

/** Gives the focus back, unless the user has already moved it elsewhere. */
export function returnFocus(leaving: HTMLElement, opener: Element | null): void {
  const focused = document.activeElement;
  const isLost = !focused || focused === document.body || leaving.contains(focused);
  if (isLost && opener instanceof HTMLElement && opener.isConnected)
    opener.focus({ preventScroll: true });
}
