import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { clamp } from '#base/numbers.ts';
import { useText } from '#l10n/use-text.tsx';
import type { CastMethod } from '#signs/engine/casting-request.ts';
import { castMethodLabel } from '#signs/words/cast-method-label.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import type { AnimatedValue } from '#ui/motion/animated-value.ts';
import { easeOut } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { fontsArrived } from '#ui/text/app-fonts.ts';
import { castModes } from '../state/cast-modes.ts';
import { CastMethodGlyph } from './method-glyph.tsx';
import styles from './method-strip.module.css';

interface CastMethodStripProps {
  readonly current: CastMethod;
  /** No tile shows as chosen. */
  readonly dimmed?: boolean;
  readonly onSelect: (method: CastMethod) => void;
  /** Brings the tiles in one after another. */
  readonly entrance?: AnimatedValue;
}

const entranceMs = 616;

/** The ways to cast, side by side. */
export function CastMethodStrip({ current, dimmed, onSelect, entrance }: CastMethodStripProps) {
  const tiles = useRef<HTMLDivElement>(null);
  useEvenLabels(tiles);
  useLayoutEffect(() => {
    if (!entrance) return;
    const paint = () => {
      const passedMs = entrance.value * entranceMs;
      [...tiles.current!.children].forEach((tile, index) => {
        const own = clamp((passedMs - 160 - 36 * index) / 240, 0, 1);
        const shown = prefersReducedMotion() ? entrance.value : easeOut(own);
        const { style } = tile as HTMLElement;
        style.opacity = shown < 1 ? `${shown}` : '';
        style.translate = shown < 1 && !prefersReducedMotion() ? `0 ${(1 - shown) * 8}px` : '';
      });
    };
    paint();
    return entrance.listen(paint);
  }, [entrance]);

  return (
    <div className={styles.strip} data-dimmed={dimmed || undefined} data-testid="home-method-row">
      <div ref={tiles} className={styles.tiles}>
        {castModes.map(({ key }) => (
          <CastMethodTile
            key={key}
            method={key}
            selected={!dimmed && key === current}
            onTap={() => onSelect(key)}
          />
        ))}
      </div>
    </div>
  );
}

/** Of the size that they have where the user's own text size is the usual one. */
const leastEvenSize = 0.82;

/** Gives all names the size that the longest needs; beyond a limit it shrinks alone. */
function useEvenLabels(tiles: RefObject<HTMLElement | null>): void {
  const text = useText();
  const { textScale } = useWindowData();
  // biome-ignore lint/correctness/useExhaustiveDependencies: other words have another length
  useLayoutEffect(() => {
    const row = tiles.current!;
    const names = [...row.querySelectorAll<HTMLElement>(`.${styles.name}`)];
    const measure = () => {
      for (const { style } of names) style.fontSize = '';
      const fits = names.map((name) => name.parentElement!.clientWidth / name.offsetWidth);
      const even = clamp(Math.min(...fits), Math.min(leastEvenSize / textScale, 1), 1);
      names.forEach(({ style }, place) => {
        style.fontSize = `${Math.min(even, fits[place]!)}em`;
      });
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(row);
    const stopListening = fontsArrived.listen(measure);
    return () => {
      observer.disconnect();
      stopListening();
    };
  }, [tiles, text, textScale]);
}

interface CastMethodTileProps {
  readonly method: CastMethod;
  readonly selected: boolean;
  readonly onTap: () => void;
}

function CastMethodTile({ method, selected, onTap }: CastMethodTileProps) {
  const text = useText();
  const type = useType();
  const glyph = useRef<HTMLSpanElement>(null);
  const wasSelected = useRef(selected);
  useEffect(() => {
    const isNew = selected && !wasSelected.current;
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
