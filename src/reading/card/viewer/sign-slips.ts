/** Where a sign stands on the page below, as long as it can be seen there. */
export function visibleSlipOf(signId: string, viewer: Element): HTMLElement | undefined {
  const slips = document.querySelectorAll<HTMLElement>(`[data-sign-slip="${CSS.escape(signId)}"]`);
  return [...slips].find((slip) => {
    if (viewer.contains(slip)) return false;
    const { left, top, right, bottom } = slip.getBoundingClientRect();
    const isInWindow = right > 0 && bottom > 0 && left < innerWidth && top < innerHeight;
    return right > left && bottom > top && isInWindow;
  });
}

export const hasContent = (slip: HTMLElement): boolean =>
  slip.childElementCount > 0 || slip.textContent !== '';

/** A copy that looks the same and does nothing; a mere clone would lose what canvases show. */
export function copyOfSlip(slip: HTMLElement): HTMLElement {
  const copy = slip.cloneNode(true) as HTMLElement;
  const drawn = slip.querySelectorAll('canvas');
  for (const [place, canvas] of copy.querySelectorAll('canvas').entries()) {
    const source = drawn[place]!;
    if (source.width > 0 && source.height > 0) canvas.getContext('2d')?.drawImage(source, 0, 0);
  }
  for (const element of [copy, ...copy.querySelectorAll<HTMLElement>('*')]) {
    element.removeAttribute('id');
    element.removeAttribute('data-testid');
    element.removeAttribute('data-sign-slip');
  }
  copy.inert = true;
  return copy;
}

/** How strongly the page shows the slip; older ones may be paler. */
export function shownOpacityOf(slip: HTMLElement): number {
  let opacity = 1;
  for (let element: HTMLElement | null = slip; element; element = element.parentElement)
    opacity *= Number(getComputedStyle(element).opacity);
  return opacity;
}
