import { graphemes } from '#base/graphemes.ts';
import type { Color } from '#ui/color/color.ts';
import { sharedGlyphLayout } from '#ui/text/glyph-cache.ts';
import type { Pen } from '#ui/text/text-layout.ts';

/** A piece of a title that is written from top to bottom. */
export interface VerticalTitleRun {
  readonly text: string;
  readonly size: number;
  readonly weight: number;
  readonly color: Color;
  /** The space below each character, as a share of the size. */
  readonly em: number;
}

/** Marks as they are written between characters that stand under one another. */
const verticalPunctuation = new Map<string, string>([
  ...pairs('，、。：；！？', '︐︑︒︓︔︕︖'),
  ...pairs('（）「」《》', '︵︶﹁﹂︽︾'),
  ...pairs('—…', '︱︙'),
]);

function pairs(marks: string, forms: string): [string, string][] {
  return Array.from(marks, (mark, place) => [mark, forms.charAt(place)]);
}

export interface VerticalTitleGlyph extends Omit<VerticalTitleRun, 'em'> {
  readonly top: number;
}

export interface VerticalTitle {
  readonly height: number;
  readonly glyphs: readonly VerticalTitleGlyph[];
}

/** A short word of another script stands upright in the space of one character. */
const charactersOf = (text: string): readonly string[] =>
  /^[a-z]{1,2}$/i.test(text) ? [text] : graphemes(text);

export function layOutVerticalTitle(runs: readonly VerticalTitleRun[]): VerticalTitle {
  let height = 0;
  const glyphs = runs.flatMap(({ text, em, ...look }) =>
    charactersOf(text).map((character) => {
      const top = height;
      height += look.size * (1 + em);
      return { ...look, text: verticalPunctuation.get(character) ?? character, top };
    }),
  );
  return { height, glyphs };
}

interface VerticalTitlePlace {
  readonly centerX: number;
  readonly top: number;
  /** A title that is higher shrinks. */
  readonly maxHeight: number;
}

export function paintVerticalTitle(
  pen: Pen,
  { height, glyphs }: VerticalTitle,
  { centerX, top, maxHeight }: VerticalTitlePlace,
): void {
  const scale = Math.min(1, maxHeight / height);
  pen.save();
  pen.translate(centerX, top);
  pen.scale(scale, scale);
  for (const { text, color, size, weight, top: glyphTop } of glyphs) {
    const glyph = sharedGlyphLayout(text, color, size, { weight });
    glyph.paint(pen, -glyph.width / 2, glyphTop);
  }
  pen.restore();
}
