/*
 * Draws the back of a paper card onto a canvas pen. The layout brings paragraphs already laid out
 * and sizes counted from the top of their section, while the places say where each section stands
 * and how much of it shows at the moment. paintBack goes from the bottom up: frame, title, note,
 * list, then stamp, photos and seals, so that later parts lie over earlier ones. As shownShare and
 * shownOpacity fall, the list is cut off and fades, the note gets a tinted ground, and stamp and
 * photos fade too.
 */
import { radiansPerDegree } from '#calendar/angles.ts';
import { cssColor } from '#ui/color/color.ts';
import { paintRuledLines } from '#ui/icons/glyph-painters.ts';
import { paintPaperCardFrame, paperCardWidth } from '#ui/icons/paper-painters.ts';
import { inkBlackColor } from '#ui/skin/skin-tones.ts';
import { layOutParagraph, paintParagraph } from '#ui/text/paragraph.ts';
import { appTextStyle, inkTextStyle, type TextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { BackLayout, BackPlaces } from './back-layout.ts';
import { cardColors } from './card-styles.ts';
import type { Box } from './front-layout.ts';
import { paintDateStamp } from './paint-date-stamp.ts';
import { paintCardHeading } from './paint-heading.ts';

const natalSize = 36;
/**
 * Counted from the right and bottom edges, so the seal keeps its corner when the card grows: at a
 * height of 600 its y is 600 - 42 - 36 = 522.
 */
export const natalSealBox = (height: number): Box => ({
  x: paperCardWidth - 112 - natalSize,
  y: height - 42 - natalSize,
  width: natalSize,
  height: natalSize,
});

/**
 * Width and height are those of the picture alone. The margin is the white frame around it and has
 * to equal the 5 by which paintPhoto widens the box.
 */
const photoTile = { width: 54, height: 72, margin: 5, gap: 16 } as const;

/**
 * The picture without its frame. Tiles follow each other at 54 + 10 + 16 = 80, so index 0 starts
 * at x + 5 and index 1 at x + 85.
 */
export const photoTileBox = ({ photosY, x }: BackPlaces, index: number): Box => ({
  x: x + photoTile.margin + index * (photoTile.width + 2 * photoTile.margin + photoTile.gap),
  y: photosY + photoTile.gap + photoTile.margin,
  width: photoTile.width,
  height: photoTile.height,
});

/**
 * Takes the box for a square: its width serves both directions. The tilt is in radians, clockwise
 * when positive.
 */
function paintSealedDisc(
  pen: Pen,
  { x, y, width }: Box,
  { glyph, size, tilt }: { readonly glyph: string; readonly size: number; readonly tilt: number },
): void {
  pen.save();
  // With the origin in the middle of the disc, the glyph turns about that point and can be centred
  // by half its own size.
  pen.translate(x + width / 2, y + width / 2);
  pen.rotate(tilt);
  pen.fillStyle = cssColor(cardColors.cinnabar);
  pen.beginPath();
  pen.arc(0, 0, width / 2, 0, 2 * Math.PI);
  pen.fill();
  const mark = layOutParagraph({
    text: glyph,
    style: inkTextStyle(size, { color: 0xfffbede6, height: 1 }),
  });
  paintParagraph(pen, mark, { x: -mark.width / 2, y: -mark.height / 2 });
  pen.restore();
}

function paintThree(pen: Pen, layout: BackLayout, places: BackPlaces, withSeals: boolean): void {
  const { heading, rows, language, textScale, threeHeight } = layout;
  const { x, width, textX, ringX, threeY, shownShare, shownOpacity } = places;
  // Rings and seals go with the list, so nothing of it is left once it has faded out.
  if (shownOpacity <= 0) return;
  pen.save();
  pen.beginPath();
  // The list is cut from below rather than squeezed: with a threeHeight of 200 and a share of 0.5,
  // the upper 101 units show. The 10 units on either side leave room beyond the card's text
  // column. The clip holds until the last restore.
  pen.rect(x - 10, threeY, width + 20, threeHeight * shownShare + 1);
  pen.clip();
  pen.globalAlpha = shownOpacity;
  pen.save();
  pen.translate(x, threeY);
  paintCardHeading(pen, { width, height: heading.height }, { ...heading, language, textScale });
  pen.restore();
  // The rows count their y from here, below the heading, not from threeY.
  const listY = threeY + heading.height + 8;
  for (const [place, { y, height, band, paragraph, isSealed }] of rows.entries()) {
    paintParagraph(pen, paragraph, { x: textX, y: listY + y + band.textTop });
    // Lines only part the rows, so the last one has none below it.
    if (place < rows.length - 1) {
      pen.fillStyle = cssColor(inkBlackColor(0.08));
      pen.fillRect(x, listY + y + height, width, 1);
    }
    if (!withSeals) continue;
    const seal = { x: ringX, y: listY + y + band.bandTop, width: 28, height: 28 };
    if (isSealed) paintSealedDisc(pen, seal, { glyph: '印', size: 12, tilt: -0.17 });
    else paintRing(pen, seal, 11);
  }
  pen.restore();
}

/**
 * The radius reaches to the outer edge of the line. A stroke lies half on each side of its path,
 * so for 11 the path runs at 11 - 1.3 / 2 = 10.35. The box gives only the centre.
 */
function paintRing(pen: Pen, { x, y, width }: Box, radius: number): void {
  pen.strokeStyle = cssColor(inkBlackColor(0.38));
  pen.lineWidth = 1.3;
  pen.beginPath();
  pen.arc(x + width / 2, y + width / 2, radius - 0.65, 0, 2 * Math.PI);
  pen.stroke();
}

/** While a note is open, its last letters are counted below the lines. */
const counterHeight = 26;

function paintNote(pen: Pen, { note }: BackLayout, places: BackPlaces, withText: boolean): void {
  const { x, width, noteY, noteHeight, shownShare, textX } = places;
  if (shownShare < 1) {
    // The ground grows stronger as the list goes: from nothing at a share of 1 to 20 / 255, about
    // 0.08, at 0.
    pen.fillStyle = `rgb(200 168 106 / ${(20 / 255) * (1 - shownShare)})`;
    pen.beginPath();
    pen.roundRect(x - 6, noteY - 6, width + 12, noteHeight + 12, 8);
    pen.fill();
  }
  pen.save();
  pen.translate(x, noteY);
  // The ruled area gives up room for the counter by degrees: 13 units at a share of 0.5, all 26 at
  // 0.
  paintRuledLines(
    pen,
    { width, height: noteHeight - counterHeight * (1 - shownShare) },
    { color: cssColor(inkBlackColor(0.12)), spacing: note.pitch },
  );
  pen.restore();
  if (!withText) return;
  for (const { paragraph, y } of note.paragraphs)
    paintParagraph(pen, paragraph, { x: textX, y: noteY + y });
}

export interface BackPaint {
  /** Off while the real text field stands there. */
  readonly noteText?: boolean;
  /** Also what the page lays over the card as buttons, for copies of it. */
  readonly complete?: {
    /** Words stand in the place of a photo that isn't there. */
    readonly photos: readonly (CanvasImageSource | string | undefined)[];
    /**
     * The glyph to draw in the seal; without one there is no seal.
     */
    readonly natalSeal?: string | undefined;
    /** How many photos there are besides those that are shown; told to others only. */
    readonly morePhotos?: number;
    /** Off in a picture for others, who can't add any. */
    readonly photoRing?: boolean;
  };
}

const missingStyle = appTextStyle(cardColors.secondary, { size: 9, letterSpacing: 0 });
const moreStyle = appTextStyle(cardColors.paper, { size: 15 });

/**
 * Words wrap 2 units inside the box on both sides. If they are higher than the box, they stick out
 * equally above and below, as nothing clips them here.
 */
function paintInMiddle(pen: Pen, box: Box, text: string, style: TextStyle): void {
  const words = layOutParagraph({ text, style }, { width: box.width - 4, align: 'center' });
  const y = box.y + (box.height - words.height) / 2;
  paintParagraph(pen, words, { x: box.x + 2, y });
}

/** Over the last photo that is shown: how many more there are. */
function paintMorePhotos(pen: Pen, box: Box, count: number): void {
  pen.fillStyle = 'rgb(46 43 38 / 0.42)';
  pen.fillRect(box.x, box.y, box.width, box.height);
  paintInMiddle(pen, box, `+${count}`, moreStyle);
}

/** A photo as it lies in its white frame, cut to fill it. */
function paintPhoto(pen: Pen, box: Box, photo: CanvasImageSource | string | undefined): void {
  pen.save();
  pen.shadowColor = cssColor(inkBlackColor(0.2));
  // Canvas shadows ignore the pen's transform, so they are scaled by hand: at a scale of 2 the
  // blur is 20 and the offset 6. The a of the matrix is the scale only as long as the pen isn't
  // turned.
  pen.shadowBlur = 10 * pen.getTransform().a;
  pen.shadowOffsetY = 3 * pen.getTransform().a;
  pen.fillStyle = 'white';
  pen.fillRect(box.x - 5, box.y - 5, box.width + 10, box.height + 10);
  // Ends the shadow here, or the tint, the words and the picture would cast one as well.
  pen.restore();
  pen.fillStyle = cssColor(inkBlackColor(0.06));
  pen.fillRect(box.x, box.y, box.width, box.height);
  if (typeof photo === 'string') paintInMiddle(pen, box, photo, missingStyle);
  // An image has no natural width before it is loaded or when it is broken. The tint then stays,
  // and the divisions below never meet a zero.
  if (!(photo instanceof HTMLImageElement) || photo.naturalWidth === 0) return;
  const { naturalWidth, naturalHeight } = photo;
  // The larger ratio fills the box both ways, and what is too much is cut equally from two sides.
  // A photo of 400 by 300 in 54 by 72 gets max(0.135, 0.24) = 0.24, so its middle 225 by 300 is
  // drawn, from a left of 87.5.
  const scale = Math.max(box.width / naturalWidth, box.height / naturalHeight);
  const [width, height] = [box.width / scale, box.height / scale];
  const [left, top] = [(naturalWidth - width) / 2, (naturalHeight - height) / 2];
  pen.drawImage(photo, left, top, width, height, box.x, box.y, box.width, box.height);
}

export function paintBack(
  pen: Pen,
  layout: BackLayout,
  places: BackPlaces,
  { noteText = true, complete }: BackPaint = {},
): void {
  const { height, x, titleY, shownOpacity, ringX } = places;
  paintPaperCardFrame(pen, { width: paperCardWidth, height });
  paintParagraph(pen, layout.title, { x, y: titleY });
  paintNote(pen, layout, places, noteText);
  paintThree(pen, layout, places, complete !== undefined);
  pen.save();
  // Holds for all that follows, up to the last restore. paintThree sets the same opacity for
  // itself, as it has restored the pen by now.
  pen.globalAlpha = shownOpacity;
  paintDateStamp(pen, height, layout.words.stamp);
  if (complete) {
    for (const [index, photo] of complete.photos.slice(0, 2).entries())
      paintPhoto(pen, photoTileBox(places, index), photo);
    // Lies over the second tile, so it has to come after the photos. A count of 0 leaves it out.
    if (complete.morePhotos) paintMorePhotos(pen, photoTileBox(places, 1), complete.morePhotos);
    // 22 wide and moved in by 3, it has the same centre as the boxes of 28 at the same ringX in
    // the list, so the rings stand in one column.
    const ring = {
      x: ringX + 3,
      y: places.noteY + layout.note.band.bandTop + 3,
      width: 22,
      height: 22,
    };
    if (complete.photoRing !== false) paintPhotoRing(pen, ring);
    if (complete.natalSeal) {
      const seal = { glyph: complete.natalSeal, size: 12.5, tilt: 8 * radiansPerDegree };
      paintSealedDisc(pen, natalSealBox(height), seal);
    }
  }
  pen.restore();
}

function paintPhotoRing(pen: Pen, box: Box): void {
  paintRing(pen, box, 11);
  const glyph = layOutParagraph({
    text: '影',
    style: inkTextStyle(11, { color: cardColors.faint, height: 1 }),
  });
  paintParagraph(pen, glyph, {
    x: box.x + (box.width - glyph.width) / 2,
    y: box.y + (box.height - glyph.height) / 2,
  });
}
