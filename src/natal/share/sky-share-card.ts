/*
 * Paints a birth's sky, dial, dates and a QR code onto a card of 375 by 760 units. drawSkyCard
 * waits for the brand images and the paper grain, then returns a picture whose paint method does
 * the rest without waiting. Its steps lie over one another from the background up, so their order
 * decides what covers what. Positions are fixed in card units, and steps that change the pen's
 * blend mode, clip or origin put them back for the next one. The grain textures are kept between
 * cards.
 */
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import type { SharePicture } from '#services/sharing/share-item.ts';
import { cssColor } from '#ui/color/color.ts';
import { withOpacity } from '#ui/color/rgb-triple.ts';
import type { SkinScenePalette } from '#ui/skin/scene-palette.ts';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import { layOutParagraph, paintFitted, paintParagraph } from '#ui/text/paragraph.ts';
import { displayTextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { generatePaperGrain } from '#ui/texture/fibre-grain.ts';
import { seededRandom } from '#ui/texture/seeded-random.ts';
import type { BirthDialFrame } from '../dial/birth-dial-frame.ts';
import { dateLine } from '../dial/date-line.ts';
import { pageDialLayout } from '../dial/dial-layout.ts';
import { paintPlate } from '../dial/paint-plate.ts';
import { PlateLetters } from '../dial/plate-letters.ts';
import { paintHourSky } from '../sky/paint-hour-sky.ts';
import { paintSkyLight } from '../sky/paint-sky-glow.ts';
import { loadBrandShareImages, type ShareBrandImages } from './brand-images.ts';
import { paintQrMatrix, qrWidth, sealClearance, sealSize, shareLinkQr } from './share-link-qr.ts';

export const skyCardSize = { width: 375, height: 760 } as const;
const { width, height } = skyCardSize;
const density = 3;
const sky = { left: 16, top: 24, width: 343, height: 284, radius: 26 };
const grainSide = 180;

interface SkyCard {
  /** The dial as it was when somebody asked for the picture. */
  readonly frame: BirthDialFrame;
  readonly text: Text;
  /**
   * Goes to the spoken words as well as the painted date rows, so the two agree about the year.
   */
  readonly hidesYear: boolean;
}

/** The sky somebody was born under, with their dial, the date and a way to the app. */
export async function drawSkyCard({ frame, text, hidesYear }: SkyCard): Promise<SharePicture> {
  // Just the first result is used; the second is awaited so that its work is done before paint can
  // be called.
  const [brand] = await Promise.all([loadBrandShareImages(), generatePaperGrain()]);
  const { palette } = frame.sky;
  return {
    ...skyCardSize,
    spoken: joinTexts(text, [
      text('birthSkyTagline'),
      dateLine(frame, 0, { hidesYear }),
      dateLine(frame, 1, { hidesYear }),
    ]),
    paint(pen) {
      pen.fillStyle = cssColor(withOpacity(frame.background, 1));
      pen.fillRect(0, 0, width, height);
      pen.save();
      // Screen can lighten what lies below but not darken it, and black leaves it as it was. The
      // restore after the glow keeps this mode out of the window and the dial.
      pen.globalCompositeOperation = 'screen';
      paintSkyLight(pen, frame, sky);
      pen.restore();
      paintWindow(pen, frame);
      paintDialArc(pen, frame, text);
      paintDates(pen, frame, text, hidesYear);
      // The grain lies over the sky, the dial and the dates. The footer comes after it, so the QR
      // code and the brand images keep their plain colours.
      paintGrain(pen, palette);
      paintFooter(pen, { palette, text, brand });
    },
  };
}

/**
 * Two saves are nested here: the inner one moves the origin for the sky alone, while the outer one
 * holds the clip until the frame lines are stroked in card coordinates.
 */
function paintWindow(pen: Pen, { sky: scene }: BirthDialFrame): void {
  const { palette } = scene;
  const outline = () => {
    pen.beginPath();
    pen.roundRect(sky.left, sky.top, sky.width, sky.height, sky.radius);
  };
  pen.save();
  outline();
  pen.clip();
  pen.save();
  pen.translate(sky.left, sky.top);
  // A sun that a finger holds is at home in another window.
  const sun = scene.sun && 'onItsWay';
  // The scene is copied with another sun, so the frame itself stays unchanged; where it has no
  // sun, there is none here either.
  paintHourSky(pen, { ...scene, sun, box: pageDialLayout.sky }, density);
  pen.restore();
  // Only the inner half of each line is seen.
  const lines = palette.dark
    ? ([
        [12, 'rgb(0 0 0 / 0.5)'],
        [10, cssColor(palette.deep)],
        [2, 'rgb(240 223 174 / 0.25)'],
      ] as const)
    : ([
        [12, 'rgb(60 48 36 / 0.12)'],
        [10, cssColor(palette.surface)],
        [2, cssColor(palette.line)],
      ] as const);
  // Wide lines come first and narrower ones cover their middle. With the outer half clipped away,
  // widths 12, 10 and 2 reach 6, 5 and 1 units inwards. The outline is traced anew because the sky
  // may have left another path, and restore does not bring a path back.
  for (const [lineWidth, color] of lines) {
    outline();
    pen.lineWidth = lineWidth;
    pen.strokeStyle = color;
    pen.stroke();
  }
  pen.restore();
}

/**
 * The band ends at 398 + 230 = 628, right where the footer's rule is drawn.
 */
const arcBand = { top: 398, height: 230 };

/** The far half of the dial, which dissolves towards the footer. */
function paintDialArc(pen: Pen, { plate, sky: { palette } }: BirthDialFrame, text: Text): void {
  // The arc needs a canvas of its own, since the erasing below would otherwise cut through the
  // card's background too. At density 3 it has 1125 by 690 pixels.
  const arc = document.createElement('canvas');
  arc.width = width * density;
  arc.height = arcBand.height * density;
  const arcPen = arc.getContext('2d')!;
  arcPen.scale(density, density);
  const letters = new PlateLetters(text, palette, pageDialLayout.plate.scale, density);
  // The plate is drawn at its place in the page layout, moved up by 470: its y of 470 is the top
  // of this canvas and appears at 398 on the card, 72 higher.
  arcPen.translate(0, -72 - arcBand.top);
  paintPlate(
    arcPen,
    { ...plate, layout: pageDialLayout.plate, edges: { left: 0, right: width } },
    letters,
  );
  letters.close();
  // From here on, what is painted takes away: the opacity of the fill decides how much of the
  // plate goes. With the same shift in force, the fade runs from 664 to 698, which is 592 to 626
  // on the card, and so is complete just above the footer's rule.
  arcPen.globalCompositeOperation = 'destination-out';
  const foot = arcPen.createLinearGradient(0, 664, 0, 698);
  foot.addColorStop(0, 'rgb(0 0 0 / 0)');
  foot.addColorStop(1, 'rgb(0 0 0)');
  arcPen.fillStyle = foot;
  arcPen.fillRect(0, 664, width, 200);
  pen.drawImage(arc, 0, arcBand.top, width, arcBand.height);
}

function paintDates(pen: Pen, frame: BirthDialFrame, text: Text, hidesYear: boolean): void {
  const language = languageOfText(text);
  const { palette } = frame.sky;
  // Spacing grows with the letters: at size 30 it is 1.8 units for CJK languages and 0.6 for
  // others.
  const em = isCjkLanguage(language) ? 0.06 : 0.02;
  const rows = [
    { place: 0, size: 30, color: palette.accent, middle: 339 },
    { place: 1, size: 17, color: palette.text, middle: 375 },
  ] as const;
  for (const { place, size, color, middle } of rows) {
    const words = dateLine(frame, place, { hidesYear });
    const style = displayTextStyle(color, {
      language,
      size,
      height: 1.2,
      letterSpacing: em * size,
    });
    const paragraph = layOutParagraph({ text: words, style });
    // Rows are placed by their middle, so a font with another line height does not push them off
    // centre.
    const y = middle - paragraph.height / 2;
    paintFitted(pen, paragraph, { x: sky.left, y, width: sky.width, align: 'center' });
  }
}

/**
 * One texture for dark skins and one for light, made when first needed and used again for later
 * cards.
 */
const grains = new Map<boolean, HTMLCanvasElement>();

function shareGrainTexture(isDark: boolean): HTMLCanvasElement {
  const known = grains.get(isDark);
  if (known) return known;
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = grainSide;
  const pen = canvas.getContext('2d')!;
  const pixels = pen.createImageData(grainSide, grainSide);
  // The fixed seed gives both textures the same pattern of grains; only their colours differ.
  const random = seededRandom(11);
  for (let at = 0; at < pixels.data.length; at += 4) {
    const grey = 255 * random();
    // Dark skins get neutral grey. Light ones get a warm tone: for a grey of 0 it is 160, 150,
    // 140, and for 255 it is 249, 221, 191 after rounding.
    const color = isDark
      ? [grey, grey, grey]
      : [0.35 * grey + 160, 0.28 * grey + 150, 0.2 * grey + 140];
    pixels.data.set([...color.map(Math.round), 255], at);
  }
  pen.putImageData(pixels, 0, 0);
  grains.set(isDark, canvas);
  return canvas;
}

function paintGrain(pen: Pen, { dark }: SkinScenePalette): void {
  pen.save();
  pen.globalCompositeOperation = dark ? 'overlay' : 'multiply';
  pen.globalAlpha = dark ? 0.05 : 0.14;
  pen.fillStyle = pen.createPattern(shareGrainTexture(dark), 'repeat')!;
  pen.fillRect(0, 0, width, height);
  pen.restore();
}

interface Footer {
  readonly palette: SkinScenePalette;
  readonly text: Text;
  readonly brand: ShareBrandImages;
}

/**
 * The right edge, 255 + 96 = 351, meets the end of the footer's rule at 24 + 327, and the bottom
 * edge leaves 24 units of the card free.
 */
const tile = { left: 255, top: 640, size: 96, radius: 12 };

function paintFooter(pen: Pen, { palette, text, brand }: Footer): void {
  pen.fillStyle = cssColor(palette.line);
  pen.fillRect(24, 628, 327, 1);
  const lockup = palette.dark ? brand.whiteLockup : brand.inkLockup;
  pen.drawImage(lockup, 24, 650, 338 / 3, 48);
  const language = languageOfText(text);
  const tagline = layOutParagraph(
    {
      text: text('birthSkyTagline'),
      style: displayTextStyle(palette.textWashStrong, { language, size: 12, letterSpacing: 0.6 }),
    },
    { width: tile.left - 36, maxLines: 2 },
  );
  paintParagraph(pen, tagline, { x: 24, y: 706 });

  // The same colour fills the tile and the disc behind the seal, so the seal seems to stand in a
  // gap of the code. On dark skins the tile stays light to set off the code.
  const ground = palette.dark ? '#f3ece0' : cssColor(palette.surface);
  pen.beginPath();
  pen.roundRect(tile.left, tile.top, tile.size, tile.size, tile.radius);
  pen.fillStyle = ground;
  pen.fill();
  if (!palette.dark) {
    pen.strokeStyle = cssColor(palette.line);
    pen.lineWidth = 1;
    pen.stroke();
  }
  const margin = (tile.size - qrWidth) / 2;
  pen.save();
  pen.translate(tile.left + margin, tile.top + margin);
  paintQrMatrix(pen, shareLinkQr());
  pen.beginPath();
  // The disc hides the middle of the code, so reading it relies on the code's error correction. A
  // larger clearance costs more of that reserve.
  pen.arc(qrWidth / 2, qrWidth / 2, sealClearance, 0, 2 * Math.PI);
  pen.fillStyle = ground;
  pen.fill();
  const corner = (qrWidth - sealSize) / 2;
  pen.drawImage(brand.seal, corner, corner, sealSize, sealSize);
  pen.restore();
}
