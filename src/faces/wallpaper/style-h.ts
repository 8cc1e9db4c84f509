/*
 * Sets the name of the current solar term in tall characters, one below the other. A home picture
 * has them faint and centred, with a bare year ruler; otherwise they stand at the left, a thin
 * line divides them from a column of facts, and a labelled ruler closes the page. paintFacts walks
 * down its column with one running y, and placePentads finds a letter size that fits three names
 * into a fixed height.
 */
import { clockText, tightDay } from '#l10n/names/date-words.ts';
import { hanTermName, solarTermNameOf } from '#l10n/names/solar-terms.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { pentadPhenologyName } from '#l10n/words/pentads.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { isLightSkin } from '#ui/skin/skin-tones.ts';
import { kaitiTextStyle } from '#ui/text/styles.ts';
import { layOutText, type Pen } from '#ui/text/text-layout.ts';
import { fillBetween } from '../painting/paint-shapes.ts';
import { linesIn, paintMixedRun, paintTextAt, sansTextStyle } from '../painting/paint-words.ts';
import type { WallpaperScene } from './wallpaper-scene.ts';
import { paintYearRuler, termOfYear } from './year-ruler.ts';

/** The solar term in large characters, with its facts and its place in the year. */
export function paintStyleH(pen: Pen, { width, height }: Size, scene: WallpaperScene): void {
  const { time, skin, text, isHome } = scene;
  pen.fillStyle = cssColor(skin.paper);
  pen.fillRect(0, 0, width, height);
  // Spreading splits by code point, so a character beyond the basic plane stays whole.
  const glyphs = [...hanTermName(languageOfText(text), time.term.name)];
  if (isHome) {
    const color = atOpacity(skin.ink, isLightSkin(skin) ? 0.085 : 0.075);
    glyphs.forEach((glyph, place) => {
      const layout = layOutText(glyph, kaitiTextStyle(color, 330));
      layout.paint(pen, (width - layout.width) / 2, 53.1 + 330 * place);
    });
    const y = 0.9 * height;
    paintYearRuler(pen, time, skin, { left: 22, right: width - 22, y, hasLabels: false });
    return;
  }
  glyphs.forEach((glyph, place) => {
    const layout = layOutText(glyph, kaitiTextStyle(atOpacity(skin.ink, 0.94), 188));
    layout.paint(pen, 14, 265.56 + 195.52 * place);
  });
  fillBetween(pen, [226, 304, 226.6, 667.04], skin.accentFaint);
  paintFacts(pen, scene, width);
  const ruler = { left: 14, right: width - 22, y: 709.04, hasLabels: true };
  paintYearRuler(pen, time, skin, ruler);
}

const factsLeft = 240;

function paintFacts(pen: Pen, { time, skin, text, showsYear }: WallpaperScene, width: number) {
  const { term, nextTerm } = time;
  const at = { x: factsLeft, anchor: 0, maxWidth: width - 22 - factsLeft };
  const labelStyle = sansTextStyle(text, atOpacity(skin.ink, 0.48), 9.5, 1.6);
  // paintLabel and paintDetailRow both paint at y and move it on, so the order of the calls is the
  // layout. A detail row takes 22 + 36 = 58: three of them and a label bring y from 316 to 512,
  // where the pentads begin.
  let y = 316;
  const paintLabel = (label: string) => {
    paintTextAt(pen, label, labelStyle, { ...at, y });
    y += 22;
  };
  const paintDetailRow = (label: string, value: string) => {
    paintLabel(label);
    paintMixedRun(
      pen,
      value,
      { color: skin.ink, size: 15, letterSpacing: 0.8 },
      { ...at, y, maxHeight: 31 },
    );
    y += 36;
  };

  const start = tightDay(text, term.localStart);
  const clock = clockText(text, term.localStart);
  paintDetailRow(text('solarLongitudeLabel'), `${term.longitude}°`);
  paintDetailRow(text('termBeginsLabel'), showsYear ? `${start} ${clock}` : start);
  paintDetailRow(text('termInYearLabel'), text('termOrdinal', { index: termOfYear(time) + 1 }));
  paintLabel(text('threePentads'));
  const pentads = [0, 1, 2].map((pentad) => pentadPhenologyName(text, term.index, pentad));
  const { letters, rows } = placePentads(pentads, at.maxWidth);
  pentads.forEach((name, pentad) => {
    const color = pentad === time.pentad ? skin.accent : atOpacity(skin.ink, 0.55);
    // placePentads has already chosen the letters by counting lines, so no limit of height is set
    // here.
    const row = { ...at, y: y + rows[pentad]!, maxHeight: Number.POSITIVE_INFINITY };
    paintMixedRun(pen, name, { ...letters, color }, row);
  });
  // These are the 54 of the pentads and 24 more down to the next label.
  y += 78;
  paintDetailRow(
    text('termNextLabel'),
    `${solarTermNameOf(text, nextTerm.name)} ${tightDay(text, nextTerm.localStart)}`,
  );
}

/** Between the middles of their first line and of their last one. */
const pentadsHeight = 54;
const smallestLetters = 7;

/** All in letters of one size, as large as there is room for; long names take a second line. */
function placePentads(names: readonly string[], maxWidth: number) {
  // Letters shrink by 0.5 until the step fits. At the smallest size the layout is taken whatever
  // the step, so the loop ends.
  for (let size = 12.5; ; size -= 0.5) {
    const letters = { size, letterSpacing: 0.05 * size };
    const lineHeight = 1.3 * size;
    // A word too long for a line is a reason for smaller letters.
    const further = names.map((name) => ((linesIn(maxWidth, name, letters) ?? 9) - 1) * lineHeight);
    // The step runs from the last line of one name to the first line of the next. With three short
    // names, 12.5 passes at once: a step of 21 against 16.25 + 4. If the first name takes two
    // lines throughout, 12.5 and 12 fail and 11.5 passes with (54 − 14.95) / 2 = 19.525, and the
    // rows start at 0, 34.475 and 54.
    const [first = 0, second = 0, third = 0] = further;
    const step = Math.min(21, (pentadsHeight - first - second - third) / 2);
    if (step >= lineHeight + 4 || size <= smallestLetters)
      return { letters, rows: [0, step + first, 2 * step + first + second] };
  }
}
