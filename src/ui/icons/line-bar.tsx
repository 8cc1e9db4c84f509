import { inTextUnits } from '../text/text-style.ts';

type Bar = readonly [start: number, length: number];

/** One whole bar, or two with a gap between them. */
export const lineBars = (isYang: boolean, width: number): readonly Bar[] =>
  isYang
    ? [[0, width]]
    : [
        [0, 0.4 * width],
        [0.6 * width, 0.4 * width],
      ];

interface LineBarProps {
  readonly isYang: boolean;
  readonly width: number;
  readonly thickness: number;
}

/** One line of a hexagram, in the colour of the text around it, with which it grows. */
export function LineBar({ isYang, width, thickness }: LineBarProps) {
  return (
    <svg
      style={{ inlineSize: inTextUnits(width), blockSize: inTextUnits(thickness), flex: 'none' }}
      viewBox={`0 0 ${width} ${thickness}`}
      fill="currentColor"
      aria-hidden="true"
    >
      {lineBars(isYang, width).map(([x, length]) => (
        <rect key={x} x={x} width={length} height={thickness} rx={Math.min(1, thickness / 2)} />
      ))}
    </svg>
  );
}
