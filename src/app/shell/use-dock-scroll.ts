/*
 * Tells the dock whether to collapse and whether there is more to scroll to on the chosen page.
 * useScrollersOf picks that page's scrollers, and followScroller listens to each and writes into
 * one shared state. A change of page or of its scrollers removes the old listeners and begins at
 * rest again.
 */
import { useEffect, useRef, useState } from 'react';
import type { AppShell } from '#services/app-shell.ts';
import type { TabName } from '#services/tabs.ts';
import { watchGlass } from '#ui/texture/frosted-glass.ts';
import { useValue } from '#ui/use-value.ts';
import { dockScrollAfter, isAtTop, isMoreBelow, type ScrollPosition } from './dock-scroll.ts';

/**
 * The end is the largest scrollTop: content of 2000 in a view of 800 ends at 1200.
 */
const positionOf = ({ scrollTop, scrollHeight, clientHeight }: HTMLElement): ScrollPosition => ({
  top: scrollTop,
  end: scrollHeight - clientHeight,
});

export interface DockState {
  readonly collapsed: boolean;
  readonly moreBelow: boolean;
}

const atRest: DockState = { collapsed: false, moreBelow: false };

/** Follows the scrolling of the chosen page. The home page leaves the dock alone. */
export function useDockScroll(shell: AppShell, current: TabName): DockState {
  const scrollers = useScrollersOf(shell, current);
  const [state, setState] = useState(atRest);

  useEffect(() => {
    setState(atRest);
    if (current === 'home') return;
    const stops = scrollers.map((scroller) => followScroller(scroller, setState));
    return () => {
      for (const stop of stops) stop();
    };
  }, [scrollers, current]);
  return state;
}

/** The same list until the page has others: pages that are built meanwhile don't matter. */
function useScrollersOf(shell: AppShell, page: TabName): readonly HTMLElement[] {
  const latest = useRef<readonly HTMLElement[]>([]);
  const all = useValue(shell.scrollers);
  const own = [...all].filter(([, tab]) => tab === page).map(([scroller]) => scroller);
  const before = latest.current;
  // Compares by identity and order. A new array with the same elements would run the effect again
  // and open a collapsed dock.
  const isSame = own.length === before.length && own.every((one, place) => one === before[place]);
  if (!isSame) latest.current = own;
  return latest.current;
}

type Change = (change: (before: DockState) => DockState) => void;

function followScroller(scroller: HTMLElement, setState: Change): () => void {
  let distance = 0;
  /** Unknown until the page has been laid out: to ask before would hold up the tap that shows it. */
  let position: ScrollPosition | undefined;

  // Giving back the same object lets React skip the render, which matters as scroll events come in
  // quick succession.
  const change = (next: Partial<DockState>) =>
    setState((before) => {
      const { collapsed, moreBelow } = { ...before, ...next };
      const isSame = collapsed === before.collapsed && moreBelow === before.moreBelow;
      return isSame ? before : { collapsed, moreBelow };
    });

  const onScroll = () => {
    watchGlass();
    const now = positionOf(scroller);
    // The first scroll may come before a position is known, and is then compared with itself, as
    // no movement.
    const after = dockScrollAfter(distance, position ?? now, now);
    distance = after.distance;
    position = now;
    // Without an intent nothing is spread in, and the dock stays as it was.
    change({
      moreBelow: isMoreBelow(now),
      ...(after.intent && { collapsed: after.intent === 'shrink' }),
    });
  };

  const onResize = () => {
    const now = positionOf(scroller);
    position = now;
    // Content that shrinks can put the page at its top without a scroll by hand, so the gathered
    // distance is dropped and the dock opens.
    if (isAtTop(now)) distance = 0;
    change({ moreBelow: isMoreBelow(now), ...(isAtTop(now) && { collapsed: false }) });
  };

  scroller.addEventListener('scroll', onScroll, { passive: true });
  const observer = new ResizeObserver(onResize);
  // A scroller keeps its own size when its content grows, so its children are watched too.
  // Observing also reports once at the start, after layout, which gives the first position.
  for (const element of [scroller, ...scroller.children]) observer.observe(element);
  return () => {
    scroller.removeEventListener('scroll', onScroll);
    observer.disconnect();
  };
}
