/** Where everything on the birth dial is, in units of a design 375 wide. */
export interface BirthDialLayout {
  readonly width: number;
  readonly sky: SkyBox;
  readonly plate: PlateLayout;
  readonly years: YearStripLayout;
}

export interface SkyBox {
  readonly left: number;
  readonly top: number;
  readonly width: number;
  readonly height: number;
  /** From the top of the sky. */
  readonly horizon: number;
  readonly radius: number;
  readonly sunRadius: number;
  readonly moon: { readonly x: number; readonly y: number; readonly radius: number };
  /** From the horizon down to the names of the double-hours. */
  readonly labelOffset: number;
  readonly branchSize: number;
  readonly numeralSize: number;
}

export interface PlateLayout {
  readonly centre: { readonly x: number; readonly y: number };
  /** Half the width and half the height of the ellipse as which the plate is seen. */
  readonly radiusX: number;
  readonly radiusY: number;
  readonly pinHeight: number;
  /** Of letters, shadows and the pin. */
  readonly scale: number;
  /** How far below its centre the plate begins to dissolve. */
  readonly fadeStart: number;
  /** All of the plate is to be seen, so nothing fades towards its far end. */
  readonly isWhole: boolean;
}

export interface YearStripLayout {
  readonly left: number;
  readonly width: number;
  readonly top: number;
  readonly bottom: number;
  readonly pixelsPerYear: number;
  readonly numeral: YearLine;
  /** The sexagenary name below it. */
  readonly name: YearLine;
}

export interface YearLine {
  readonly size: number;
  /** From the top of the strip. */
  readonly middle: number;
}

const middle = 187.5;

/** For a page of its own, 812 high. */
export const pageDialLayout: BirthDialLayout = {
  width: 375,
  sky: {
    ...{ left: 16, top: 96, width: 343, height: 284, horizon: 246, radius: 26 },
    sunRadius: 22,
    moon: { x: 279, y: 58, radius: 18 },
    ...{ labelOffset: 25, branchSize: 13, numeralSize: 9.5 },
  },
  plate: {
    centre: { x: middle, y: 660 },
    ...{ radiusX: 300, radiusY: 150, pinHeight: 54, scale: 1, fadeStart: 22, isWhole: false },
  },
  years: {
    ...{ left: 0, width: 375, top: 690, bottom: 744, pixelsPerYear: 72 },
    ...{ numeral: { size: 22, middle: 17 }, name: { size: 11, middle: 40 } },
  },
};

/** For the sheet, 546 high. */
export const sheetDialLayout: BirthDialLayout = {
  width: 375,
  sky: {
    ...{ left: 16, top: 74, width: 343, height: 160, horizon: 134, radius: 20 },
    sunRadius: 16,
    moon: { x: 295, y: 34, radius: 13 },
    ...{ labelOffset: 18, branchSize: 12, numeralSize: 9.5 },
  },
  plate: {
    centre: { x: middle, y: 436 },
    ...{ radiusX: 260, radiusY: 120, pinHeight: 40, scale: 0.87, fadeStart: 16, isWhole: false },
  },
  years: {
    ...{ left: 0, width: 375, top: 446, bottom: 494, pixelsPerYear: 64 },
    ...{ numeral: { size: 20, middle: 16 }, name: { size: 10, middle: 37 } },
  },
};
