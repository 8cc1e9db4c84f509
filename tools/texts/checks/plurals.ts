import { onDemandFor } from '../../../src/base/on-demand.ts';
import { catalogue } from '../../../src/l10n/build/catalogue.ts';
import { givenTexts } from '../../../src/l10n/build/text-folders.ts';
import { type MessagePart, parseMessage } from '../../../src/l10n/message-format.ts';
import { writtenLanguages } from '../text-kinds.ts';
import { vocabularyRow } from './vocabulary.ts';
import type { TextCheck } from './written-text.ts';

type Choices = ReadonlyMap<string, readonly MessagePart[]>;

interface Plural {
  readonly name: string;
  readonly choices: Choices;
}

const pluralsIn = (parts: readonly MessagePart[]): Plural[] =>
  parts.flatMap((part) => {
    if (typeof part === 'string' || part.kind === 'argument') return [];
    const inside = [...part.choices.values()].flatMap(pluralsIn);
    return part.kind === 'plural' ? [part, ...inside] : inside;
  });

const wordsOf = (parts: readonly MessagePart[]): string =>
  parts.map((part) => (typeof part === 'string' ? part : '')).join('');

/** The forms for counts that one meets: French has one for millions alone, and none has to be said. */
function formsOf(language: string): ReadonlySet<string> {
  const rules = new Intl.PluralRules(language);
  return new Set(Array.from({ length: 200 }, (_, count) => rules.select(count + 1)));
}

const tellsApart = ({ choices }: Plural): boolean =>
  new Set([...choices].flatMap(([form, parts]) => (form === 'zero' ? [] : wordsOf(parts)))).size >
  1;

/** Where a text tells one thing from several, it has all forms that the language knows. */
export const hasPluralForms: TextCheck = ({ kind, source, language }) => {
  if (kind !== 'messages') return undefined;
  const forms = formsOf(language);
  const lacking = pluralsIn(parseMessage(source))
    .filter(tellsApart)
    .flatMap(({ choices }) => [...forms].filter((form) => !choices.has(form)));
  return lacking.length > 0 ? `lacks the plural ${[...new Set(lacking)].join(', ')}` : undefined;
};

const messageIn = (language: string, id: string): string | undefined =>
  language === 'en' ? catalogue[id]?.en : (givenTexts(language, 'messages')[id] as string);

/** The numbers of a message for which at least two languages choose their words. */
const countedIn = onDemandFor((id: string): readonly string[] => {
  const names = writtenLanguages.flatMap((language) => {
    const plurals = pluralsIn(parseMessage(messageIn(language, id) ?? '')).filter(tellsApart);
    return [...new Set(plurals.map(({ name }) => name))];
  });
  return [...new Set(names)].filter((name) => names.indexOf(name) !== names.lastIndexOf(name));
});

/** Turkish leaves the word as it is after any number. */
const hasFormsForOne = (language: string): boolean =>
  language !== 'tr' && formsOf(language).size > 1;

/** There are always several of these. */
const neverOne = ['photosPerCardLimit', 'classicsWorkCount', 'classicsWorksCount'];

/** "1 hexagrammes": a word after a number has forms, unless the vocabulary says that it needs none. */
export const countsOne: TextCheck = ({ kind, id, source, language }) => {
  if (kind !== 'messages' || !hasFormsForOne(language) || neverOne.includes(id)) return undefined;
  const unchanging = vocabularyRow(language, 'The same after 1').split(', ');
  const missing = countedIn(id).flatMap((name) => {
    const word = new RegExp(`\\{${name}\\}[\\s\u00a0]([\\p{L}\\p{M}]+)`, 'u').exec(source)?.[1];
    return word === undefined || unchanging.includes(word) ? [] : [word];
  });
  const hasForms = pluralsIn(parseMessage(source)).length > 0;
  return missing.length > 0 && !hasForms
    ? `lacks forms for 1 of “${missing.join(' ')}”`
    : undefined;
};
