import { graphemes } from '#base/graphemes.ts';

/** Marks as they are written between characters that stand under one another. */
const verticalPunctuation = new Map<string, string>([
  ...pairs('，、。：；！？', '︐︑︒︓︔︕︖'),
  ...pairs('（）「」《》', '︵︶﹁﹂︽︾'),
  ...pairs('—…', '︱︙'),
]);

function pairs(marks: string, forms: string): [string, string][] {
  return Array.from(marks, (mark, place) => [mark, forms.charAt(place)]);
}

/** A piece of a title that is written from top to bottom. */
export interface VerticalTitleRun {
  readonly text: string;
  readonly size: number;
  /** The space below each character, as a share of the size. */
  readonly em: number;
}

export interface VerticalTitleGlyph<Run> {
  readonly text: string;
  /** Of the square in which the character stands. */
  readonly top: number;
  readonly size: number;
  readonly run: Run;
}

/** A short word of another script stands upright in the space of one character. */
const charactersOf = (text: string): readonly string[] =>
  /^[a-z]{1,2}$/i.test(text) ? [text] : graphemes(text);

/** Places the characters; a title that is too high shrinks as a whole. */
export function layOutVerticalTitle<Run extends VerticalTitleRun>(
  runs: readonly Run[],
  maxHeight = Number.POSITIVE_INFINITY,
): readonly VerticalTitleGlyph<Run>[] {
  const cells = runs.flatMap((run) => charactersOf(run.text).map((text) => ({ text, run })));
  const heightOf = ({ size, em }: VerticalTitleRun) => size * (1 + em);
  const height = cells.reduce((sum, { run }) => sum + heightOf(run), 0);
  const scale = Math.min(1, maxHeight / height);
  let top = 0;
  return cells.map(({ text, run }) => {
    const glyph = {
      text: verticalPunctuation.get(text) ?? text,
      top: top * scale,
      size: run.size * scale,
      run,
    };
    top += heightOf(run);
    return glyph;
  });
}
