/*
 * Paints the frame around a picture that is sent: rounded paper, content from a callback, and a
 * footer with caption and imprint. The footer is painted after the content and so covers whatever
 * reaches into it.
 */
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { cssColor } from '#ui/color/color.ts';
import { layOutParagraph, paintParagraph } from '#ui/text/paragraph.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { cardColors, cardStyles } from '../card/drawing/card-styles.ts';

/** Of every card that is sent to others. */
export const shareCardWidth = 236;
const footerHeight = 38;
const sides = 14;
const radius = 5;

export const shareCardHeight = (contentHeight: number): number => contentHeight + footerHeight;

/** A card for others: what it is about, and below it when that was and who made it. */
export function paintShareCard(
  pen: Pen,
  {
    text,
    caption,
    height,
  }: { readonly text: Text; readonly caption: string; readonly height: number },
  paintContent: () => void,
): void {
  const top = height - footerHeight;
  const styles = cardStyles(languageOfText(text));
  pen.save();
  pen.beginPath();
  pen.roundRect(0, 0, shareCardWidth, height, radius);
  pen.clip();
  pen.fillStyle = cssColor(cardColors.paper);
  pen.fillRect(0, 0, shareCardWidth, height);
  // The content may scale or move the pen. This inner pair undoes that before the footer is
  // painted, while the rounded clip stays until the outer restore.
  pen.save();
  paintContent();
  pen.restore();

  pen.fillStyle = '#f1eadc';
  pen.fillRect(0, top, shareCardWidth, footerHeight);
  pen.fillStyle = 'rgb(165 68 54 / 0.25)';
  pen.fillRect(0, top, shareCardWidth, 1);

  const isMirrored = text.localeName === 'ar';
  const imprint = layOutParagraph({
    text: text('productNamePlain'),
    style: styles.reading(cardColors.cinnabar, 11, { weight: 700, em: 0.3 }),
  });
  // The caption gets what the imprint leaves: beside an imprint 60 wide that is 236 - 28 - 60 - 8
  // = 140.
  const room = shareCardWidth - 2 * sides - imprint.width - 8;
  const words = layOutParagraph(
    { text: caption, style: styles.plain(cardColors.secondary, 10, { em: 0.2, height: 1.3 }) },
    { width: room, maxLines: 2, direction: isMirrored ? 'rtl' : 'ltr' },
  );
  // A block 26 high starts (38 - 26) / 2 = 6 below the footer's upper edge.
  const inMiddle = (blockHeight: number) => top + (footerHeight - blockHeight) / 2;
  // In Arabic the two swap sides. With a room of 140 the caption's box starts at 236 - 14 - 140 =
  // 82 and the imprint at 14.
  const [captionX, imprintX] = isMirrored
    ? [shareCardWidth - sides - room, sides]
    : [sides, shareCardWidth - sides - imprint.width];
  paintParagraph(pen, words, { x: captionX, y: inMiddle(words.height) });
  paintParagraph(pen, imprint, { x: imprintX, y: inMiddle(imprint.height) });
  pen.restore();
}
