/** The nearest box that scrolls an element up and down; null, as in observers, is the window. */
export function scrollerAround(element: Element): Element | null {
  for (let box = element.parentElement; box; box = box.parentElement)
    if (/auto|scroll/.test(getComputedStyle(box).overflowY)) return box;
  return null;
}
