/*
 * Arranges the known pillars of a birth as equally wide columns, ready to be painted. The column
 * width follows from how many pillars are known. One letter size for the names and one for the
 * nayin are then sought that suit all columns, and each column's three paragraphs are stacked with
 * their offsets.
 */
import { directionOf } from '#l10n/locales.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { languageOfText, localizedNayinName, pillarName } from '#l10n/words/calendar-names.ts';
import { cardColors, cardStyles } from '#reading/card/drawing/card-styles.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import { layOutParagraph, type Paragraph } from '#ui/text/paragraph.ts';
import { serifTextStyle, type TextStyle } from '#ui/text/styles.ts';

/** One pillar with its label above it and its nayin below. */
export interface PillarColumn {
  readonly x: number;
  readonly height: number;
  readonly rows: readonly { readonly paragraph: Paragraph; readonly y: number }[];
  readonly spoken: string;
}

/** The largest size at which the texts pass; the smallest one isn't tried. */
function fittedSize(
  [largest, smallest]: readonly [number, number],
  passes: (size: number) => boolean,
): number {
  let size = largest;
  // Goes down by halves, so [18, 10] tries 18, 17.5 and so on to 10.5, then settles for 10
  // unchecked.
  while (size > smallest && !passes(size)) size -= 0.5;
  return size;
}

const widthOf = (text: string, style: TextStyle) => layOutParagraph({ text, style }).width;

/** Year, month, day and hour side by side, as far as they are known, all letters alike in size. */
export function pillarColumns(
  text: Text,
  { yearPillar, monthPillar, dayPillar, hourPillar }: NatalChart,
  width: number,
): readonly PillarColumn[] {
  const language = languageOfText(text);
  const { plain } = cardStyles(language);
  const labels: readonly FixedMessageKey[] = [
    'yearTitle',
    'monthTitle',
    'dayUnitLabel',
    'pillarHourShort',
  ];
  // Unknown pillars drop out, yet place still counts all four, so each label stays with its own
  // pillar. The order must match that of the labels.
  const known = [yearPillar, monthPillar, dayPillar, hourPillar].flatMap((pillar, place) =>
    pillar
      ? {
          label: text(labels[place]!),
          name: pillarName(text, pillar),
          nayin: localizedNayinName(text, pillar.nayin),
        }
      : [],
  );
  const between = known.length < 4 ? 22 : 16;
  // With a width of 300, four pillars have three gaps of 16 and get 63 each.
  const columnWidth = (width - (known.length - 1) * between) / known.length;

  const nameStyle = (size: number) =>
    serifTextStyle(cardColors.ink, {
      language,
      size,
      weight: 500,
      height: 1.2,
      letterSpacing: 0.08 * size,
    });
  const nayinStyle = (size: number) => plain(cardColors.secondary, size, { height: 1.4 });
  // A name has to fit its column on one line. Its letter spacing shrinks along with the size.
  const nameSize = fittedSize([18, 10], (size) =>
    known.every(({ name }) => widthOf(name, nameStyle(size)) <= columnWidth),
  );
  // A nayin may wrap to three lines, but each single word must fit the column, or it would be
  // broken.
  const nayinSize = fittedSize([11, 7], (size) =>
    known.every(({ nayin }) => {
      const style = nayinStyle(size);
      const { lineCount } = layOutParagraph({ text: nayin, style }, { width: columnWidth });
      return (
        lineCount <= 3 && nayin.split(' ').every((word) => widthOf(word, style) <= columnWidth)
      );
    }),
  );

  const box = { width: columnWidth, align: 'center' } as const;
  // Right-to-left readers find the year at the right, so the places are handed out in reverse.
  const places = directionOf(text.localeName) === 'rtl' ? known.toReversed() : known;
  return places.map(({ label, name, nayin }, place) => {
    const paragraphs = [
      layOutParagraph(
        { text: label, style: plain(cardColors.secondary, 11, { height: 1.4 }) },
        box,
      ),
      layOutParagraph({ text: name, style: nameStyle(nameSize) }, box),
      layOutParagraph({ text: nayin, style: nayinStyle(nayinSize) }, { ...box, maxLines: 6 }),
    ];
    let y = 0;
    const rows = paragraphs.map((paragraph) => {
      const row = { paragraph, y };
      // Leaves 4 between the rows; the last 4 is taken off again for the column's height.
      y += paragraph.height + 4;
      return row;
    });
    const spoken = `${label} ${name}`;
    return { x: place * (columnWidth + between), height: y - 4, rows, spoken };
  });
}
