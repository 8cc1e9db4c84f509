/*
 * Shows the star map as a desk face and gives its spoken text. StarMapFace measures the card and
 * picks the palette; Sky then sets the words, and hands their boxes to the map so that the stars
 * keep clear of them. That order matters: the words first avoid the moon's box, and the map avoids
 * the words. Sky and words lie on two canvases, so the sky can be repainted step by step while the
 * words stay until their wording changes.
 */
import { useMemo } from 'react';
import { readingAt } from '#calendar/clock-reading.ts';
import { lodgeStarPositionsFor, meridianLodgeAt } from '#calendar/meridian-lodge.ts';
import { solarTermIndexOf } from '#calendar/solar-terms.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { clockText } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { languageOfText, localizedMoonPhase } from '#l10n/words/calendar-names.ts';
import type { DeskFrame } from '#services/desk-frame.ts';
import { cssColor } from '#ui/color/color.ts';
import { Painted } from '#ui/icons/painted.tsx';
import type { Rectangle, Size } from '#ui/layout/device-layout.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { appTextStyle, type TextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { DeskForm, FaceProps } from '../../desk/desk-form.ts';
import { clockTextOf, doubleHourTextOf } from '../../desk/face-texts.ts';
import { MovingCanvas } from '../../desk/moving-canvas.tsx';
import { placeOfFrame } from '../../desk/place-of-frame.ts';
import { useFaceLetters } from '../../desk/use-face-letters.ts';
import { useMayMove } from '../../desk/use-leaving.ts';
import { paintTextAt, textWidth } from '../../painting/paint-words.ts';
import { culminationOf } from './culminations.ts';
import './lodge-names.css';
import { lodgeNames, lodgeNamesFor } from './lodge-names.ts';
import { largeNameStyle, paintStarMap, type StarMap } from './paint-star-map.ts';
import styles from './star-map.module.css';
import { grown, moonBox, overlap, StarStrip } from './star-map-layout.ts';
import { type StarMapPalette, starMapPaletteFor } from './star-map-palette.ts';

/**
 * Sets the pace of the canvas and also turns a step into passed time in Sky; both must use the
 * same value, or the sky drifts from the clock.
 */
const stepMs = 500;

/** Without a place it is the equator's sky, under the clock's own meridian. */
function meridianAt(frame: DeskFrame, passedMs = 0) {
  // passedMs moves the instant on from the frame's own, so that a moving sky needs no new frame.
  const { latitude, longitude } = placeOfFrame(frame);
  return meridianLodgeAt(frame.instantMs + passedMs, latitude, longitude);
}

interface Line {
  readonly words: string;
  readonly style: TextStyle;
}

interface WrittenLine extends Line {
  readonly x: number;
  readonly y: number;
}

interface Wording {
  readonly lines: readonly WrittenLine[];
  readonly boxes: readonly Rectangle[];
}

/**
 * The size must be set, as it is in the styles that linesOf makes.
 */
const heightOfLine = ({ style }: Line): number => 1.3 * style.size!;

/**
 * Makes words and styles without places, since places need measured widths. wordingIn counts on
 * exactly three header lines and two label lines, in this order.
 */
function linesOf(text: Text, frame: DeskFrame, palette: StarMapPalette, scale: number) {
  const language = languageOfText(text);
  const { instantMs, moment } = frame;
  const reading = readingAt(instantMs, moment.offsetMinutes);
  const plain = (color: number, size: number, weight = 400) =>
    appTextStyle(color, { language, size: size * scale, weight });
  // The hour is the local one under the moment's offset: up to 11 it picks the dawn phrase, from
  // 12 the dusk phrase.
  const quote = culminationOf({
    termIndex: solarTermIndexOf(moment.termStatus.current),
    hour: reading.hour,
    isTraditional: language === 'zhHant',
  });
  const phase = localizedMoonPhase(text, moment.moonPhaseName);
  // Taken at the frame's instant, so this name waits for the next frame, while the map's own
  // meridian moves on with each step.
  const name = lodgeNamesFor(language)[meridianAt(frame).index]!;
  const header: readonly Line[] = [
    { words: text('faceNightSkyTitle'), style: plain(palette.caption, 11) },
    { words: text('standbyLunarMansions'), style: plain(palette.caption, 11) },
    { words: name, style: largeNameStyle(palette.meridianName, 18 * scale) },
  ];
  const label: readonly Line[] = [
    {
      words: joinTexts(text, [clockText(text, reading), phase]),
      style: plain(palette.clock, 14, 500),
    },
    { words: text('classicRitesYuelingQuote', { quote }), style: plain(palette.quote, 12) },
  ];
  return { header, label };
}

