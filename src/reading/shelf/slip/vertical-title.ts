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

/** A run whose characters stand in squares below one another, from `top` on. */
export interface PlacedTitleRun<Run> {
  readonly characters: readonly string[];
  readonly top: number;
  readonly size: number;
  readonly lineHeight: number;
  readonly run: Run;
}

/** A short word of another script stands upright in the space of one character. */
function charactersOf(text: string): readonly string[] {
  if (/^[a-z]{1,2}$/i.test(text)) return [text];
  // Nearly all titles: to look for joined characters takes ten times as long.
  return /^[\u4e00-\u9fff]*$/.test(text) ? [...text] : graphemes(text);
}

/** Places the runs; a title that is too high shrinks as a whole. */
export function layOutVerticalTitle<Run extends VerticalTitleRun>(
  runs: readonly Run[],
  maxHeight = Number.POSITIVE_INFINITY,
): readonly PlacedTitleRun<Run>[] {
  const columns = runs.map((run) => {
    const characters = charactersOf(run.text).map((one) => verticalPunctuation.get(one) ?? one);
    return { run, characters, height: characters.length * run.size * (1 + run.em) };
  });
  const height = columns.reduce((sum, column) => sum + column.height, 0);
  const scale = Math.min(1, maxHeight / height);
  let above = 0;
  return columns.map(({ run, characters, height }) => {
    const size = run.size * scale;
    const top = above * scale;
    above += height;
    return { run, characters, size, top, lineHeight: size * (1 + run.em) };
  });
}
