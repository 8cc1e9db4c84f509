/*
 * Paints sixty fields with their letters, the nayin names around them, the twelve branches within
 * and a square of nine stars in the middle. The constructor prepares the letters as stamps, keyed
 * by kind, color and text, and the paint methods must build the same keys. On each frame `paint`
 * lays down circles, glow and fields, then the letters, the square and the pointer. Angles, scales
 * and bulges come from the pose, what stands out from the ring's data. Lengths are in ring units,
 * which the look's unit turns into pixels.
 */
import { clamp } from '#base/numbers.ts';
import { radiansPerDegree } from '#calendar/angles.ts';
import { nineStarShortName } from '#calendar/nine-stars.ts';
import { branches, nayinNames, stems, zodiacAnimals } from '#calendar/sexagenary.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { convertHanScript } from '#l10n/names/han-script.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import { atOpacity, type Color } from '#ui/color/color.ts';
import { nineStarPalette } from '#ui/skin/nine-star-palette.ts';
import { type SkinTones, skinTones } from '#ui/skin/skin-tones.ts';
import { baseSkinKind } from '#ui/skin/skins.ts';
import { letterDrawing, type StampDrawing, StampSheet } from '#ui/text/stamp-sheet.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { drawPicture, ScenePictureHost } from '#ui/texture/picture-host.ts';
import {
  moveOnto,
  PathsByLook,
  paintGlow,
  paintPointer,
  type RingLook,
  type RingPainter,
  strokeCircle,
  xOn,
  yOn,
} from './ring-drawing.ts';
import type { RingPose } from './ring-pose.ts';

/** What the ring shows of the user's birth. */
export type BirthPillars = Pick<
  NatalChart,
  'yearPillar' | 'monthPillar' | 'dayPillar' | 'hourPillar' | 'nineStar'
>;

/**
 * Any of nayin, branch or star, even 0, puts the ring into reading: other ink letters turn pale
 * and the chosen pair is no longer bright.
 */
export interface NatalRing {
  /** The chosen pair, 0 for 甲子. */
  readonly pair: number;
  readonly birth?: BirthPillars | undefined;
  /** What one reads about stands out: a nayin (0 to 29), a branch (0 to 11) or a star (1 to 9). */
  readonly nayin?: number | undefined;
  readonly branch?: number | undefined;
  readonly star?: number | undefined;
}

/** From the top to the bottom row: three numbers in a line always make fifteen. */
export const starSquare = [4, 9, 2, 3, 5, 7, 8, 1, 6] as const;
export const starCell = 38;
/**
 * Half of it is 57, so the corners lie about 81 from the centre, well within the inner circle at
 * 100.
 */
const squareSide = 3 * starCell;

const sizes = { band: 9, branch: 12.5, animal: 8.2 } as const;
const nayinSize = 7.6;
/**
 * `archedDrawing` bends a name by this radius and `#paintNayin` puts it there; with two different
 * values the letters would not follow the rim.
 */
const nayinRadius = 167;
type LetterKind = keyof typeof sizes;
type LetterColor = 'accentBright' | 'accent' | 'seal' | 'ink';

/** The sixty pairs of stem and branch around the twelve branches and the nine stars. */
export class NatalRingPainter implements RingPainter<NatalRing> {
  readonly #look: RingLook;
  readonly #tones: SkinTones;
  readonly #letters: StampSheet<string>;
  /**
   * In the script of the content language already, and in this form part of the stamps' keys.
   */
  readonly #animals: readonly string[];
  readonly #square = new ScenePictureHost();

