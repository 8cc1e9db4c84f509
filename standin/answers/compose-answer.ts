/*
 * Builds an answer out of the localized texts of a hexagram. composeAnswer resolves the locale
 * once, looks up titles and texts for it, and arranges them as a list of titled paths. That one
 * list feeds both the plain body and the structured reading, so the two name the same parts in the
 * same order.
 */
import { type JsonObject, objectIn } from '../../src/base/json.ts';
import { localeNameOf, resolveAppLocale } from '../../src/l10n/app-locale.ts';
import { hexagramTextsOf } from '../../src/l10n/build/hexagram-texts.ts';
import { textInNode } from '../../src/l10n/build/text-in-node.ts';
import { textSets } from '../../src/l10n/build/text-sets.ts';
import { hexagramLines } from '../../src/signs/tables/hexagram-lines.ts';
import { hexagramShortTitle } from '../../src/signs/tables/hexagram-meanings.ts';
import { hexagramByNumber } from '../../src/signs/tables/hexagrams.ts';
import { localizedLineTitle } from '../../src/signs/words/line-title.ts';
import { suggestedQuestions } from '../../tools/packs/ask-questions.ts';

/** A sign as its snapshot has it. */
export interface AskedSign {
  readonly primary: number;
  readonly changed: number | undefined;
  /**
   * Counts from 1; 0 means that no line moves.
   */
  readonly topLine: number;
}

export interface ComposedAnswer {
  readonly body: string;
  readonly reading: JsonObject;
}

/**
 * Gives an empty list for a missing place, so indexing the result yields undefined instead of
 * throwing.
 */
const textsIn = (tree: unknown, place: string | number): readonly string[] =>
  (objectIn(tree)?.[place] as readonly string[] | undefined) ?? [];

/** An answer made of the sign's own texts, as the service would give one in its own words. */
export function composeAnswer(sign: AskedSign, locale: string): ComposedAnswer {
  const { primary, changed, topLine } = sign;
  const localeName = localeNameOf(resolveAppLocale(locale));
  const text = textInNode(localeName);
  const texts = hexagramTextsOf(localeName);
  const titleOf = (number: number) => hexagramShortTitle(text, hexagramByNumber(number));
  const own = texts[primary]!;
  // Lines count from 1 but arrays from 0, so topLine 3 reads index 2. For topLine 0 the index is
  // -1, which finds nothing: isYang falls back to false and oldLine below stays undefined.
  const isYang = hexagramLines(primary)[topLine - 1] ?? false;
  const lineTitle = topLine > 0 ? localizedLineTitle(text, topLine, isYang) : '';
  const oldLine = textsIn(textSets.lines(localeName), primary)[topLine - 1];
  const trendLine = textsIn(textSets.trend(localeName), 'lines')[topLine - 1];
  const next = changed === undefined ? undefined : texts[changed];
  // With topLine 3 and a changed sign there are three parts: sign, line, changed sign. With
  // neither there are two, the second being the sign's own image and advice.
  const paths = [
    [titleOf(primary), own.overview],
    ...(oldLine ? [[lineTitle, [oldLine, trendLine].join('\n')]] : []),
    ...(next ? [[titleOf(changed!), next.overview]] : [[own.image, own.advice]]),
  ];
  const reading = { id: `hex-${primary}-reading`, title: titleOf(primary), quote: own.image };
  const line = {
    id: `hex-${primary}-line-${topLine}`,
    title: `${titleOf(primary)} · ${lineTitle}`,
    quote: oldLine,
  };
  return {
    body: paths.map((path) => path.join('\n')).join('\n\n'),
    reading: {
      paths: paths.map(([title]) => ({ title })),
      step: { text: (next ?? own).advice, reason: (next ?? own).image },
      citations: oldLine ? [line, reading] : [reading],
      followUps: suggestedQuestions(localeName, changed ?? primary, 0).map((each) => ({
        text: each,
      })),
    },
  };
}
