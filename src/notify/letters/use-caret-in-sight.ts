import { type RefObject, useEffect } from 'react';
import { scrollerAround } from '#ui/layout/scroller-around.ts';

/** The line with the caret, as the copy of the text has it: a field doesn't tell. */
function caretLine(field: HTMLTextAreaElement, copy: HTMLElement): DOMRect {
  const range = document.createRange();
  range.setStart(copy.firstChild!, field.selectionEnd);
  range.setEnd(copy.firstChild!, field.selectionEnd + 1);
  return [...range.getClientRects()].at(-1) ?? copy.getBoundingClientRect();
}

/** Keeps the line being written in sight when a keyboard or a message takes room from its page. */
export function useCaretInSight(
  field: RefObject<HTMLTextAreaElement | null>,
  copy: RefObject<HTMLElement | null>,
): void {
  useEffect(() => {
    const area = field.current!;
    const scroller = scrollerAround(area);
    if (!scroller) return;
    const observer = new ResizeObserver(() => {
      if (document.activeElement !== area) return;
      const line = caretLine(area, copy.current!);
      const sight = scroller.getBoundingClientRect();
      const below = Math.max(0, line.bottom - sight.bottom);
      const above = Math.min(0, line.top - below - sight.top);
      scroller.scrollTop += below + above;
    });
    observer.observe(scroller);
    return () => observer.disconnect();
  }, [field, copy]);
}
