import { type CSSProperties, useLayoutEffect, useState } from 'react';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import type { TabName } from '#services/tabs.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import { isGlassSmooth } from '#ui/texture/frosted-glass.ts';
import { useValue } from '#ui/use-value.ts';
import { type Tab, tabs } from '../tabs/tabs.ts';
import { TabBadge } from './tab-badge.tsx';
import styles from './tab-bar.module.css';
import { TabGlyphPainter } from './tab-glyph.tsx';

interface ShellTabBarProps {
  readonly axis: 'horizontal' | 'vertical';
  readonly railSide: 'left' | 'right';
  readonly selected: TabName;
  readonly onSelect: (tab: TabName) => void;
  readonly badges: ReadonlySet<TabName>;
  /** Drawn together into a small pill. */
  readonly collapsed?: boolean;
  /** The page goes on under the bar. */
  readonly raised?: boolean;
}

/** An icon, with the air before its own label and before the next icon. */
const iconWidth = 27 + 6;
/** Below it words go under their icons, where there is more room. */
const leastScale = 0.9;

/** The way between the main pages: a dock along the lower edge, or a rail at a side. */
export function ShellTabBar(props: ShellTabBarProps) {
  const { axis, railSide, selected, onSelect, badges, collapsed, raised } = props;
  const [ref, size] = useSize<HTMLElement>();
  const { language } = useType();
  const hasGlass = useValue(isGlassSmooth);
  const isDock = axis === 'horizontal';
  // The rail's labels keep a little air before the page.
  const itemWidth = isDock ? ((size?.width ?? 0) - 52) / tabs.length : (size?.width ?? 0) - 16;
  const widths = useLabelWidths(ref);
  const widest = Math.max(1, ...widths);
  const hasRoomBeside = leastScale * widest <= itemWidth - iconWidth;
  const isStacked = !isDock || language === 'de' || !hasRoomBeside;
  const labelRoom = isStacked ? itemWidth : itemWidth - iconWidth;
  const scale = Math.min(1, Math.max(0, labelRoom) / widest);
  const em = !isDock || language === 'de' ? 0 : isCjkLanguage(language) ? 0.12 : 0.02;
  return (
    <nav
      ref={ref}
      className={styles.bar}
      style={{ '--tabs': tabs.length } as CSSProperties}
      data-axis={axis}
      data-side={railSide}
      data-home={selected === 'home' || undefined}
      data-collapsed={collapsed || undefined}
      data-raised={raised || undefined}
      data-stacked={isStacked || undefined}
    >
      {isDock && (
        <div
          className={styles.plate}
          data-plain={!hasGlass || undefined}
          data-testid="tab-dock-plate"
        />
      )}
      {tabs.map((tab, place) => (
        <TabItem
          key={tab.name}
          tab={tab}
          place={place}
          label={{ width: widths[place] ?? 0, scale, em }}
          isSelected={tab.name === selected}
          hasBadge={badges.has(tab.name)}
          onSelect={() => onSelect(tab.name)}
        />
      ))}
    </nav>
  );
}

interface LabelLook {
  readonly width: number;
  /** The same for all four, where one of them has too little room. */
  readonly scale: number;
  /** Letter spacing as a share of the size. */
  readonly em: number;
}

interface TabItemProps {
  readonly tab: Tab;
  readonly place: number;
  readonly label: LabelLook;
  readonly isSelected: boolean;
  readonly hasBadge: boolean;
  readonly onSelect: () => void;
}

function TabItem({ tab, place, label, isSelected, hasBadge, onSelect }: TabItemProps) {
  const text = useText();
  const title = text(tab.title);
  return (
    <Pressable
      className={styles.item}
      style={{ '--place': place } as CSSProperties}
      radius={12}
      press={{ scale: 0.92, opacity: 0.9 }}
      aria-label={joinTexts(text, [title, hasBadge && text('newBadgeLabel')])}
      aria-current={isSelected ? 'page' : undefined}
      testId={`tab-item-${place}`}
      onTap={onSelect}
    >
      <span className={styles.icon} data-testid={`tab-icon-${place}`}>
        <TabGlyphPainter glyph={tab.glyph} />
        <TabBadge shown={hasBadge} testId={`tab-badge-${place}`} />
      </span>
      <TabLabel {...label}>{title}</TabLabel>
    </Pressable>
  );
}

/** The bar doesn't grow with the user's text size, so that its labels stay alike. */
const labelSize = 'min(0.8125rem, 15px)';

/** As wide as the words are, for the dock to fold them away. */
function TabLabel({ width, scale, em, children }: LabelLook & { readonly children: string }) {
  const type = useType();
  return (
    <span
      className={styles.label}
      style={{ '--width': `${width * scale}px`, '--scale': scale } as CSSProperties}
    >
      <span style={{ ...type.plain(13, { height: 1, em }), fontSize: labelSize }}>{children}</span>
    </span>
  );
}

/** The widths of all labels as they are set now. */
function useLabelWidths(bar: { readonly current: HTMLElement | null }): readonly number[] {
  const [widths, setWidths] = useState<readonly number[]>([]);
  // Not after each drawing: it would lay out the whole page before its time.
  useLayoutEffect(() => {
    const labels = [...bar.current!.querySelectorAll<HTMLElement>(`.${styles.label} > span`)];
    const measure = () => {
      const now = labels.map((label) => label.offsetWidth);
      setWidths((before) => (now.every((width, place) => width === before[place]) ? before : now));
    };
    measure();
    const observer = new ResizeObserver(measure);
    for (const label of labels) observer.observe(label);
    return () => observer.disconnect();
  }, [bar]);
  return widths;
}
