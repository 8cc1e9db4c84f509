import { clamp } from '#base/numbers.ts';
import { inTextUnits } from '../text/text-style.ts';
import { lineBars } from './line-bar.tsx';

interface HexagramLinesGlyphProps {
  /** The bottom line first; what is missing is drawn broken. */
  readonly lines: readonly boolean[];
  readonly width: number;
  readonly height: number;
  readonly thickness: number;
  /** Lines in another colour, by their numbers. */
  readonly marked?: readonly number[];
  readonly markedColor?: string;
  /** How much of each line is there, from 0 to 1; without it, all of all. */
  readonly grown?: readonly number[];
  /** For a glyph beside text: it follows the size that the user has set. */
  readonly growsWithText?: boolean;
}

const fromBottom = [1, 2, 3, 4, 5, 6];

/** All bars in one path: pages with a hundred hexagrams open faster. */
function strokes(
  lines: readonly boolean[],
  width: number,
  thickness: number,
  pitch: number,
): string {
  const end = thickness / 2;
  const bars = fromBottom.flatMap((line) =>
    lineBars(lines[line - 1] ?? false, width).map(
      ([x, length]) => `M${x + end} ${(6 - line) * pitch + end}H${x + length - end}`,
    ),
  );
  return bars.join('');
}

/** A hexagram in six bars, in the colour of the text around it. A line grows from its left end. */
export function HexagramLinesGlyph(props: HexagramLinesGlyphProps) {
  const { lines, width, height, marked = [], markedColor = 'var(--accent)', grown } = props;
  const thickness = clamp(props.thickness, 0, height / 6);
  const pitch = (height - thickness) / 5;
  const isPlain = !grown && marked.length === 0;
  const unit = props.growsWithText ? inTextUnits : (pixels: number) => `${pixels}px`;
  return (
    <svg
      style={{
        inlineSize: unit(width),
        blockSize: unit(height),
        flex: 'none',
        // The pixel grid would cut the ends of lines.
        overflow: 'visible',
      }}
      viewBox={`0 0 ${width} ${height}`}
      aria-hidden="true"
    >
      {isPlain && (
        <path
          d={strokes(lines, width, thickness, pitch)}
          stroke="currentColor"
          strokeWidth={thickness}
          strokeLinecap="round"
        />
      )}
      {(isPlain ? [] : fromBottom).map((line) => {
        const share = grown?.[line - 1] ?? 1;
        if (share <= 0) return null;
        return (
          <g
            key={line}
            transform={`translate(0 ${(6 - line) * pitch}) scale(${0.2 + 0.8 * share} 1)`}
            fill={marked.includes(line) ? markedColor : 'currentColor'}
            opacity={share}
          >
            {lineBars(lines[line - 1] ?? false, width).map(([x, length]) => (
              <rect key={x} x={x} width={length} height={thickness} rx={thickness / 2} />
            ))}
          </g>
        );
      })}
    </svg>
  );
}
