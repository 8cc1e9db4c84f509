/*
 * Draws the marks in the ground in two parts, split by how often they change. paintEngraving lays
 * down the noon ruler, the fine ticks and the numerals, which hold for a whole day;
 * paintDoubleHours adds the longer ticks and the names, which depend on the double-hour on show.
 * Along the horizon an hour always lies at hour / 24 of the width, so both parts fit over each
 * other. The caller has to put the pen's origin at the horizon first.
 */
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { SkinScenePalette } from '#ui/skin/scene-palette.ts';
import { paintAnchoredText } from '#ui/sky/anchored-text.ts';
import { brushScriptFallback } from '#ui/text/font-fallback.ts';
import { kaitiTextStyle, serifNumeralStyle, type TextStyle } from '#ui/text/styles.ts';
import { layOutText, type Pen } from '#ui/text/text-layout.ts';
import { cachedLinearGradient } from '#ui/texture/shaders.ts';
import type { DayScale, ScaleMark } from './day-scale.ts';
import { groundHeight } from './sky-scene.ts';
import { noonShadow } from './sun-arc.ts';

// What is engraved in the ground: below the gnomon how far its shadow reaches at noon in each
// term, along the horizon the day with its double-hours. All heights are counted from the horizon.

const inkOf = ({ dark }: SkinScenePalette): Color => (dark ? 0xffe9e4d8 : 0xff2c2721);
const goldOf = ({ dark }: SkinScenePalette): string => (dark ? '#f0dfae' : '#6b4f28');
const glint = (palette: SkinScenePalette): string =>
  palette.dark ? 'rgb(0 0 0 / 0.35)' : 'rgb(255 255 255 / 0.6)';

/**
 * The gnomon is set down at this depth too. Moving one without the other would part the shadow
 * from its ruler.
 */
export const gnomonFoot = 20;
/** Of a shadow as long as what throws it. */
export const shadowUnit = 19;
/**
 * Steps of the ruler, from the longest noon shadow to the shortest. Spring and autumn meet at the
 * same step 6, so one line serves both equinoxes.
 */
const solstices = { winter: 0, summer: 12 } as const;
const equinox = 6;

const rulerHeight = (step: number): number => gnomonFoot + shadowUnit * noonShadow(step);

const termLabels = [
  ['冬至', solstices.winter, 1],
  ['夏至', solstices.summer, -1],
  ['春分', equinox, -1],
  ['秋分', equinox, 1],
] as const;

interface Engraving {
  readonly width: number;
  readonly palette: SkinScenePalette;
  readonly seasonalStep: number;
  readonly scale: DayScale;
}

/** What stays the same through a day. */
export function paintEngraving(pen: Pen, engraving: Engraving): void {
  paintRuler(pen, engraving);
  const { width, palette, scale } = engraving;
  pen.fillStyle = cssColor(atOpacity(inkOf(palette), palette.dark ? 0.08 : 0.1));
  // One tick for each quarter of an hour, rounded to whole units to stay sharp: at a width of 390,
  // tick 1 falls at 4.06 and is drawn at 4.
  for (let tick = 0; tick < 96; tick++) pen.fillRect(Math.round((tick / 96) * width), 1, 1, 3);
  for (const mark of scale.marks) paintNumeral(pen, mark, engraving);
}

