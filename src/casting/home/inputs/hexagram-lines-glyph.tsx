import type { Lines } from '#signs/tables/hexagram-lines.ts';

interface HexagramLinesGlyphProps {
  /** The bottom line first; what is missing is drawn broken. */
  readonly lines: Lines;
  /** Lines in another colour, by their numbers. */
  readonly moving?: readonly number[];
  readonly movingColor?: string;
  readonly width: number;
  readonly gap: number;
  readonly thickness: number;
}

/** A hexagram in six bars, in the colour of the text around it. */
export function HexagramLinesGlyph(props: HexagramLinesGlyphProps) {
  const { lines, moving = [], movingColor = 'var(--accent)', width, gap, thickness } = props;
  const height = 6 * thickness + 5 * gap;
  return (
    <svg width={width} height={height} viewBox={`0 0 ${width} ${height}`} aria-hidden="true">
      {[1, 2, 3, 4, 5, 6].map((line) => {
        const y = (6 - line) * (thickness + gap);
        const fill = moving.includes(line) ? movingColor : 'currentColor';
        const bars = lines[line - 1]
          ? [[0, width]]
          : [
              [0, 0.4 * width],
              [0.6 * width, 0.4 * width],
            ];
        return bars.map(([x, length]) => (
          <rect
            key={`${line} ${x}`}
            x={x}
            y={y}
            width={length}
            height={thickness}
            rx={1}
            fill={fill}
          />
        ));
      })}
    </svg>
  );
}
