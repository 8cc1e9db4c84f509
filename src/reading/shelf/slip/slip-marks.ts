import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { cinnabarColor, inkBlackColor } from '#ui/skin/skin-tones.ts';
import { cssOf, serifTextStyle } from '#ui/text/styles.ts';
import type { SlipFace, SlipTitle } from './slip-face.ts';
import { layOutVerticalTitle } from './vertical-title.ts';

/**
 * Everything on a slip, in pixels: the page shows it as elements, of which a phone can scroll a
 * great many, and a canvas draws the same where a picture is needed.
 */
export type SlipMark =
  | {
      readonly kind: 'border';
      readonly width: number;
      readonly color: string;
    }
  | {
      readonly kind: 'circle';
      readonly x: number;
      readonly y: number;
      readonly radius: number;
      readonly color: string;
      readonly isFilled: boolean;
    }
  | {
      readonly kind: 'text';
      /** One below the other, each in the middle of the slip. */
      readonly lines: readonly string[];
      readonly top: number;
      readonly lineHeight: number;
      readonly size: number;
      readonly weight: number;
      readonly spacing: number;
      readonly families: string;
      readonly color: string;
    };

export interface SlipLook {
  /** The families of plain text on the page, as CSS lists them. */
  readonly families: string;
  /** Spaces letters apart, as Chinese and Japanese bear it. */
  readonly spaced: boolean;
  readonly textScale: number;
  /** Quiet text is written out in full ink. */
  readonly isClear?: boolean;
}

export const slipRadius = 3;
export const slipPaper: Color = 0xfff8f3e9;
export const todaysPaper: Color = 0xfffffdf8;

const cinnabar = cssColor(cinnabarColor());
const paleCinnabar = cssColor(cinnabarColor(0.45));
const holeColor = cssColor(cinnabarColor(0.7));
const ink = cssColor(inkBlackColor());
const openActionColor = cssColor(inkBlackColor(0.3));
const connectorColor = '#a39c8f';
const dateColor = '#6b655b';
const focusColor = cssColor(atOpacity(0xffc8a86a, 0.851));

const familiesOf = (latin: boolean) =>
  String(cssOf(serifTextStyle(0, { size: 1, latin })).fontFamily);
export const brushFamilies = familiesOf(false);
const latinFamilies = familiesOf(true);

/** A slip has little room: letters on it grow no further than this. */
const largestTextScale = 1.3;
const titleTop = 34;
const dateMargin = 7;

/** The larger its letters, the further up "Asked" reaches. */
const roomBelowTitle = ({ askedMark }: SlipFace, textScale: number): number =>
  46 + (askedMark ? 30 * (textScale - 1) : 0);

/** A narrow slip of paper with a hole to hang it by. */
export function slipMarks(
  { width, height }: Size,
  face: SlipFace,
  look: SlipLook,
  { isFocused = false } = {},
): readonly SlipMark[] {
  const textScale = Math.min(look.textScale, largestTextScale);
  const x = width / 2;
  const { isToday, isFavorite, actions, askedMark } = face;
  const date = { bottom: height - 27, room: width - 2 * dateMargin, look };
  return [
    {
      kind: 'border',
      width: isFocused || isToday ? 1.5 : 1,
      color: isFocused ? focusColor : isToday ? cinnabar : paleCinnabar,
    },
    { kind: 'circle', x, y: 13, radius: 3, color: holeColor, isFilled: false },
    ...(isFavorite
      ? ([{ kind: 'circle', x, y: 25, radius: 3, color: cinnabar, isFilled: true }] as const)
      : []),
    ...titleMarks(face, {
      isClear: look.isClear,
      top: titleTop,
      maxHeight: height - titleTop - roomBelowTitle(face, textScale),
      sizes: { name: 19 * textScale, joiner: 12 * textScale },
    }),
    lineMark(face.date, {
      ...date,
      // English hours have long names.
      size: (/[a-z]/i.test(face.date) ? 10 : 11) * textScale,
      em: 0.14,
      color: isToday ? cinnabar : look.isClear ? ink : dateColor,
    }),
    ...(askedMark
      ? [
          lineMark(askedMark, {
            ...date,
            bottom: date.bottom - 13 * textScale,
            size: 8.5 * textScale,
            em: 0.1,
            color: cinnabar,
          }),
        ]
      : []),
    ...actionMarks(x, height - 14.5, actions),
  ];
}

