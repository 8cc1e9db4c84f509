import { onDemandFor } from '../../../src/base/on-demand.ts';
import { givenTexts, textsByPath } from '../../../src/l10n/build/text-folders.ts';
import { vocabularyRow } from './vocabulary.ts';
import type { TextCheck } from './written-text.ts';

/** The names in a language, those of two words first. */
const namesIn = onDemandFor((language: string): readonly string[] =>
  [...textsByPath(givenTexts(language, 'hexagrams'))]
    .flatMap(([id, name]) => (id.endsWith('.name') ? [name].flat() : []))
    .toSorted((a, b) => b.length - a.length),
);

/** Short names would be taken for other words: a language writes "quẻ Mông" or 몽괘 in its texts. */
export const marksHexagrams: TextCheck = ({ language, kind, id, own }) => {
  const pattern = vocabularyRow(language, 'A hexagram in a sentence');
  if (kind !== 'hexagrams' || !pattern) return undefined;
  const [before = '', after = ''] = pattern.split('…');
  if (id.endsWith('.name')) return own.endsWith(after) ? undefined : `lacks its ${after}`;
  if (!before || !/\.(overview|alone)/.test(id)) return undefined;
  const name = new RegExp(`(${before})?(?:${namesIn(language).join('|')})(?!\\p{L})`, 'giu');
  const bare = [...own.matchAll(name)].find(([found, mark]) => !mark && /^\p{Lu}/u.test(found));
  return bare && `has “${bare[0]}” without ${before.trim()}`;
};
