/*
 * Lays out and paints a birth's calendar signs as a sheet of paper on a share card. drawNatalCard
 * first gathers a list of parts, each with a height and perhaps a paint function, and adds the
 * heights up to size the sheet. Painting then walks the same list and moves the pen down by each
 * height, so a part draws from its own upper left corner and knows nothing of its neighbours. All
 * measures are in paper units until one scale at the start of painting turns them into the card's
 * own.
 */
import { contentLanguageOf } from '#l10n/content-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { directionOf } from '#l10n/locales.ts';
import type { Text } from '#l10n/text.ts';
import {
  languageOfText,
  localizedNayinName,
  localizedNineStarLabel,
  pillarName,
  yearAnimalName,
} from '#l10n/words/calendar-names.ts';
import { type CardStyles, cardColors, cardStyles } from '#reading/card/drawing/card-styles.ts';
import { hexagramsSize, paintHexagrams } from '#reading/card/reveal/hexagram-painter.ts';
import {
  paintShareCard,
  shareCardHeight,
  shareCardWidth,
} from '#reading/share/paint-share-card.ts';
import type { SharePicture } from '#services/sharing/share-item.ts';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { hexagramShortTitle } from '#signs/tables/hexagram-meanings.ts';
import { localizedHexagramName } from '#signs/tables/hexagrams.ts';
import type { NatalChart, NatalHexagram } from '#store/birth/natal-chart.ts';
import { cssColor } from '#ui/color/color.ts';
import { paintNineStarBadge } from '#ui/icons/paint-nine-star.ts';
import {
  goldHeadingStyle,
  paintPaperCardFrame,
  paintSectionHeading,
  paperCardWidth,
} from '#ui/icons/paper-painters.ts';
import { inkBlackColor } from '#ui/skin/skin-tones.ts';
import { layOutParagraph, paintFitted, paintParagraph } from '#ui/text/paragraph.ts';
import type { TextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { type PillarColumn, pillarColumns } from './pillar-columns.ts';

const sides = 32;
const top = 46;
const bottom = 40;
/**
 * The room between the side margins, 64 less than the paper. Parts centre and align themselves
 * within it, since the pen already stands past the left margin when they paint.
 */
const width = paperCardWidth - 2 * sides;
const scale = shareCardWidth / paperCardWidth;
const badgeSize = 60;
/** The hexagrams' bars are 34 wide here. */
const hexagramScale = 34 / 40;

/** A part of the card: how high it is, and how it is drawn from its upper edge on. */
interface Part {
  /**
   * The walk down the card moves on by this much, whatever paint really covers, so a wrong height
   * makes the next part overlap or drift.
   */
  readonly height: number;
  /**
   * Missing for mere space. It may move or scale the pen freely, as the pen's state is saved
   * before and restored after.
   */
  readonly paint?: (pen: Pen) => void;
}

/**
 * Has no paint, so it only pushes the following parts down: gap(30) puts the next one 30 lower.
 */
const gap = (height: number): Part => ({ height });

/**
 * The paragraph is laid out at once and not while painting, because the sheet's height must be
 * known before there is a pen.
 */
function line(text: string, style: TextStyle, align: 'center' | 'left' = 'center'): Part {
  const paragraph = layOutParagraph({ text, style });
  const place = { x: 0, y: 0, width, align };
  return { height: paragraph.height, paint: (pen) => paintFitted(pen, paragraph, place) };
}

function heading(text: Text, words: string): Part {
  const language = languageOfText(text);
  // One and a half times the letter size. If the style names no size, 11.5 is taken, which makes
  // 17.25.
  const height = (goldHeadingStyle(language).size ?? 11.5) * 1.5;
  const paint = (pen: Pen) =>
    paintSectionHeading(pen, { width, height }, { text: words, language });
  return { height, paint };
}

/** What it is about, and at the other end the year of the birth. */
function header(text: Text, chart: NatalChart, styles: CardStyles): Part {
  const title = layOutParagraph({
    text: text('natalTitle'),
    style: styles.reading(cardColors.cinnabar, 13, { height: 1.3, em: 0.3 }),
  });
  const year = layOutParagraph({
    text: joinTexts(text, [
      text('zodiacYearOf', { animal: yearAnimalName(text, chart.zodiac) }),
      text('natalYearPillar', { pillar: pillarName(text, chart.yearPillar) }),
    ]),
    style: styles.plain(cardColors.secondary, 11.5, { height: 1.3, em: 0.12 }),
  });
  // In right-to-left languages the title stands at the right edge and the year at the left.
  const isMirrored = directionOf(text.localeName) === 'rtl';
  // What the title leaves free, less 12 to keep the two texts apart. With a width of 300 and a
  // title of 100 the year gets 188.
  const room = width - title.width - 12;
  return {
    height: title.height + 11,
    paint(pen) {
      paintParagraph(pen, title, { x: isMirrored ? width - title.width : 0, y: 0 });
      // The year has smaller letters than the title, so it is moved down by the difference until
      // both stand on one baseline.
      const y = title.baseline - year.baseline;
      const x = isMirrored ? 0 : width - room;
      paintFitted(pen, year, { x, y, width: room, align: isMirrored ? 'left' : 'right' });
      pen.fillStyle = cssColor(inkBlackColor(0.1));
      // A hairline 10 below the title and 1 high, which ends exactly at the part's height of
      // title.height + 11.
      pen.fillRect(0, title.height + 10, width, 1);
    },
  };
}

function hexagramPair(text: Text, hexagram: NatalHexagram): Part {
  const { primary, changed, movingLines } = hexagram;
  const reading = { lines: hexagramLines(primary.number), movingLines, primary, changed };
  const size = hexagramsSize(reading);
  // The painter's size is in its own units, so it is scaled here just as the pen is below. Both
  // must use the same factor or the name underneath won't sit right.
  return {
    height: size.height * hexagramScale,
    paint(pen) {
      // At -1 the drawing is mirrored, so that the way from the primary hexagram to the changed
      // one follows the reading direction.
      const direction = directionOf(text.localeName) === 'rtl' ? -1 : 1;
      // Centres the pair, and must come before the scaling because it reckons in paper units. With
      // a width of 300 and a scaled pair of 100, the pen starts at 100 and draws rightwards;
      // mirrored it starts at 200 and draws leftwards to 100.
      pen.translate((width - direction * size.width * hexagramScale) / 2, 0);
      pen.scale(direction * hexagramScale, hexagramScale);
      paintHexagrams(pen, reading);
    },
  };
}

function hexagramNames(text: Text, { primary, changed }: NatalHexagram): string {
  const language = languageOfText(text);
  // Readers of Han get the names joined by 之. Others get short titles with an arrow that points
  // the way the language is read.
  if (!readsHan(language))
    return [primary, changed]
      .map((each) => hexagramShortTitle(text, each))
      .join(directionOf(text.localeName) === 'rtl' ? '  ←  ' : '  →  ');
  const content = contentLanguageOf(language);
  return [primary, changed].map((each) => localizedHexagramName(content, each)).join('  之  ');
}

/**
 * Needs at least one column, as Math.max of nothing is -Infinity and would spoil the height of the
 * whole sheet. The caller adds the row only for two columns or more.
 */
const pillarsRow = (columns: readonly PillarColumn[]): Part => ({
  height: Math.max(...columns.map(({ height }) => height)),
  paint(pen) {
    // Each column brings its own x and each row its y, both counted from the upper left corner of
    // this part.
    for (const { x, rows } of columns)
      for (const { paragraph, y } of rows) paintParagraph(pen, paragraph, { x, y });
  },
});

/** Star, nayin and hexagram of a birth on a sheet of paper, and its pillars if they are to be told. */
export function drawNatalCard(
  text: Text,
  chart: NatalChart,
  { withPillars }: { readonly withPillars: boolean },
): SharePicture {
  const styles = cardStyles(languageOfText(text));
  const star = localizedNineStarLabel(text, chart.nineStarName);
  const nayin = localizedNayinName(text, chart.nayin);
  const { hexagram } = chart;
  // Stays empty unless the pillars are asked for, which keeps them out of the spoken text as well
  // as the picture. A single column gets no section of its own, since the header already names the
  // year's pillar.
  const columns = withPillars ? pillarColumns(text, chart, width) : [];
  const parts: readonly Part[] = [
    header(text, chart, styles),
    gap(30),
    {
      height: badgeSize,
      paint(pen) {
        pen.translate((width - badgeSize) / 2, 0);
        paintNineStarBadge(pen, { star: chart.nineStar, size: badgeSize, kind: 'paper' });
      },
    },
    gap(16),
    line(star, styles.reading(cardColors.ink, 30, { weight: 700, height: 1.2, em: 0.14 })),
    gap(12),
    line(
      text('labelValuePair', { label: text('nayinLabel'), value: nayin }),
      styles.plain(cardColors.secondary, 13, { height: 1.4, em: 0.16 }),
    ),
    ...(hexagram
      ? [
          gap(28),
          heading(text, text('natalHexagramLabel')),
          gap(18),
          hexagramPair(text, hexagram),
          gap(18),
          line(
            hexagramNames(text, hexagram),
            styles.reading(cardColors.ink, 24, { weight: 700, height: 1.2, em: 0.12 }),
          ),
        ]
      : []),
    ...(columns.length > 1
      ? [gap(28), heading(text, text('fourPillarsTitle')), gap(14), pillarsRow(columns)]
      : []),
  ];
  // In paper units. Hexagram and pillars add their heights only when present, so the card grows
  // and shrinks with what is known.
  const paperHeight = top + bottom + parts.reduce((sum, part) => sum + part.height, 0);
  const height = shareCardHeight(paperHeight * scale);
  const caption = text('birthSignsTitle');
  return {
    width: shareCardWidth,
    height,
    spoken: joinTexts(text, [
      caption,
      star,
      nayin,
      hexagram && hexagramNames(text, hexagram),
      ...columns.map(({ spoken }) => spoken),
    ]),
    paint(pen) {
      paintShareCard(pen, { text, caption, height }, () => {
        // Comes before the frame and the parts, which are all measured in paper units.
        pen.scale(scale, scale);
        paintPaperCardFrame(pen, { width: paperCardWidth, height: paperHeight });
        pen.translate(sides, top);
        for (const part of parts) {
          // Undoes whatever the part does to the pen. The step down by its height comes after the
          // restore, so that it adds up from part to part.
          pen.save();
          part.paint?.(pen);
          pen.restore();
          pen.translate(0, part.height);
        }
      });
    },
  };
}