  constructor(look: RingLook) {
    const { skin, unit, pixelRatio } = look;
    this.#look = look;
    this.#tones = skinTones(skin);
    this.#animals = zodiacAnimals.map(this.#written);
    const drawings = new Map<string, StampDrawing>();
    // A stamp has its color baked in, so each letter is made once for each color that painting may
    // ask for. Opacity is set later, by the pen.
    const add = (kind: LetterKind, letters: Iterable<string>, colors: readonly LetterColor[]) => {
      const weight = kind === 'branch' ? 500 : 400;
      for (const letter of letters)
        for (const color of colors) {
          const drawing = letterDrawing(letter, skin[color], sizes[kind] * unit, { weight });
          drawings.set(`${kind}${color}${letter}`, drawing);
        }
    };
    add('band', [...stems, ...branches], ['accentBright', 'seal', 'ink']);
    for (const name of nayinNames)
      for (const color of ['accentBright', 'seal', 'ink'] as const) {
        // The picture shows the converted name while the key keeps the plain one, which is what
        // `#paintNayin` has at hand.
        const drawing = archedDrawing(this.#written(name), skin[color], unit);
        drawings.set(`nayin${color}${name}`, drawing);
      }
    add('branch', branches, ['accentBright', 'seal', 'ink']);
    add('animal', this.#animals, ['accent', 'seal', 'ink']);
    this.#letters = new StampSheet(drawings, pixelRatio);
  }

  /**
   * An arrow function in a field, so that `map` can take it without losing `this`. It reads
   * `#look`, which the constructor therefore sets before the first call.
   */
  readonly #written = (name: string): string =>
    convertHanScript(contentLanguageOf(this.#look.language), name);

  close(): void {
    this.#letters.close();
    this.#square.drop();
  }

  paint(pen: Pen, pose: RingPose, ring: NatalRing): void {
    const { skin, secondaryInk, dividerColor } = this.#tones;
    const band = pose.layerScale('band');
    const inner = pose.layerScale('inner');
    strokeCircle(pen, 131 * band, secondaryInk, 1);
    strokeCircle(pen, 157 * band, secondaryInk, 1);
    strokeCircle(pen, 100 * inner, dividerColor, 0.6);
    strokeCircle(pen, 126 * inner, dividerColor, 0.6);
    if (pose.pressGlow > 0.002) {
      const { pressAngle: angle, pressGlow } = pose;
      paintGlow(pen, xOn(144 * band, angle), yOn(144 * band, angle), 30, skin.accent, pressGlow);
    }
    this.#paintFields(pen, pose, ring);
    this.#paintPairs(pen, pose, ring);
    this.#paintNayin(pen, pose, ring);
    this.#paintBranches(pen, pose, ring);
    this.#paintSquare(pen, pose, ring);
    // Takes nothing from the pose, so it stays in its place while the ring turns, and comes last
    // to lie on top.
    paintPointer(pen, skin.accent, { from: 178.5, to: 171.5, width: 9 });
  }

  /** The ground, the lines and the frames, below all letters. */
  #paintFields(pen: Pen, pose: RingPose, { pair, birth, nayin, branch, star }: NatalRing): void {
    const { light, skin, dividerColor } = this.#tones;
    const [low, high] = [131 * pose.layerScale('band'), 157 * pose.layerScale('band')];
    const paths = new PathsByLook();
    const isReading = hasFocus({ nayin, branch, star });
    const dividers = paths.line(dividerColor, 0.6);
    const ticks = paths.line(atOpacity(skin.accent, light ? 0.7 : 0.6), 1);
    const rim = pose.layerAngle('rim');
    // Each field is 6 degrees wide with its middle at 6 * index plus the ring's angle: at an angle
    // of -60, pair 10 stands at the top.
    for (let index = 0; index < 60; index++) {
      const angle = 6 * index + pose.angle;
      const addField = (opacity: number) =>
        addSector(paths.area(atOpacity(skin.accent, opacity)), low + 1, high - 1, angle, 3);
      // Two neighbours share a nayin: pairs 8 and 9 both give 4. The chosen pair gets no ground if
      // it is the birth year's, which has a frame already.
      if (index >> 1 === nayin) addField(light ? 0.16 : 0.2);
      else if (index === pair && !isReading && index !== birth?.yearPillar.index)
        addField(light ? 0.14 : 0.16);
      const bulge = pose.bulgeAt(angle);
      if (bulge > 0.02) addField(Math.min(1, bulge) * 0.12);
      // The outer end leans by the whole tilt and the inner one by 0.3 of it, so at a tilt of 6
      // degrees they move by 6 and 1.8. The letters in `#paintPairs` lean by amounts in between.
      addSpoke(
        dividers,
        low,
        angle - 3 + 0.3 * pose.tiltDegrees,
        high,
        angle - 3 + pose.tiltDegrees,
      );
      // One tick for every two fields, at the borders of the nayin names: for the first name at -3
      // and 9 degrees from the rim's angle, with the name itself at 3.
      if (index % 2 === 0) addSpoke(ticks, 158, 6 * index + rim - 3, 163, 6 * index + rim - 3);
    }
    if (birth) {
      const frame = paths.line(skin.seal, 1.4);
      // The inset of 0.8 keeps the frame, which is 1.4 wide and so reaches 0.7 to either side,
      // within the circles of the band.
      addSector(frame, low + 0.8, high - 0.8, 6 * birth.yearPillar.index + pose.angle, 3);
      const dots = paths.area(skin.seal);
      for (const pillar of [birth.monthPillar, birth.dayPillar, birth.hourPillar]) {
        // A pillar that is missing gets no dot.
        if (!pillar) continue;
        const angle = 6 * pillar.index + pose.angle + 2.35;
        const [x, y] = [xOn(high - 2.8, angle), yOn(high - 2.8, angle)];
        // Starts a path of its own at the point where the arc begins; otherwise a line would join
        // each dot to the one before.
        dots.moveTo(x + 1.7, y);
        dots.arc(x, y, 1.7, 0, 2 * Math.PI);
      }
    }
    const inner = pose.layerScale('inner');
    const turned = pose.layerAngle('inner');
    for (let index = 0; index < 12; index++) {
      const angle = 30 * index + turned;
      addSpoke(dividers, 100 * inner, angle - 15, 126 * inner, angle - 15);
      if (index === branch) {
        const field = paths.area(atOpacity(skin.accent, light ? 0.16 : 0.2));
        addSector(field, 100 * inner + 1, 126 * inner - 1, angle, 15);
      }
    }
    paths.draw(pen);
  }

  #paintPairs(pen: Pen, pose: RingPose, ring: NatalRing): void {
    const { light } = this.#tones;
    const isReading = hasFocus(ring);
    const band = pose.layerScale('band');
    const press = this.#pressOn(pen);
    for (let index = 0; index < 60; index++) {
      const angle = 6 * index + pose.angle;
      const bulge = pose.bulgeAt(angle);
      // Bright wins over seal, so the birth year's own pair loses its seal color while it is the
      // chosen one or its nayin is read about.
      const isBright = index >> 1 === ring.nayin || (index === ring.pair && !isReading);
      const color = isBright
        ? 'accentBright'
        : index === ring.birth?.yearPillar.index
          ? 'seal'
          : 'ink';
      // On a light skin a bulge of 0.5 gives 0.78 + 0.1 = 0.88. A negative bulge doesn't make the
      // letter paler, and a large one stops at 1.
      const ink = isReading ? 0.28 : clamp((light ? 0.78 : 0.72) + 0.2 * Math.max(0, bulge), 0, 1);
      const opacity = color === 'ink' ? ink : 1;
      // The stem moves out by all of this and the branch by 0.6 of it, so the two also part: a
      // bulge of 1 puts them at 155.4 and 142.24.
      const push = pose.pushesOut ? 5.4 * bulge : 0;
      const lean = pose.tiltDegrees;
      // Stems repeat after ten and branches after twelve, so pair 13 has stem 3 and branch 1, and
      // a combination returns after sixty.
      const stem = `band${color}${stems[index % 10]}`;
      const branch = `band${color}${branches[index % 12]}`;
      press(stem, 150 * band + push, angle + 0.6 * lean, opacity);
      press(branch, 139 * band + 0.6 * push, angle + 0.3 * lean, opacity);
    }
    press.end();
  }

  #paintNayin(pen: Pen, pose: RingPose, ring: NatalRing): void {
    const isReading = hasFocus(ring);
    const rim = pose.layerAngle('rim');
    const press = this.#pressOn(pen);
    nayinNames.forEach((name, nayin) => {
      const isOwn = ring.birth?.yearPillar.nayin === name;
      const isBright = nayin === ring.nayin;
      // While one reads, the user's own nayin falls back to ink, unlike the own pair and branch,
      // which keep their seal color.
      const color = isBright ? 'accentBright' : isOwn && !isReading ? 'seal' : 'ink';
      const ink = isReading ? 0.22 : this.#tones.light ? 0.55 : 0.45;
      const angle = 12 * nayin + rim + 3;
      press(`nayin${color}${name}`, nayinRadius, angle, color === 'ink' ? ink : 1);
    });
    press.end();
  }

  #paintBranches(pen: Pen, pose: RingPose, ring: NatalRing): void {
    const isReading = hasFocus(ring);
    const inner = pose.layerScale('inner');
    const turned = pose.layerAngle('inner');
    const ink = isReading ? 0.26 : this.#tones.light ? 0.82 : 0.78;
    const press = this.#pressOn(pen);
    branches.forEach((branch, index) => {
      const angle = 30 * index + turned;
      // The chosen pair lights up its branch too: pair 13 lights branch 1.
      const isBright = index === ring.branch || (index === ring.pair % 12 && !isReading);
      const isOwn = ring.birth?.yearPillar.branch === branch;
      const color = isOwn ? 'seal' : 'ink';
      const opacityOf = (inkOpacity: number) => (isBright || isOwn ? 1 : inkOpacity);
      press(
        `branch${isBright ? 'accentBright' : color}${branch}`,
        117 * inner,
        angle,
        opacityOf(ink),
      );
      // Bright animals are in the plain accent, the one they have a stamp for; `accentBright`
      // would give a key that isn't on the sheet.
      const animal = `animal${isBright ? 'accent' : color}${this.#animals[index]}`;
      press(animal, 106 * inner, angle, opacityOf(isReading ? 0.2 : 0.45));
    });
    press.end();
  }

