/** Sizes that grow with the user's text size, in steps. */
export interface TextScaleMetrics {
  readonly scale: number;
  readonly sideInset: number;
  readonly bodyLineHeight: number;
  readonly titleLineHeight: number;
  readonly badgeDiameter: number;
  readonly badgeGlyphSize: number;
  readonly chipHeight: number;
  readonly barHeight: number;
  readonly rowGap: number;
  readonly headerInset: number;
  readonly thumbnailHeight: number;
}

const names = [
  'scale',
  'sideInset',
  'bodyLineHeight',
  'titleLineHeight',
  'badgeDiameter',
  'badgeGlyphSize',
  'chipHeight',
  'barHeight',
  'rowGap',
  'headerInset',
  'thumbnailHeight',
] as const satisfies readonly (keyof TextScaleMetrics)[];

// biome-ignore format: a table reads by its columns
const steps = [
  [0.85, 28, 1.9,  1.7,  22, 11, 28, 52, 14, 28, 72],
  [1,    28, 1.9,  1.7,  22, 11, 28, 52, 14, 28, 72],
  [1.15, 28, 1.85, 1.7,  24, 12, 28, 52, 16, 30, 72],
  [1.3,  24, 1.8,  1.65, 26, 13, 30, 56, 18, 34, 80],
  [1.5,  20, 1.7,  1.6,  28, 14, 32, 60, 20, 38, 80],
].map(
  (row) => Object.fromEntries(names.map((name, place) => [name, row[place]])),
) as unknown as readonly TextScaleMetrics[];

/** The nearest step; half way between two it is the larger one. */
export function metricsForTextScale(textScale: number): TextScaleMetrics {
  const distance = ({ scale }: TextScaleMetrics) => Math.abs(scale - textScale);
  // A sum such as 1.075 misses the middle by a rounding error.
  return steps.reduce((nearest, step) =>
    distance(step) <= distance(nearest) + 1e-9 ? step : nearest,
  );
}
