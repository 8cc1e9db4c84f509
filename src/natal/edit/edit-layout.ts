import { clamp } from '#base/numbers.ts';
import type { Edges, Size } from '#ui/layout/device-layout.ts';
import { type BirthDialLayout, pageDialLayout, type SkyBox } from '../dial/dial-layout.ts';
import type { DialArea } from '../dial/use-dial-pointer.ts';

interface Column {
  readonly left: number;
  readonly width: number;
}

interface HintPlace extends Column {
  readonly top: number;
  readonly maxHeight: number;
  /** Which has no room for large letters; there it stands as far below the moon as it can. */
  readonly isOnSky: boolean;
}

/** Where everything on the edit page is, in the dial's own units. */
export interface EditLayout {
  readonly dial: BirthDialLayout;
  readonly height: number;
  readonly bar: DialArea;
  /** Where fingers turn the plate. */
  readonly plate: DialArea;
  readonly captionTop: number;
  readonly captions: Column;
  readonly hint: HintPlace;
  /** For one that would cover the days at the needle. */
  readonly longHint: HintPlace;
  readonly chips: Column & { readonly top: number };
}

/** The page on its screen, whose pixels `scale` of the units make. */
export interface PlacedEditLayout {
  readonly layout: EditLayout;
  readonly scale: number;
  readonly left: number;
  readonly top: number;
  /** How much is free on either side. */
  readonly sideRoom: number;
}

const designWidth = 375;
const designHeight = 812;
const usableHeight = 755;
const barTop = 44;
const barHeight = 48;
const hintOffset = 104;
/** Within the frame of the sky. */
const skyFrame = 10;
/** Above the horizon. */
const hillHeight = 44;
const yearsHeight = 54;
const chipsOffset = 62;
/** Of the letters on the rim, and what else reaches beyond it. */
const rim = 34;

function portraitLayout(dial: BirthDialLayout, height: number, captionTop: number): EditLayout {
  const { sky, plate, years, width } = dial;
  const plateTop = plate.centre.y - plate.radiusY - rim;
  const hintTop = captionTop + hintOffset;
  const whole = { left: 0, width };
  return {
    dial,
    height,
    bar: { left: sky.left - 16, top: barTop, width: sky.width + 32, height: barHeight },
    plate: { ...whole, top: plateTop, height: years.top - plateTop },
    captionTop,
    captions: whole,
    hint: { ...whole, top: hintTop, maxHeight: years.top - 8 - hintTop, isOnSky: false },
    longHint: {
      left: sky.left,
      width: sky.width,
      top: sky.top + skyFrame,
      maxHeight: sky.horizon - hillHeight - skyFrame,
      isOnSky: true,
    },
    chips: { ...whole, top: years.top + chipsOffset },
  };
}

const standardLayout = portraitLayout(pageDialLayout, designHeight, 388);

/** For screens that are wider or higher than a phone: sky and plate take what there is more. */
function stretchedLayout(width: number, height: number): EditLayout {
  if (width <= designWidth + 0.5 && height <= designHeight + 0.5) return standardLayout;
  const { sky, plate, years } = pageDialLayout;
  const skyWidth = Math.min(width - 2 * ((width - designWidth) * 0.15 + 16), 760);
  const more = Math.max(0, height - designHeight);
  const moreSky = Math.min(0.6 * more, Math.max(0, 1.4 * skyWidth - sky.height));
  const skyHeight = sky.height + moreSky;
  const yearsWidth = Math.min(width, 900);
  const dial: BirthDialLayout = {
    width,
    sky: {
      ...sky,
      left: (width - skyWidth) / 2,
      width: skyWidth,
      height: skyHeight,
      horizon: skyHeight - 38,
      moon: { ...sky.moon, x: skyWidth - 64 },
    },
    plate: {
      ...plate,
      centre: { x: width / 2, y: plate.centre.y + more },
      radiusX: clamp((width * plate.radiusX) / designWidth, plate.radiusX, 560),
    },
    years: {
      ...years,
      left: (width - yearsWidth) / 2,
      width: yearsWidth,
      top: years.top + more,
      bottom: years.bottom + more,
    },
  };
  const captionTop = standardLayout.captionTop + moreSky + (more - moreSky) / 2;
  return portraitLayout(dial, height, captionTop);
}

