import { clamp } from '#base/numbers.ts';
import type { AppLanguage } from '#l10n/app-language.ts';
import type { Color } from '#ui/color/color.ts';
import { goldHeadingStyle, paintSectionHeading } from '#ui/icons/paper-painters.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { layOutParagraph } from '#ui/text/paragraph.ts';
import type { Pen } from '#ui/text/text-layout.ts';

interface Heading {
  readonly text: string;
  readonly language: AppLanguage;
  readonly textScale: number;
  readonly color: Color;
}

const leastLines = 44;

/** A golden heading that follows the text size as far as its lines still show. */
export function paintCardHeading(
  pen: Pen,
  { width, height }: Size,
  { text, language, textScale, color }: Heading,
): void {
  // To measure it, the page has to be laid out once more.
  const natural = () => layOutParagraph({ text, style: goldHeadingStyle(language) }).width;
  const scale = textScale > 1 ? clamp((width - leastLines) / natural(), 1, textScale) : 1;
  pen.save();
  pen.scale(scale, scale);
  paintSectionHeading(
    pen,
    { width: width / scale, height: height / scale },
    { text, language, color },
  );
  pen.restore();
}