/** A slip in small, beside words that were found on it. */
export function thumbnailMarks(
  { width, height }: Size,
  title: SlipTitle,
  { day, look }: { readonly day: string; readonly look: SlipLook },
): readonly SlipMark[] {
  const x = width / 2;
  return [
    { kind: 'border', width: 1, color: paleCinnabar },
    { kind: 'circle', x, y: 6, radius: 1.5, color: cinnabar, isFilled: true },
    ...titleMarks(title, {
      isClear: look.isClear,
      top: 10,
      maxHeight: height - 10 - 12,
      sizes: { name: 12.5, joiner: 8 },
    }),
    lineMark(day, {
      bottom: height - 3,
      room: width - 4,
      look,
      size: 8,
      em: 0,
      color: look.isClear ? ink : dateColor,
    }),
  ];
}

interface TitlePlace {
  readonly isClear: boolean | undefined;
  readonly top: number;
  readonly maxHeight: number;
  readonly sizes: { readonly name: number; readonly joiner: number };
}

function titleMarks(
  { primary, joiner, changed }: SlipTitle,
  { isClear, top, maxHeight, sizes }: TitlePlace,
): readonly SlipMark[] {
  const name = (text: string) => {
    return { text, size: sizes.name, em: 0.18, weight: 700, color: ink, families: brushFamilies };
  };
  const between = {
    text: joiner,
    size: sizes.joiner,
    em: 0.3,
    weight: 400,
    color: isClear ? ink : connectorColor,
    families: /[a-z]/.test(joiner) ? latinFamilies : brushFamilies,
  };
  const runs = changed ? [name(primary), between, name(changed)] : [name(primary)];
  return layOutVerticalTitle(runs, maxHeight).map(({ run, characters, ...place }) => ({
    kind: 'text',
    lines: characters,
    ...place,
    top: top + place.top,
    weight: run.weight,
    spacing: 0,
    families: run.families,
    color: run.color,
  }));
}

interface LinePlace {
  /** The lower edge of the line. */
  readonly bottom: number;
  readonly room: number;
  readonly size: number;
  readonly em: number;
  readonly color: string;
  readonly look: SlipLook;
}

/** A line in the middle, in smaller letters where it would be too long. */
function lineMark(text: string, { bottom, room, em, look, ...place }: LinePlace): SlipMark {
  const spacing = look.spaced ? em : 0;
  const widthInEm = Array.from(text).reduce((sum, letter) => sum + widthOf(letter) + spacing, 0);
  // In few sizes: a browser needs a while for each new one.
  const size = Math.min(place.size, Math.floor((2 * room) / widthInEm) / 2);
  return {
    kind: 'text',
    lines: [text],
    weight: 400,
    families: look.families,
    color: place.color,
    size,
    lineHeight: size * lineShare,
    top: bottom - size * lineShare,
    spacing: spacing * size,
  };
}

const lineShare = 1.2;

/** About as wide as the letter is, in ems: to measure hundreds of dates would take too long. */
function widthOf(letter: string): number {
  if (letter.charCodeAt(0) >= 0x2e80) return 1;
  if (/[ ·/]/.test(letter)) return 0.3;
  return /\d/.test(letter) ? 0.63 : 0.56;
}

const dotSize = 7;
const dotStep = dotSize + 5;

const actionMarks = (x: number, y: number, actions: readonly boolean[]): readonly SlipMark[] =>
  actions.map((isDone, place) => ({
    kind: 'circle',
    x: x + (place - (actions.length - 1) / 2) * dotStep,
    y,
    radius: dotSize / 2,
    color: isDone ? cinnabar : openActionColor,
    isFilled: isDone,
  }));
