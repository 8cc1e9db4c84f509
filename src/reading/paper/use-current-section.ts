import { useEffect, useRef, useState } from 'react';
import { clamp } from '#base/numbers.ts';
import { logUsage } from '#base/usage-log.ts';
import type { SignPaperAnchor } from '#services/sign-paper-args.ts';
import type { SignSource } from '#services/sign-viewer-args.ts';
import { useAfterRouteSettled, useMotionSettings } from '#ui/motion/activity.tsx';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import { type PaperSection, paperSections } from '../deep/paper-section.tsx';

/** What the header covers, and a line of text below it. */
const readingTop = 68;

const sectionIn = (scroller: HTMLElement, name: PaperSection) =>
  scroller.querySelector(`[data-paper-section="${name}"]`)?.getBoundingClientRect();

/** What is seen of a paper: down to the upper edge of what floats over it. */
function viewOf(scroller: HTMLElement) {
  const { top, bottom } = scroller.getBoundingClientRect();
  const foot = scroller.parentElement?.querySelector('[data-paper-foot]');
  return { top, bottom: foot ? foot.getBoundingClientRect().top : bottom };
}

/** The last part that has passed the eyes, which sink to the lower edge as the paper ends. */
function sectionBeingRead(scroller: HTMLElement): PaperSection | undefined {
  const { scrollTop, scrollHeight, clientHeight } = scroller;
  if (scrollTop <= 0.5) return undefined;
  const { top, bottom } = viewOf(scroller);
  const left = clamp((scrollHeight - clientHeight - scrollTop) / (clientHeight / 2), 0, 1);
  const eyes = top + readingTop + (bottom - top - readingTop) * (1 - left);
  return paperSections.findLast((name) => {
    const box = sectionIn(scroller, name);
    return box && eyes >= (left === 0 ? box.bottom : box.top);
  });
}

const isSeen = (scroller: HTMLElement, name: PaperSection): boolean => {
  const view = viewOf(scroller);
  const box = sectionIn(scroller, name);
  return box !== undefined && box.bottom > view.top + 44 && box.top < view.bottom;
};

/** Follows where the reader is, and reports each part once, when it is first seen. */
export function useCurrentSection(
  scroller: HTMLElement | null,
  { source, anchor }: { readonly source: SignSource; readonly anchor: SignPaperAnchor },
): PaperSection | undefined {
  const { active, onTop } = useMotionSettings();
  const isShown = active && onTop;
  const [section, setSection] = useState<PaperSection>();
  const reached = useRef(new Set<PaperSection>());
  const report = useRef({ face: 'paper', anchor, source } as const);

  useAfterRouteSettled(() => logUsage('sign_view', report.current));

  useEffect(() => {
    if (!scroller) return;
    const look = () => {
      setSection(sectionBeingRead(scroller));
      if (!isShown) return;
      for (const name of paperSections) {
        if (reached.current.has(name) || !isSeen(scroller, name)) continue;
        reached.current.add(name);
        logUsage('sign_view', { ...report.current, reached: name });
      }
    };
    const lookSoon = () => drawThisFrame(look);
    const observer = new ResizeObserver(lookSoon);
    observer.observe(scroller.firstElementChild!);
    scroller.addEventListener('scroll', lookSoon, { passive: true });
    return () => {
      observer.disconnect();
      scroller.removeEventListener('scroll', lookSoon);
    };
  }, [scroller, isShown]);
  return section;
}
