/*
 * Draws a plate of rings around a low centre and turns some of them to the time of the scene.
 * paintStyleD lays down paper and disc, lets paintRings draw through a shared DialRings, then adds
 * the pointer and fades the lower part back into paper. The fade comes after the plate, which it
 * has to cover, and before the captions, which a home picture goes without. Home pictures also use
 * a larger disc and name just one ring.
 */
import {
  hubRadius,
  plateRings,
  plateUnits,
  type RingIndex,
} from '#casting/painters/plate-rings.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { tightDay } from '#l10n/names/date-words.ts';
import { hanTermName, solarTermNameOf } from '#l10n/names/solar-terms.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { shortLunarDate } from '#l10n/words/lunar-dates.ts';
import { atOpacity, type Color, cssColor, mixColors } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { isLightSkin } from '#ui/skin/skin-tones.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { DialRings, pointOnCircle } from '../painting/dial-rings.ts';
import { paintArcText, widthLimit } from '../painting/paint-words.ts';
import { doubleHourIndex } from '../painting/scene-time.ts';
import type { WallpaperScene } from './wallpaper-scene.ts';
import { doubleHourName } from './wallpaper-words.ts';

const turn = 2 * Math.PI;

/** The top of a great dial, turned so that the present moment stands under the pointer. */
export function paintStyleD(pen: Pen, canvas: Size, scene: WallpaperScene): void {
  const { skin, isHome } = scene;
  const { width, height } = canvas;
  // The disc's top edge follows from centre and radius: 930 − 780 = 150 on a home picture and 1040
  // − 640 = 400 otherwise.
  const centre = { x: width / 2, y: isHome ? 930 : 1040 };
  const radius = isHome ? 780 : 640;
  const unit = radius / plateUnits;
  const rings = new DialRings(pen, { canvas, centre, unit, accent: skin.accent });

  pen.fillStyle = cssColor(skin.paper);
  pen.fillRect(0, 0, width, height);
  pen.beginPath();
  pen.arc(centre.x, centre.y, radius, 0, turn);
  pen.fillStyle = cssColor(mixColors(skin.paper, skin.panel, isLightSkin(skin) ? 0.9 : 0.7));
  pen.fill();
  paintRings(rings, scene);

  pen.fillStyle = cssColor(atOpacity(skin.accent, 0.22));
  pen.fillRect(centre.x - 0.4, centre.y - radius, 0.8, 2 * radius);
  // The pointer hangs with its tip 486 units above the centre, just outside the circle of 482 that
  // paintRings draws.
  const [tip, top, half] = [centre.y - unit * 486, centre.y - unit * 514, unit * 12];
  pen.beginPath();
  pen.moveTo(centre.x, tip);
  pen.lineTo(centre.x + half, top);
  pen.lineTo(centre.x - half, top);
  pen.closePath();
  pen.fillStyle = cssColor(skin.seal);
  pen.fill();
  fadeOut(pen, canvas, skin.paper, isHome ? [0.8, 0.92] : [0.83, 0.93]);
  if (!isHome) paintCaptions(pen, scene, { centre, radius: radius + 22, width });
}

function fadeOut(pen: Pen, { width, height }: Size, paper: Color, [from, to]: [number, number]) {
  const fade = pen.createLinearGradient(0, from * height, 0, to * height);
  // The clear end is the paper colour at no opacity; fading from transparent black would leave a
  // grey band on light paper.
  fade.addColorStop(0, cssColor(atOpacity(paper, 0)));
  fade.addColorStop(1, cssColor(paper));
  pen.fillStyle = fade;
  pen.fillRect(0, from * height, width, height);
}

function paintRings(rings: DialRings, { time, skin, text, isHome }: WallpaperScene): void {
  const language = languageOfText(text);
  const shade = isLightSkin(skin) ? atOpacity(0xff785f3c, 0.05) : atOpacity(0xff000000, 0.18);
  // The entry of each timed ring that belongs under the pointer. The term ring counts one place on
  // from the term's index, and index 23 wraps to 0.
  const present: Partial<Record<RingIndex, number>> = {
    5: (time.term.index + 1) % 24,
    3: time.pillars.dayPair.index,
    2: doubleHourIndex(time),
  };
  // Behind icons only the double-hours are named, and faintly.
  const faintly = (opacity: number) => (isHome ? opacity : 1);

  rings.circle(482, 1, 0.55);
  rings.circle(474, 0.6, 0.2);
  for (const ring of plateRings) {
    const { index, band, ticks, labelRadius, labelSize, closing, upright } = ring;
    const labels =
      index === 5 ? ring.labels.map((name) => hanTermName(language, name)) : ring.labels;
    const here = present[index];
    // Turning back by as many steps as the entry's index brings it to the top: with 12 labels and
    // here = 2, the ring turns by −60°. A ring without a present entry stays unturned. The test is
    // for undefined, since 0 is an entry too.
    const rotation = here === undefined ? 0 : (-here * turn) / labels.length;
    if (band) rings.band(band.outer, band.inner, shade);
    if (closing) rings.circle(closing, 0.8, 0.35);
    // The hub is empty here.
    if (index === 0) continue;
    rings.ticks({ ...ticks, count: labels.length, rotation });
    // Home pictures keep the ticks of the other rings but not their labels.
    if (isHome && index !== 2) continue;
    rings.labels({
      ...{ labels, radius: labelRadius, size: labelSize, rotation, isUpright: upright },
      color: atOpacity(skin[ring.labelColour], ring.labelOpacity * faintly(0.2)),
      ...(here !== undefined && {
        highlight: { index: here, color: atOpacity(skin[ring.markColour], faintly(0.6)) },
      }),
    });
  }
  rings.circle(276, 0.8, 0.3);
  rings.circle(hubRadius, 0.8, 0.5);
}

interface CaptionArc {
  readonly centre: { readonly x: number; readonly y: number };
  readonly radius: number;
  readonly width: number;
}

function paintCaptions(pen: Pen, { time, text, skin }: WallpaperScene, arc: CaptionArc): void {
  const { centre, radius, width } = arc;
  // Words in letters are longer, and take all the room between the pointer and the edge.
  const [away, letterSpacing] = readsHan(languageOfText(text)) ? [0.165, 1.2] : [0.148, 0];
  const style = { color: atOpacity(skin.ink, 0.86), size: 14, letterSpacing };
  const captions = [
    [-away, joinTexts(text, [doubleHourName(text, time), shortLunarDate(text, time.lunar)])],
    [away, joinTexts(text, [solarTermNameOf(text, time.term.name), tightDay(text, time.local)])],
  ] as const;
  for (const [radians, words] of captions) {
    const { x } = pointOnCircle(centre, radius, radians);
    // The room is counted to both sides of x, so the nearer margin of 16 decides: at x = 90 on a
    // width of 390 it is 2 × min(74, 284) = 148.
    const maxLength = widthLimit(text, 2 * Math.min(x - 16, width - 16 - x));
    paintArcText(pen, words, style, { centre, radius, radians, maxLength });
  }
}
