/** Whether the element is drawn. Where a browser can't tell, it has a box and looks as asked for. */
export function isShown(element: Element, looks: CheckVisibilityOptions = {}): boolean {
  return element.checkVisibility?.(looks) ?? seemsShown(element, looks);
}

const seemsShown = (element: Element, { visibilityProperty }: CheckVisibilityOptions): boolean =>
  element.getClientRects().length > 0 &&
  (!visibilityProperty || getComputedStyle(element).visibility === 'visible');
