import { type CSSProperties, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { floorMod } from '#base/numbers.ts';
import { type Color, cssColor } from '../color/color.ts';
import { useIsRightToLeft } from '../layout/use-direction.ts';
import { prefersReducedMotion } from '../motion/reduced-motion.ts';
import { fontsArrived } from '../text/app-fonts.ts';
import { Pressable } from './pressable.tsx';
import styles from './underline-tabs.module.css';
import { useType } from './use-type.ts';

export interface UnderlineTabColors {
  readonly selectedText: Color;
  readonly otherText: Color;
  readonly underline: Color;
}

interface UnderlineTabsProps {
  readonly labels: readonly string[];
  readonly selected: number;
  readonly onSelect: (place: number) => void;
  /** The skin's own unless told otherwise. */
  readonly colors?: UnderlineTabColors;
}

interface Anchor {
  readonly left: number;
  readonly width: number;
}

const differs = (before: readonly Anchor[], now: readonly Anchor[]): boolean =>
  before.length !== now.length ||
  now.some(
    ({ left, width }, place) =>
      Math.abs(left - before[place]!.left) >= 0.5 || Math.abs(width - before[place]!.width) >= 0.5,
  );

/** Words in a row, a line gliding to the chosen one. */
export function UnderlineTabs({ labels, selected, onSelect, colors }: UnderlineTabsProps) {
  const type = useType();
  const row = useRef<HTMLDivElement>(null);
  const [anchors, setAnchors] = useState<readonly Anchor[]>([]);

  useLayoutEffect(() => {
    const measure = () => {
      const cells = [...row.current!.querySelectorAll<HTMLElement>('[role="tab"]')];
      const now = cells.map((cell) => ({ left: cell.offsetLeft, width: cell.offsetWidth }));
      setAnchors((before) => (differs(before, now) ? now : before));
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(row.current!);
    const stopListening = fontsArrived.listen(measure);
    return () => {
      observer.disconnect();
      stopListening();
    };
  });

  // The page may choose a tab that is out of view.
  useLayoutEffect(() => {
    const scroller = row.current!;
    const tab = scroller.querySelectorAll('[role="tab"]')[selected]?.getBoundingClientRect();
    const { left, right } = scroller.getBoundingClientRect();
    if (!tab || (tab.left >= left && tab.right <= right)) return;
    const behavior = prefersReducedMotion() ? 'instant' : 'smooth';
    scroller.scrollBy({ left: (tab.left + tab.right - left - right) / 2, behavior });
  }, [selected]);

  const toRight = useIsRightToLeft() ? -1 : 1;
  // The arrows only go there: what a tab does may be more than to show something.
  const goTo = (event: KeyboardEvent) => {
    const tabs = [...row.current!.querySelectorAll<HTMLElement>('[role="tab"]')];
    const from = tabs.indexOf(event.target as HTMLElement);
    const places: Readonly<Record<string, number>> = {
      ArrowRight: from + toRight,
      ArrowLeft: from - toRight,
      Home: 0,
      End: labels.length - 1,
    };
    const place = places[event.key];
    if (place === undefined) return;
    event.preventDefault();
    tabs[floorMod(place, tabs.length)]!.focus();
  };

  const anchor = anchors[selected];
  const style = colors && {
    '--tab-text': cssColor(colors.selectedText),
    '--tab-other': cssColor(colors.otherText),
    '--tab-line': cssColor(colors.underline),
  };
  return (
    <div
      ref={row}
      className={styles.tabs}
      role="tablist"
      data-measured={anchor !== undefined || undefined}
      style={style as CSSProperties}
      onKeyDown={goTo}
    >
      {labels.map((label, place) => (
        <Pressable
          key={place}
          className={styles.tab}
          press={false}
          role="tab"
          aria-selected={place === selected}
          tabIndex={place === selected ? 0 : -1}
          style={type.plain(12.5, { height: 1.2, em: 0.14 })}
          onTap={() => onSelect(place)}
        >
          {label}
        </Pressable>
      ))}
      {anchor && (
        <span
          className={styles.line}
          style={{ transform: `translateX(${anchor.left}px) scaleX(${anchor.width})` }}
          data-testid="segmented-underline"
        />
      )}
    </div>
  );
}
