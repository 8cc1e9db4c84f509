const interactive = 'button, a, input, select, textarea, [role="button"]';

interface Place {
  readonly clientX: number;
  readonly clientY: number;
}

function contains(element: Element, { clientX, clientY }: Place): boolean {
  const { left, top, right, bottom } = element.getBoundingClientRect();
  return clientX >= left && clientX <= right && clientY >= top && clientY <= bottom;
}

/**
 * The touch area of a small control reaches over its neighbours. Where one of them is drawn under
 * the finger, the touch is meant for that one.
 */
export function neighbourMeant(control: HTMLElement, place: Place): HTMLElement | undefined {
  if (contains(control, place)) return undefined;
  const under = document.elementsFromPoint(place.clientX, place.clientY);
  // What lies below the ground that the control stands on, such as all around a sheet, isn't near.
  const ground = under.findIndex((element) => element !== control && element.contains(control));
  return under
    .slice(0, ground < 0 ? undefined : ground)
    .map((element) => element.closest<HTMLElement>(interactive))
    .find((element) => element && element !== control && contains(element, place)) as
    | HTMLElement
    | undefined;
}
