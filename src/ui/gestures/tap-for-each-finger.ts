/**
 * Browsers make no clicks of fingers that are down together, as two thumbs are that type in haste.
 * Within an element, this makes them. The call that comes back ends it.
 */
export function tapForEachFinger(element: HTMLElement): () => void {
  const together = new Set<number>();

  const start = ({ touches }: TouchEvent) => {
    if (touches.length === 1) together.clear();
    else for (const { identifier } of touches) together.add(identifier);
  };
  const end = (event: TouchEvent) => {
    for (const { identifier, target, clientX, clientY } of event.changedTouches) {
      if (!together.delete(identifier) || event.defaultPrevented) continue;
      const button = (target as Element).closest('button');
      if (!button?.contains(document.elementFromPoint(clientX, clientY))) continue;
      // In case a browser makes one after all.
      event.preventDefault();
      button.click();
    }
  };
  const cancel = () => together.clear();

  element.addEventListener('touchstart', start, { passive: true });
  element.addEventListener('touchend', end);
  element.addEventListener('touchcancel', cancel);
  return () => {
    element.removeEventListener('touchstart', start);
    element.removeEventListener('touchend', end);
    element.removeEventListener('touchcancel', cancel);
  };
}