function paintRuler(pen: Pen, { width, palette, seasonalStep }: Engraving): void {
  const middle = width / 2;
  const ink = inkOf(palette);
  for (let step = solstices.winter; step <= solstices.summer; step++) {
    const isCurrent = step === seasonalStep;
    const y = Math.round(rulerHeight(step));
    // The clear end is the same colour at opacity 0, so the line fades out without shifting
    // towards another hue.
    const [clear, line] = [0, isCurrent ? 0.5 : 0.1].map((opacity) =>
      atOpacity(isCurrent ? palette.accent : ink, opacity),
    ) as [Color, Color];
    pen.fillStyle = cachedLinearGradient({ x: middle - 62, y }, { x: middle + 62, y }, [
      [0, clear],
      [0.2, line],
      [0.8, line],
      [1, clear],
    ]);
    pen.fillRect(middle - 62, y, 124, isCurrent ? 1 : 0.75);
    pen.fillStyle = palette.dark ? 'rgb(255 238 196 / 0.03)' : 'rgb(255 255 255 / 0.35)';
    pen.fillRect(middle - 49.6, y + 1, 99.2, 0.5);
  }
  for (const [name, step, side] of termLabels) {
    // Both equinox labels carry step 6, so they light up together when that step is current.
    const color =
      step === seasonalStep
        ? atOpacity(palette.accent, 0.85)
        : atOpacity(ink, palette.dark ? 0.3 : 0.42);
    // Labels on the right begin at their x and those on the left end at it, so both grow away from
    // the ruler.
    const anchor = side === 1 ? 0 : 1;
    // On a narrow sky and in summer time, those on the left stand right below 卯.
    const lower = side === -1 ? 2.5 : 0;
    // The edge of the ground would strike 冬至 through.
    const y = Math.min(rulerHeight(step) + lower, groundHeight - 6);
    paintAnchoredText(pen, name, kaitiTextStyle(color, 9), { x: middle + 68 * side, y, anchor });
  }
}

const numbered = new Set('卯辰午未酉戌');

function paintNumeral(
  pen: Pen,
  { branch, startHour }: ScaleMark,
  { width, palette }: Engraving,
): void {
  const x = (startHour / 24) * width;
  // Numerals within 8 of either edge are left out, since they are centred on x and could be cut
  // off.
  if (!numbered.has(branch) || x <= 8 || x >= width - 8) return;
  const style = serifNumeralStyle(atOpacity(inkOf(palette), palette.dark ? 0.32 : 0.42), 9.5);
  // A start between full hours is rounded down: 5.5 is written as 5.
  paintCentred(pen, String(Math.floor(startHour)), style, { x, baseline: 17 });
}

function paintCentred(
  pen: Pen,
  text: string,
  style: TextStyle,
  { x, baseline }: { readonly x: number; readonly baseline: number },
): void {
  const layout = layOutText(text, style);
  // The layout is painted from its top left corner, so half its width and its own baseline are
  // taken off to centre it on x and stand it on the line asked for.
  layout.paint(pen, x - layout.width / 2, baseline - layout.baseline);
}

const named = new Set('子卯酉');
/**
 * At a width of 390 the single hour of 子 after midnight is 16.25 wide and gets its name; on a sky
 * narrower than 288 it falls below 12 and goes without.
 */
const narrowestName = 12;

interface DoubleHourLook extends Pick<Engraving, 'width' | 'palette' | 'scale'> {
  /** The place of the double-hour on show. */
  readonly current: number | undefined;
}

/** Where double-hours begin, with the present one in gold. */
export function paintDoubleHours(pen: Pen, look: DoubleHourLook): void {
  const { width, palette, scale, current } = look;
  const gold = goldOf(palette);
  const ink = inkOf(palette);
  scale.marks.forEach(({ startHour, endHour, branch }, place) => {
    const x = Math.round((startHour / 24) * width);
    // The tick after the present double-hour marks its end, so both are lit. The last double-hour
    // of the day has no tick after it and lights just its own.
    const isLit = current !== undefined && (place === current || place === current + 1);
    pen.fillStyle = isLit ? gold : cssColor(atOpacity(ink, palette.dark ? 0.34 : 0.42));
    pen.fillRect(x, 1, 1, isLit ? 6 : 4);
    pen.fillStyle = glint(palette);
    pen.fillRect(x + 1, 1, 0.5, isLit ? 6 : 4);

    const from = (startHour / 24) * width;
    const to = (endHour / 24) * width;
    if (!named.has(branch) || to - from < narrowestName) return;
    const quiet = atOpacity(ink, palette.dark ? 0.55 : 0.6);
    const style: TextStyle = { family: 'LXGW WenKai', fallback: brushScriptFallback, size: 12 };
    // The present name gets no colour of its own and so takes the pen's fillStyle, which is set to
    // gold for it just below.
    const color = place === current ? undefined : quiet;
    pen.fillStyle = gold;
    paintCentred(pen, branch, { ...style, color }, { x: (from + to) / 2, baseline: 17.5 });
  });
}
