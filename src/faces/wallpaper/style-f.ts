/*
 * Paints a seal and, unless the picture is a home one, four rows of facts and a scale of the
 * twelve double-hours below it. The heights are fixed numbers that fit together: the seal from 304
 * to 428, a badge at 441, rows from 471 to 639, the scale from about 700. Rows, scale and the
 * badge's right edge share one margin, so they line up. factsOf chooses the words and paintRows
 * places them.
 */
import { branches } from '#calendar/sexagenary.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { longDate, tightDay } from '#l10n/names/date-words.ts';
import { languageOfText, localizedNayinName, yearAnimalName } from '#l10n/words/calendar-names.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import { kaitiTextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { fillBetween, fillDot } from '../painting/paint-shapes.ts';
import { paintMixedRun, paintTextAt, sansTextStyle, widthLimit } from '../painting/paint-words.ts';
import { doubleHourIndex } from '../painting/scene-time.ts';
import { paintApart } from './paint-apart.ts';
import { paintBadge } from './paint-badge.ts';
import { paintSeal } from './paint-seal.ts';
import type { WallpaperScene } from './wallpaper-scene.ts';
import {
  doubleHourName,
  doubleHourSpanText,
  lunarDateLine,
  termDayText,
  yearLabel,
} from './wallpaper-words.ts';

interface SealScene extends WallpaperScene {
  readonly sealText: string;
  readonly hasBadge: boolean;
}

const margin = 52;

/** A name seal over the facts of a day. */
export function paintStyleF(pen: Pen, size: Size, scene: SealScene, sharpness: number): void {
  const { skin, text, sealText, isHome, hasBadge } = scene;
  const { width, height } = size;
  pen.fillStyle = cssColor(skin.paper);
  pen.fillRect(0, 0, width, height);
  if (isHome) {
    pen.save();
    // Alpha set on a pen applies to each shape by itself, so overlaps within a seal would show if
    // it were painted straight onto this pen; hence the layer.
    pen.globalAlpha = 92 / 255;
    paintApart(pen, size, sharpness, (layer) => {
      // The seal's middle lies at 42% of the height: on a canvas 800 high it spans 236 to 436.
      const place = { left: width / 2 - 100, top: 0.42 * height - 100, side: 200 };
      paintSeal(layer, sealText, skin.seal, place);
    });
    pen.restore();
    return;
  }
  paintSeal(pen, sealText, skin.seal, { left: width / 2 - 62, top: 304, side: 124 });
  if (hasBadge) paintBadge(pen, text, skin, { right: width - margin, top: 441 });
  paintRows(pen, width, scene);
  paintDoubleHours(pen, width, scene);
}

/**
 * There are four rows with or without the year. When it's hidden, the nayin and the animal go too,
 * since both come from the year's pair, and the solar term takes their row.
 */
function factsOf({ time, text, showsYear }: SealScene): readonly (readonly [string, string])[] {
  const { local, pillars } = time;
  const { nayin, animal } = pillars.yearPair;
  const lunar = lunarDateLine(text, time);
  return [
    [text('gregorianLabel'), showsYear ? longDate(text, local) : tightDay(text, local)],
    [text('calendarLunisolar'), joinTexts(text, [showsYear && yearLabel(text, time), lunar], ' ')],
    [
      text('doubleHourLabel'),
      joinTexts(text, [doubleHourName(text, time), doubleHourSpanText(text, time)]),
    ],
    showsYear
      ? [
          text('nayinLabel'),
          joinTexts(text, [
            localizedNayinName(text, nayin),
            text('zodiacYearOf', { animal: yearAnimalName(text, animal) }),
          ]),
        ]
      : [text('solarTermLabel'), termDayText(text, time)],
  ];
}

function paintRows(pen: Pen, width: number, scene: SealScene): void {
  const { skin, text } = scene;
  const right = width - margin;
  const [labelWidth, letterSpacing] = isCjkLanguage(languageOfText(text)) ? [64, 2] : [96, 0];
  const labelStyle = sansTextStyle(text, atOpacity(skin.ink, 0.5), 11, letterSpacing);
  // On a width of 390 the right edge is 338, which leaves a value 338 − 52 − 64 − 10 = 212, or 180
  // beside the wider labels.
  const maxWidth = widthLimit(text, right - margin - labelWidth - 10);
  const rule = (y: number) => fillBetween(pen, [margin, y, right, y + 0.6], skin.accentFaint);
  rule(471);
  factsOf(scene).forEach(([label, value], row) => {
    // Rows are 42 apart with their lines midway between, at 471, 513, 555, 597 and 639; a value
    // limited to a height of 34 keeps clear of them.
    const y = 492 + 42 * row;
    const labelLimit = widthLimit(text, labelWidth);
    paintTextAt(pen, label, labelStyle, { x: margin, y, anchor: 0, maxWidth: labelLimit });
    const style = { color: skin.ink, size: 16, letterSpacing: 1 };
    paintMixedRun(pen, value, style, {
      x: right,
      y,
      anchor: 1,
      maxWidth,
      maxHeight: 34,
      isCentred: true,
    });
    rule(y + 21);
  });
}

function paintDoubleHours(pen: Pen, width: number, { time, skin }: SealScene): void {
  const right = width - margin;
  const step = (right - margin) / 12;
  const present = doubleHourIndex(time);
  fillBetween(pen, [margin, 700, right, 700.75], skin.ink, 0.35);
  // Twelve spans need thirteen ticks, so the loop includes 12.
  for (let tick = 0; tick <= 12; tick++) {
    const x = margin + tick * step;
    fillBetween(pen, [x - 0.5, 701, x + 0.5, 708], skin.ink, 0.42);
  }
  branches.forEach((name, branch) => {
    const faint = atOpacity(skin.ink, branch % 3 === 0 ? 0.58 : 0.26);
    const style = kaitiTextStyle(branch === present ? skin.accentBright : faint, 13);
    paintTextAt(pen, name, style, { x: margin + (branch + 0.5) * step, y: 721 });
  });
  // The half puts the mark in the middle of its span. It's painted after the base line, which it
  // covers there with the accent.
  const x = margin + (present + 0.5) * step;
  fillBetween(pen, [x - step / 2, 699.5, x + step / 2, 701.1], skin.accent);
  fillDot(pen, x, 691, 2.2, skin.accent);
}