  /** Stamps letters on circles, their feet towards the centre. */
  #pressOn(pen: Pen) {
    // Each letter is placed from this same transform, so that turns and moves don't add up from
    // one to the next.
    const base = pen.getTransform();
    // Stamps are made in pixels and the pen counts in ring units, so they are scaled back: at a
    // unit of 2 a branch of 12.5 is drawn at 25 and stamped at half its size.
    const scale = 1 / this.#look.unit;
    const press = (letter: string, radius: number, angle: number, opacity: number) => {
      moveOnto(pen, base, radius, angle, angle, scale);
      pen.globalAlpha = opacity;
      this.#letters.stamp(pen, letter);
    };
    // To be called after the last letter, or its transform and opacity would carry over to
    // whatever is painted next.
    const end = () => {
      pen.setTransform(base);
      pen.globalAlpha = 1;
    };
    return Object.assign(press, { end });
  }

  /** The stars fade together, so they are one picture. */
  #paintSquare(pen: Pen, pose: RingPose, ring: NatalRing): void {
    const { unit, pixelRatio } = this.#look;
    const isReading = hasFocus(ring);
    // Two more units on each side, so that the outer grid lines aren't cut in half at the edge of
    // the picture.
    const side = squareSide + 4;
    // The list names what the picture depends on. If `#drawStars` comes to read more of the ring,
    // that must join the list, or an outdated picture may stay.
    const picture = this.#square.picture([isReading, ring.star, ring.birth?.nineStar], () =>
      drawPicture({ width: side, height: side }, unit * pixelRatio, (pen) => {
        pen.translate(side / 2, side / 2);
        this.#drawStars(pen, ring, isReading);
      }),
    );
    // Emphasis changes just the size and opacity of the finished picture, so a press needs no new
    // drawing.
    const shown = side * pose.layerScale('center');
    pen.globalAlpha = 1 - 0.15 * pose.layerEmphasis('center');
    pen.drawImage(picture, -shown / 2, -shown / 2, shown, shown);
    pen.globalAlpha = 1;
  }

  #drawStars(pen: Pen, { birth, star: highlighted }: NatalRing, isReading: boolean): void {
    const { light, skin, dividerColor } = this.#tones;
    const palette = nineStarPalette(baseSkinKind(skin));
    const paths = new PathsByLook();
    const half = squareSide / 2;
    starSquare.forEach((star, place) => {
      // Places run along the rows from the top left, with the origin in the middle of the square.
      // Place 5 is column 2 of row 1, so star 7 has its corner at 19, -19.
      const x = (place % 3) * starCell - half;
      const y = Math.floor(place / 3) * starCell - half;
      const isOwn = star === birth?.nineStar;
      const ground = isOwn
        ? atOpacity(skin.seal, 0.18)
        : star === highlighted
          ? atOpacity(skin.accent, light ? 0.16 : 0.2)
          : undefined;
      // Half a unit free on each side of the cell of 38 leaves room for the grid lines.
      if (ground !== undefined) paths.area(ground).rect(x + 0.5, y + 0.5, 37, 37);
      const dot = paths.area(atOpacity(palette[star - 1]!.numeral, isReading ? 0.4 : 0.95));
      dot.moveTo(x + 21.6, y + 12);
      dot.arc(x + 19, y + 12, 2.6, 0, 2 * Math.PI);
    });
    for (const [line, at] of [-half, -half + starCell, half - starCell, half].entries()) {
      const grid = paths.line(dividerColor, line % 3 === 0 ? 1 : 0.6);
      grid.moveTo(-half, at);
      grid.lineTo(half, at);
      grid.moveTo(at, -half);
      grid.lineTo(at, half);
    }
    // Before the names, which go straight to the pen and have to lie above the grounds.
    paths.draw(pen);
    const ink = atOpacity(skin.ink, isReading ? 0.3 : light ? 0.75 : 0.7);
    starSquare.forEach((star, place) => {
      const color =
        star === birth?.nineStar ? skin.seal : star === highlighted ? skin.accentBright : ink;
      // The size isn't multiplied by the unit here, as the pen of this picture already counts in
      // ring units.
      const name = letterDrawing(this.#written(nineStarShortName(star)), color, 10);
      pen.save();
      pen.translate(
        (place % 3) * starCell - half + 19,
        Math.floor(place / 3) * starCell - half + 26,
      );
      name.draw(pen);
      pen.restore();
    });
  }
}

