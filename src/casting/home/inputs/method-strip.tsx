/*
 * Shows the casting methods as a row of tiles, which scrolls sideways when the names would
 * otherwise get too small. The parent owns the selection; the strip reports taps and marks the
 * current tile. Three things bypass rendering and are written to the elements directly: the
 * entrance, the common size of the names, and the scroll position. Tiles are found by their index
 * among the children, so the container may hold nothing but tiles, in the order of castModes.
 */
import { memo, type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { clamp } from '#base/numbers.ts';
import { useText } from '#l10n/use-text.tsx';
import type { CastMethod } from '#signs/engine/casting-request.ts';
import { castMethodLabel } from '#signs/words/cast-method-label.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import edgeStyles from '#ui/layout/fading-edges.module.css';
import { markEdges } from '#ui/layout/fading-edges.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import type { AnimatedValue } from '#ui/motion/animated-value.ts';
import { easeOut } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { ownLettersArrived } from '#ui/text/app-fonts.ts';
import { castModes } from '../state/cast-modes.ts';
import { CastMethodGlyph } from './method-glyph.tsx';
import styles from './method-strip.module.css';

interface CastMethodStripProps {
  readonly current: CastMethod;
  /** The one that the day's hint has chosen; it has a dot while it is the current one. */
  readonly suggested?: string | undefined;
  /** No tile shows as chosen. */
  readonly dimmed?: boolean;
  /** That of the current method. */
  readonly isPageOpen: boolean;
  /**
   * The strip is memoized, so a parent that passes a new function with each render makes it render
   * each time as well.
   */
  readonly onSelect: (method: CastMethod) => void;
  /** Brings the tiles in one after another. */
  readonly entrance?: AnimatedValue;
}

/**
 * Long enough for seven tiles: the last, at index 6, starts at 160 + 36 * 6 = 376 ms and takes 240
 * ms, which ends at 616. An eighth tile would need 652 and would be cut off before its end.
 */
const entranceMs = 616;

/** The ways to cast, side by side. */
export const CastMethodStrip = memo(function CastMethodStrip(props: CastMethodStripProps) {
  const { current, suggested, dimmed, isPageOpen, onSelect, entrance } = props;
  const tiles = useRef<HTMLDivElement>(null);
  useEvenNames(tiles);
  useChosenInSight(tiles, current);
  // A layout effect, so the tiles get their starting opacity before the browser first paints them;
  // a plain effect could let them flash up in full.
  useLayoutEffect(() => {
    if (!entrance) return;
    const paint = () => {
      const passedMs = entrance.value * entranceMs;
      [...tiles.current!.children].forEach((tile, index) => {
        // Each tile has its own share of the time. At 300 ms the first has come (300 - 160) / 240
        // = 0.58 of its way, the second (300 - 196) / 240 = 0.43.
        const own = clamp((passedMs - 160 - 36 * index) / 240, 0, 1);
        // With reduced motion the tiles fade in together and don't shift.
        const shown = prefersReducedMotion() ? entrance.value : easeOut(own);
        const { style } = tile as HTMLElement;
        // A tile that has arrived loses its inline values, so the stylesheet governs it again.
        style.opacity = shown < 1 ? `${shown}` : '';
        style.translate = shown < 1 && !prefersReducedMotion() ? `0 ${(1 - shown) * 8}px` : '';
      });
    };
    paint();
    return entrance.listen(paint);
  }, [entrance]);

  return (
    <div
      className={classNames(styles.strip, edgeStyles.fading)}
      data-dimmed={dimmed || undefined}
      data-testid="home-method-row"
      onScroll={({ currentTarget }) => markEdges(currentTarget)}
    >
      <div ref={tiles} className={styles.tiles}>
        {castModes.map(({ key }) => (
          <CastMethodTile
            key={key}
            method={key}
            selected={!dimmed && key === current}
            suggested={!dimmed && key === current && key === suggested}
            isOpen={isPageOpen && key === current}
            onTap={() => onSelect(key)}
          />
        ))}
      </div>
    </div>
  );
});

const leastRowWidth = 336;
/** Between two names. */
const nameGap = 5;
/** The share of their usual size below which the row gets wider and scrolls instead. */
const leastShare = 0.82;
/** How far the names follow larger text in a row of this height. */
const mostGrowth = 1.2;

/** Gives all names the size at which the longest fits its place. */
function useEvenNames(tiles: RefObject<HTMLElement | null>): void {
  const text = useText();
  const { textScale } = useWindowData();
  // biome-ignore lint/correctness/useExhaustiveDependencies: other words have another length
  useLayoutEffect(() => {
    // Runs again when the words or the text scale change, as both alter the widths of the names.
    const row = tiles.current!;
    const names = [...row.querySelectorAll<HTMLElement>(`.${styles.name}`)];
    const measure = () => {
      // The size in em limits what the text scale adds: at a scale of 1.5 it is 1.2 / 1.5 = 0.8,
      // which leaves a growth of 1.2 in all.
      const grown = Math.min(1, mostGrowth / textScale);
      // Puts the names back to their full size before measuring. Without this, the shrunken size
      // from the last run would be measured and the names could not grow again.
      for (const { style } of names) style.fontSize = `${grown}em`;
      const widest = Math.max(...names.map((name) => name.offsetWidth));
      // With seven names, the widest 60 pixels, the row wants 7 * (0.82 * 60 + 5) = 379.4. In a
      // strip of 360 it takes that width, scrolls, and the share is 54.2 - 5 over 60, or 0.82. In
      // a strip of 420 each place has 60, and the share is 55 / 60 = 0.92.
      const wanted = names.length * (leastShare * widest + nameGap);
      const width = Math.max(row.parentElement!.clientWidth, leastRowWidth, wanted);
      const share = Math.min(1, (width / names.length - nameGap) / widest);
      for (const { style } of names) style.fontSize = `${grown * share}em`;
      row.style.minInlineSize = `${width}px`;
      markEdges(row.parentElement!);
    };
    // It calls at once, when the page has been laid out anyway.
    const observer = new ResizeObserver(measure);
    // Watches the strip and not the row, because measure sets the width of the row itself and
    // would set itself off again.
    observer.observe(row.parentElement!);
    // Letters that arrive later change the width of the names but not that of the strip, so the
    // observer alone would miss them.
    const stopListening = ownLettersArrived(row, measure);
    return () => {
      observer.disconnect();
      stopListening();
    };
  }, [tiles, text, textScale]);
}

/** Where the row scrolls, the chosen method is in sight. */
function useChosenInSight(tiles: RefObject<HTMLElement | null>, current: CastMethod): void {
  useEffect(() => {
    // Every current method must be in castModes; for one that isn't, the place would be -1 and
    // there would be no tile to measure.
    const place = castModes.findIndex(({ key }) => key === current);
    const tile = tiles.current!.children[place] as HTMLElement;
    const strip = tiles.current!.parentElement!;
    // Puts the middle of the tile in the middle of the strip: a tile at 300, 60 wide, in a strip
    // of 320 gives 300 + 30 - 160 = 170. The browser limits values beyond either end, so the outer
    // tiles need no special case.
    const middle = tile.offsetLeft + tile.offsetWidth / 2 - strip.clientWidth / 2;
    const behavior = prefersReducedMotion() ? 'instant' : 'smooth';
    if (strip.scrollWidth > strip.clientWidth) strip.scrollTo({ left: middle, behavior });
  }, [tiles, current]);
}

interface CastMethodTileProps {
  readonly method: CastMethod;
  readonly selected: boolean;
  readonly suggested: boolean;
  readonly isOpen: boolean;
  readonly onTap: () => void;
}

function CastMethodTile(props: CastMethodTileProps) {
  const { method, selected, suggested, isOpen, onTap } = props;
  const text = useText();
  const type = useType();
  const glyph = useRef<HTMLSpanElement>(null);
  // Starts from the first selection, so the tile that is chosen when the strip appears doesn't
  // pulse; only a later change from unselected to selected does.
  const wasSelected = useRef(selected);
  useEffect(() => {
    const isNew = selected && !wasSelected.current;
    // Noted before the early return, so the record stays right when the animation is skipped.
    wasSelected.current = selected;
    if (!isNew || prefersReducedMotion()) return;
    glyph.current!.animate(
      [
        { scale: 1, easing: easeOut.css },
        { scale: 1.08, offset: 0.4, easing: 'cubic-bezier(0.3, 1.25, 0.55, 1)' },
        { scale: 1 },
      ],
      200,
    );
  }, [selected]);
  return (
    <Pressable
      className={styles.tile}
      aria-pressed={selected}
      aria-expanded={isOpen}
      data-method={method}
      data-suggested={suggested || undefined}
      testId={`method-glyph-${method}`}
      onTap={onTap}
    >
      <span ref={glyph} className={styles.glyph}>
        <CastMethodGlyph method={method} />
      </span>
      <span className={styles.label} style={type.plain(11.5, { height: 16 / 11.5, em: 0.1 })}>
        <span className={styles.name}>{castMethodLabel(text, method)}</span>
      </span>
    </Pressable>
  );
}
