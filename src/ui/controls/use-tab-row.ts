import { type KeyboardEvent, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { floorMod } from '#base/numbers.ts';
import { useIsRightToLeft } from '../layout/use-direction.ts';
import { ownLettersArrived } from '../text/app-fonts.ts';
import { ownKey } from './own-key.ts';

interface Anchor {
  readonly left: number;
  readonly width: number;
}

interface TabRow {
  readonly row: RefObject<HTMLDivElement | null>;
  /** Where in the row the chosen tab lies, for a mark that follows it. */
  readonly anchor: Anchor | undefined;
  readonly onKeyDown: (event: KeyboardEvent) => void;
}

const tabsIn = (row: HTMLElement): readonly HTMLElement[] => [
  ...row.querySelectorAll<HTMLElement>('[role="tab"]'),
];

const differs = (before: readonly Anchor[], now: readonly Anchor[]): boolean =>
  before.length !== now.length ||
  now.some(
    ({ left, width }, place) =>
      Math.abs(left - before[place]!.left) >= 0.5 || Math.abs(width - before[place]!.width) >= 0.5,
  );

/** What all rows of tabs have in common: they know where their tabs lie, and take arrow keys. */
export function useTabRow(selected: number, count: number): TabRow {
  const row = useRef<HTMLDivElement>(null);
  const [anchors, setAnchors] = useState<readonly Anchor[]>([]);

  // Not after each drawing: it would lay out the whole page before its time.
  // biome-ignore lint/correctness/useExhaustiveDependencies: other tabs have other places
  useLayoutEffect(() => {
    const measure = () => {
      const now = tabsIn(row.current!).map((tab) => ({
        left: tab.offsetLeft,
        width: tab.offsetWidth,
      }));
      setAnchors((before) => (differs(before, now) ? now : before));
    };
    measure();
    const observer = new ResizeObserver(measure);
    for (const element of [row.current!, ...tabsIn(row.current!)]) observer.observe(element);
    const stopListening = ownLettersArrived(row.current!, measure);
    return () => {
      observer.disconnect();
      stopListening();
    };
  }, [count]);

  const toRight = useIsRightToLeft() ? -1 : 1;
  // The arrows only go there: what a tab does may be more than to show something.
  const onKeyDown = (event: KeyboardEvent) => {
    const tabs = tabsIn(row.current!);
    const from = tabs.indexOf(event.target as HTMLElement);
    const places: Readonly<Record<string, number>> = {
      ArrowRight: from + toRight,
      ArrowLeft: from - toRight,
      Home: 0,
      End: tabs.length - 1,
    };
    const place = places[ownKey(event)];
    if (place === undefined) return;
    event.preventDefault();
    tabs[floorMod(place, tabs.length)]!.focus();
  };
  return { row, anchor: anchors[selected], onKeyDown };
}
