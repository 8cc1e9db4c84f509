/** A part of the text at the upper edge, and how much of it has gone past. */
export interface ReadingPlace {
  readonly part: Element;
  readonly share: number;
}

/** The smallest parts that keep their length however the lines break. */
const partsIn = (scroller: HTMLElement) =>
  Array.from(scroller.querySelectorAll('[data-paper-layer="block"], [data-message]')).filter(
    (part) => !part.querySelector('[data-message]'),
  );

export function readingPlaceIn(scroller: HTMLElement): ReadingPlace | undefined {
  if (scroller.scrollTop < 1) return undefined;
  const { top } = scroller.getBoundingClientRect();
  for (const part of partsIn(scroller)) {
    const box = part.getBoundingClientRect();
    if (box.bottom > top) return { part, share: (top - box.top) / box.height };
  }
  return undefined;
}

/** How far the place has moved since. */
export function wayToPlace(scroller: HTMLElement, { part, share }: ReadingPlace): number {
  const box = part.getBoundingClientRect();
  return box.top + share * box.height - scroller.getBoundingClientRect().top;
}
