/*
 * Draws a tab's icon as two layers in one SVG, the outline below and the filled shape above. Each
 * glyph has both drawings in the same table and on the same field, so they lie exactly over each
 * other. Which one is seen is left to the styles, and the markup stays the same when the tab is
 * chosen.
 */
import type { ReactNode } from 'react';
import type { TabGlyph } from '../tabs/tabs.ts';
import styles from './tab-bar.module.css';

/**
 * Both are needed for each glyph, since the painter always puts the two into the SVG.
 */
interface Drawing {
  readonly outline: ReactNode;
  readonly filled: ReactNode;
}

/**
 * The walls and roof as one closed path. The outline adds the door to the same string, while the
 * filled drawing needs it as a path of its own, in another colour.
 */
const hall =
  'M.75 7.6C4.15 6.9 7.35 4.7 10 1.75C12.65 4.7 15.85 6.9 19.25 7.6L16.6 7.6V18.25H3.4V7.6Z';
/**
 * A stroke lies half on either side of its path: the dial's ring of radius 9.25 reaches 9.25 +
 * 0.75 = 10, just the radius of the filled disc. Without fill 'none' the shapes would take the
 * SVG's currentColor.
 */
const line = { fill: 'none', stroke: 'currentColor', strokeWidth: 1.5 };
/**
 * Gaps in a filled drawing are painted in this colour, not left open: through a real hole in the
 * dial, the dot of the outline beneath would show.
 */
const ground = 'var(--control-surface)';

/** On a field of 20 by 20. */
const drawings: Readonly<Record<TabGlyph, Drawing>> = {
  dial: {
    outline: (
      <>
        <circle cx={10} cy={10} r={9.25} {...line} />
        <circle cx={10} cy={10} r={3} />
      </>
    ),
    filled: (
      <>
        <circle cx={10} cy={10} r={10} />
        <circle cx={10} cy={10} r={2.6} fill={ground} />
      </>
    ),
  },
  slip: {
    outline: (
      <>
        <rect x={1.75} y={1.75} width={16.5} height={16.5} rx={2.5} {...line} />
        <rect x={9.25} y={5} width={1.5} height={10} />
      </>
    ),
    filled: (
      <>
        <rect x={0.25} y={0.25} width={19.5} height={19.5} rx={3.2} />
        <rect x={9.25} y={5} width={1.5} height={10} fill={ground} />
      </>
    ),
  },
  hall: {
    outline: <path d={`${hall}M10 18.25V14.05`} {...line} />,
    filled: (
      <>
        <path d={hall} stroke="currentColor" strokeWidth={1.5} />
        <path d="M10 18.25V14.05" stroke={ground} strokeWidth={1.5} />
      </>
    ),
  },
  diamond: {
    outline: (
      <rect
        x={3.75}
        y={3.75}
        width={12.5}
        height={12.5}
        rx={3}
        transform="rotate(45 10 10)"
        {...line}
      />
    ),
    filled: (
      <rect
        x={2.625}
        y={2.625}
        width={14.75}
        height={14.75}
        rx={3.4}
        transform="rotate(45 10 10)"
      />
    ),
  },
};

/** In outline, with the filled drawing coming in over it when the tab is chosen. */
export function TabGlyphPainter({ glyph }: { readonly glyph: TabGlyph }) {
  const { outline, filled } = drawings[glyph];
  return (
    <svg className={styles.glyph} viewBox="0 0 20 20" fill="currentColor" aria-hidden="true">
      {outline}
      <g className={styles.filled}>{filled}</g>
    </svg>
  );
}