/** The header at the top, and the label where the moon isn't. */
function wordingIn(
  size: Size,
  { header, label }: ReturnType<typeof linesOf>,
  moon: Rectangle,
): Wording {
  // Each header line starts where the widths before it end, with gaps of 8 and 10. Widths of 60
  // and 70 give starts at 20, 88 and 168.
  const widths = header.map(({ words, style }) => textWidth(words, style));
  // The tallest line sets the height and the others are centred on it: at scale 1 the name of size
  // 18 gives 23.4, so their common middle is at 25.7.
  const headerHeight = Math.max(...header.map(heightOfLine));
  const starts = [20, 28 + widths[0]!, 38 + widths[0]! + widths[1]!];
  const headerBox = {
    ...{ left: 20, top: 14, bottom: 14 + headerHeight },
    right: starts[2]! + widths[2]!,
  };
  const width = Math.max(...label.map(({ words, style }) => textWidth(words, style)));
  const [first, second] = label.map(heightOfLine) as [number, number];
  const height = first + 3 + second;
  // Builds the label's box upwards from its bottom edge, as wide as the longer of the two lines.
  const below = (left: number, bottom: number): Rectangle => ({
    ...{ left, bottom },
    right: left + width,
    top: bottom - height,
  });
  // In order of preference: bottom left, bottom right, then at the left above the moon.
  const places = [
    below(20, size.height - 16),
    below(size.width - 20 - width, size.height - 16),
    below(20, moon.top - 8),
  ];
  // A place needs 8 of clearance from the moon. The third ends just 8 above it, so once grown it
  // merely touches the moon's box, which overlap doesn't count.
  const box = places.find((place) => !overlap(grown(place, 8), moon)) ?? places[2]!;
  // y is the middle of a line, x its left edge. The boxes are 4 larger than the words, which keeps
  // stars from standing close against them.
  return {
    lines: [
      ...header.map((line, place) => ({ ...line, x: starts[place]!, y: 14 + headerHeight / 2 })),
      { ...label[0]!, x: box.left, y: box.top + first / 2 },
      { ...label[1]!, x: box.left, y: box.bottom - second / 2 },
    ],
    boxes: [grown(headerBox, 4), grown(box, 4)],
  };
}

function StarMapFace({ frame }: FaceProps) {
  const [ref, size] = useSize<HTMLDivElement>();
  const mayMove = useMayMove(frame);
  useFaceLetters('TessavelRite', lodgeNames.simplified.join(''));
  const palette = starMapPaletteFor(frame.skin);
  return (
    <div
      ref={ref}
      className={styles.card}
      style={{ background: cssColor(palette.ground), borderColor: cssColor(palette.border) }}
      data-testid={`star-map-${mayMove ? 'live' : 'static'}`}
    >
      {size && size.height > 0 && (
        <Sky frame={frame} size={size} palette={palette} mayMove={mayMove} />
      )}
    </div>
  );
}

interface SkyProps extends FaceProps {
  readonly size: Size;
  readonly palette: StarMapPalette;
  readonly mayMove: boolean;
}

function Sky({ frame, size, palette, mayMove }: SkyProps) {
  const text = useText();
  const { textScale } = useWindowData();
  const { elongation } = frame.moment.moonPhase;
  // Wording and painter come from one memo, because the painter holds the boxes of just this
  // wording.
  const [wording, paint] = useMemo(() => {
    const strip = new StarStrip(size, meridianAt(frame).siderealAngle);
    // The cap at 1.5 holds the largest header text to 27, however large the window's text scale
    // is.
    const lines = linesOf(text, frame, palette, Math.min(textScale, 1.5));
    const written = wordingIn(size, lines, moonBox(strip, elongation));
    const map: Omit<StarMap, 'meridian'> = {
      ...{ palette, elongation, words: written.boxes },
      lodges: lodgeStarPositionsFor(frame.instantMs),
      names: lodgeNamesFor(languageOfText(text)),
    };
    // Step 0 is the frame's own instant; step 120 lies 60,000 ms later. A new frame makes a new
    // painter that counts from its own instant.
    const paintStep = (pen: Pen, step: number) =>
      paintStarMap(pen, size, { ...map, meridian: meridianAt(frame, step * stepMs) }, step);
    return [written, paintStep] as const;
  }, [text, frame, size, palette, textScale, elongation]);
  const write = useMemo(
    () => (pen: Pen) => {
      // wordingIn gives left edges, hence anchor 0; the names on the map are placed by their
      // middles.
      for (const { words, style, x, y } of wording.lines)
        paintTextAt(pen, words, style, { x, y, anchor: 0 });
    },
    [wording],
  );
  return (
    <>
      <MovingCanvas {...size} paint={paint} stepMs={stepMs} isMoving={mayMove} />
      <div className={styles.words}>
        <Painted {...size} paint={write} />
      </div>
    </>
  );
}

export const starMap: DeskForm = {
  Face: StarMapFace,
  // Names the lodge at the frame's instant, the same one as in the header.
  speak: (text, frame) =>
    joinSpokenParts(text, [
      clockTextOf(text, frame),
      doubleHourTextOf(text, frame),
      lodgeNamesFor(languageOfText(text))[meridianAt(frame).index]!,
    ]),
};