/** The sky on the left, and all of the plate on the right. */
function wideLayout({ width, height }: Size, { top, bottom }: Edges): EditLayout {
  const column = (width - 96) / 2;
  const bandTop = top + 62;
  const band = Math.max(180, height - bottom - 20 - bandTop);
  const diameter = Math.min(520, column - 8, band - 116);
  const skyHeight = Math.min(0.66 * column, band - 150);
  const skyWidth = skyHeight / 0.66;
  const skyTop = bandTop + (band - skyHeight - 142) / 2;
  const plateTop = bandTop + (band - diameter - 116) / 2;
  const radius = diameter / 2;
  const scale = clamp(diameter / 440, 0.6, 1);
  const centre = { x: 1.5 * column + 64, y: plateTop + radius };
  const yearsTop = plateTop + diameter + 20;
  const { plate, years } = pageDialLayout;
  const captionTop = skyTop + skyHeight + 14;
  const hintTop = captionTop + hintOffset;
  const roomForHint = height - bottom - 8 - hintTop;
  const margin = 8;
  // In a narrow sky the names of the hours would touch.
  const letterScale = clamp(skyWidth / 255, 0.8, 1);
  const { moon, branchSize, numeralSize } = pageDialLayout.sky;
  const sky: SkyBox = {
    ...pageDialLayout.sky,
    ...{ left: (column - skyWidth) / 2 + 32, top: skyTop, width: skyWidth, height: skyHeight },
    horizon: skyHeight - 38,
    // High up in a low sky, which hardly has room for the hint below it.
    moon: { ...moon, x: skyWidth - 64, y: clamp(0.2 * skyHeight, 30, moon.y) },
    branchSize: branchSize * letterScale,
    numeralSize: numeralSize * letterScale,
  };
  // On a phone on its side only the sky has room for it.
  const captions = { left: 32, width: column };
  const hint =
    roomForHint < 110
      ? { ...captions, top: skyTop + 4, maxHeight: sky.horizon + 8, isOnSky: true }
      : { ...captions, top: hintTop, maxHeight: roomForHint, isOnSky: false };
  return {
    dial: {
      width,
      sky,
      plate: {
        ...plate,
        ...{ centre, radiusX: radius, radiusY: radius, pinHeight: 54 * scale, scale },
        fadeStart: radius + 8,
        isWhole: true,
      },
      years: {
        ...years,
        left: column + 64,
        width: column,
        top: yearsTop,
        bottom: yearsTop + yearsHeight,
      },
    },
    height,
    bar: { left: 26, top: top + 6, width: width - 42, height: barHeight },
    plate: {
      left: centre.x - radius - margin,
      top: plateTop - margin,
      width: diameter + 2 * margin,
      height: diameter + 2 * margin,
    },
    captionTop,
    captions,
    hint,
    longHint: hint,
    chips: { left: column + 64, width: column, top: yearsTop + chipsOffset },
  };
}

/** Lays the page out for a window, of which notches and bars take the padding. */
export function placeEditLayout(size: Size, padding: Edges, isWide: boolean): PlacedEditLayout {
  if (isWide) {
    const width = Math.max(1, size.width - padding.left - padding.right);
    const layout = wideLayout({ width, height: size.height }, padding);
    return { layout, scale: 1, left: padding.left, top: 0, sideRoom: 0 };
  }
  const { width, height } = size;
  const usable = height - (padding.bottom > 0 ? 13 : 8) - padding.top;
  const scale = Math.min(width / designWidth, usable / usableHeight);
  const isStretched = width >= 500 || height > 2.4 * width;
  const layout = isStretched
    ? stretchedLayout(
        Math.max(designWidth, width / scale),
        Math.max(designHeight, usable / scale + designHeight - usableHeight),
      )
    : standardLayout;
  const left = (width - layout.dial.width * scale) / 2;
  return {
    layout,
    scale,
    left,
    top: padding.top - barTop * scale,
    sideRoom: Math.max(0, left / scale),
  };
}
