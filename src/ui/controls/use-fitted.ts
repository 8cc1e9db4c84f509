import { type RefObject, useContext, useLayoutEffect, useRef, useState } from 'react';
import { ownLettersArrived } from '../text/app-fonts.ts';
import { FittedFrameContext, FittedTexts, setShare } from './fitted-frame.tsx';

/** The space between letters doesn't shrink with them, so that one step may not be enough. */
function shareForWidth(box: HTMLElement, text: HTMLElement): number {
  let share = 1;
  for (let step = 0; step < 12; step++) {
    const fit = box.clientWidth / text.scrollWidth;
    if (!(fit > 0 && fit < 1)) break;
    share *= fit * 0.995;
    setShare(text, share);
  }
  return share;
}

function shareForLines(box: HTMLElement, text: HTMLElement, lines: number): number {
  const lineHeight = () => {
    text.style.whiteSpace = 'nowrap';
    const height = text.offsetHeight;
    text.style.whiteSpace = '';
    return height;
  };
  const fits = () =>
    text.scrollHeight <= lineHeight() * lines + 1 && text.scrollWidth <= box.clientWidth + 1;
  let percent = 100;
  while (!fits() && percent > 5) {
    percent -= 5;
    setShare(text, percent / 100);
  }
  return percent / 100;
}

/** How far the letters have to shrink until the text fits its lines; never makes them larger. */
function shareOf(box: HTMLElement, text: HTMLElement, lines: number): number {
  setShare(text, 1);
  if (box.clientWidth === 0) return 1;
  return lines === 1 ? shareForWidth(box, text) : shareForLines(box, text, lines);
}

interface Fitted {
  /** What has to fit into the box. */
  readonly text: RefObject<HTMLElement | null>;
  readonly lines?: number;
  /** Changes with all that makes the text wider or narrower, besides its words. */
  readonly look?: string;
}

/** Scales a text down as far as its box needs it, together with the others in its frame. */
export function useFitted(box: RefObject<HTMLElement | null>, fitted: Fitted): void {
  const { text, lines = 1, look = '' } = fitted;
  const [alone] = useState(() => new FittedTexts());
  const frame = useContext(FittedFrameContext) ?? alone;
  const measured = useRef('');
  useLayoutEffect(() => {
    // To ask for a size costs a layout of the whole page.
    const now = [lines, look, text.current!.textContent].join('|');
    if (now === measured.current) return;
    measured.current = now;
    frame.settle(text.current!, shareOf(box.current!, text.current!, lines));
  });
  useLayoutEffect(() => {
    const [place, words] = [box.current!, text.current!];
    const measure = () => frame.settle(words, shareOf(place, words, lines));
    const observer = new ResizeObserver(measure);
    observer.observe(place);
    const stopListening = ownLettersArrived(words, measure);
    return () => {
      observer.disconnect();
      stopListening();
      frame.leave(words);
    };
  }, [box, text, lines, frame]);
}
