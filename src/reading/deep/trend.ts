/*
 * Puts into words where a hexagram leads once its moving lines have changed. The lines are first
 * cleaned; they then decide between a still reading, where the hexagram is its own target, and a
 * moving one. A single line with a paragraph and a verdict of its own uses these; otherwise the
 * stances of both hexagrams pick the verdict and the sentence about the shift, which are filled
 * into a template.
 */
import type { TrendSentence, TrendTexts } from '#l10n/text-sets.ts';
import type { HexagramEntry } from '#signs/tables/hexagrams.ts';
import { aloneVerdicts, shiftVerdicts, stances } from './trend-stances.data.ts';

/** Where a sign leads, in a title, a word and a few sentences. */
export interface TrendSummary {
  readonly title: string;
  readonly verdict: string;
  readonly body: string;
}

interface TrendReading {
  readonly primary: HexagramEntry;
  readonly changed?: HexagramEntry | undefined;
  readonly movingLines: readonly number[];
}

type NameOf = (hexagram: HexagramEntry) => string;

/**
 * Looked up by the number of moving lines less one, so the order counts. With no moving line the
 * index is -1, which finds nothing and so selects the still body.
 */
const changeSentences: readonly TrendSentence[] = [
  'oneLine',
  'twoLines',
  'threeLines',
  'fourLines',
  'fiveLines',
  'sixLines',
];

/**
 * A placeholder without a piece becomes empty text. Inserted pieces are not searched for
 * placeholders again, so nested sentences must be filled beforehand, as the change sentence is.
 */
const filled = (sentence: string, pieces: Readonly<Record<string, string>>): string =>
  sentence.replace(/\{(\w+)\}/g, (_, name: string) => pieces[name] ?? '');

/** Nothing for lines that change into no hexagram. */
export function trendSummary(
  texts: TrendTexts,
  { primary, changed, movingLines }: TrendReading,
  nameOf: NameOf = ({ name }) => name,
): TrendSummary | undefined {
  const { sentences, verdicts, shifts, gists, alone } = texts;
  // Doubles and numbers outside 1 to 6 go, so [5, 2, 5, 0] becomes [2, 5]. The plain sort compares
  // as text, which is right only because these are single digits.
  const moving = [...new Set(movingLines)].filter((line) => line >= 1 && line <= 6).sort();
  const target = moving.length === 0 ? primary : changed;
  if (!target) return undefined;

  const names = { from: nameOf(primary), to: nameOf(target) };
  const title = filled(sentences[moving.length === 0 ? 'titleStill' : 'titleMoving'], names);

  // The highest moving line, or 0 when none moves; 0 finds no line text further down, and the
  // empty string steps in.
  const upper = moving.at(-1) ?? 0;
  const paragraph = moving.length === 1 ? alone[primary.number]?.[upper] : undefined;
  const verdictAlone = aloneVerdicts[primary.number]?.[upper];
  // Both must exist: a paragraph without a verdict, or a verdict without a paragraph in these
  // texts, falls through to the composed body.
  if (paragraph && verdictAlone)
    return { title, verdict: verdicts[verdictAlone]!, body: paragraph };

  const [from, to] = [stances[primary.number - 1]!, stances[target.number - 1]!];
  const change = changeSentences[moving.length - 1];
  const line = texts.lines[upper - 1] ?? '';
  const body = filled(sentences[change ? 'bodyMoving' : 'bodyStill'], {
    ...names,
    fromGist: gists[primary.number]!,
    toGist: gists[target.number]!,
    shift: shifts[from]![to]!,
    change: change ? filled(sentences[change], { ...names, line }) : '',
  });
  return { title, verdict: verdicts[shiftVerdicts[from][to]]!, body };
}