/** A name of three characters that follows the rim. */
function archedDrawing(name: string, color: Color, unit: number): StampDrawing {
  const letters = [...name].map((letter) => letterDrawing(letter, color, nayinSize * unit));
  return {
    width: 3.4 * nayinSize * unit,
    height: 1.6 * nayinSize * unit,
    draw(pen) {
      const base = pen.getTransform();
      letters.forEach((letter, place) => {
        // The letters spread evenly around the middle: three of them stand at -2.35, 0 and 2.35
        // degrees.
        const angle = (place - (letters.length - 1) / 2) * 2.35;
        pen.setTransform(base);
        // Moves the origin down to where the ring's centre would be. Going out again by the same
        // radius brings a letter at angle 0 back to the middle of the stamp, and the others onto
        // the arc beside it.
        pen.translate(0, nayinRadius * unit);
        moveOnto(pen, pen.getTransform(), nayinRadius * unit, angle, angle, 1);
        letter.draw(pen);
      });
    },
  };
}

/**
 * Compares with undefined because nayin 0 and branch 0 are real choices.
 */
const hasFocus = ({ nayin, branch, star }: Pick<NatalRing, 'nayin' | 'branch' | 'star'>): boolean =>
  nayin !== undefined || branch !== undefined || star !== undefined;

function addSpoke(
  path: Path2D,
  from: number,
  fromAngle: number,
  to: number,
  toAngle: number,
): void {
  path.moveTo(xOn(from, fromAngle), yOn(from, fromAngle));
  path.lineTo(xOn(to, toAngle), yOn(to, toAngle));
}

/** A field between two circles, so wide to either side of an angle. */
function addSector(path: Path2D, low: number, high: number, angle: number, half: number): void {
  // Canvas arcs count from the right and ring angles from the top, hence the 90: a field at 0 with
  // a half width of 3 runs from -93 to -87 degrees.
  const start = (angle - half - 90) * radiansPerDegree;
  const end = (angle + half - 90) * radiansPerDegree;
  path.moveTo(xOn(high, angle - half), yOn(high, angle - half));
  path.arc(0, 0, high, start, end);
  // Backwards along the inner circle, so that both arcs and the straight sides form one outline.
  path.arc(0, 0, low, end, start, true);
  path.closePath();
}
