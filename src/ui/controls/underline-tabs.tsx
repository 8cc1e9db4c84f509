/*
 * Shows a tab list whose choice belongs to the parent: a tap reports its place through onSelect,
 * and nothing moves until selected changes. useTabRow measures the tabs and handles the keys,
 * which move focus without choosing. A layout effect then scrolls the row when the chosen tab is
 * not fully in view.
 */
import { type CSSProperties, useLayoutEffect } from 'react';
import { type Color, cssColor } from '../color/color.ts';
import { prefersReducedMotion } from '../motion/reduced-motion.ts';
import { Pressable } from './pressable.tsx';
import styles from './underline-tabs.module.css';
import { useTabRow } from './use-tab-row.ts';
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

/** Words in a row, a line gliding to the chosen one. */
export function UnderlineTabs({ labels, selected, onSelect, colors }: UnderlineTabsProps) {
  const type = useType();
  // The anchor is undefined until the tabs are measured, or when selected names no tab; the line
  // is then left out.
  const { row, anchor, onKeyDown } = useTabRow(selected, labels.length);

  // The page may choose a tab that is out of view.
  useLayoutEffect(() => {
    const scroller = row.current!;
    const tab = scroller.querySelectorAll('[role="tab"]')[selected]?.getBoundingClientRect();
    const { left, right } = scroller.getBoundingClientRect();
    if (!tab || (tab.left >= left && tab.right <= right)) return;
    const behavior = prefersReducedMotion() ? 'instant' : 'smooth';
    // Moves by the distance between the two centres. With a row from 0 to 300 and a tab from 320
    // to 400, that is (720 - 300) / 2 = 210, which brings the tab's centre from 360 to 150, unless
    // the row's end stops it sooner.
    scroller.scrollBy({ left: (tab.left + tab.right - left - right) / 2, behavior });
  }, [row, selected]);

  const style = colors && {
    '--tab-text': cssColor(colors.selectedText),
    '--tab-other': cssColor(colors.otherText),
    '--tab-line': cssColor(colors.underline),
  };
  // Only the chosen tab has tabIndex 0, so the Tab key enters the row there and the arrow keys
  // reach the others.
  return (
    <div
      ref={row}
      className={styles.tabs}
      role="tablist"
      data-measured={anchor !== undefined || undefined}
      style={style as CSSProperties}
      onKeyDown={onKeyDown}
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
