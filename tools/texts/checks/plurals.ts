import { type MessagePart, parseMessage } from '../../../src/l10n/message-format.ts';
import type { TextCheck } from './written-text.ts';

type Choices = ReadonlyMap<string, readonly MessagePart[]>;

const pluralsIn = (parts: readonly MessagePart[]): Choices[] =>
  parts.flatMap((part) => {
    if (typeof part === 'string' || part.kind === 'argument') return [];
    const inside = [...part.choices.values()].flatMap(pluralsIn);
    return part.kind === 'plural' ? [part.choices, ...inside] : inside;
  });

const wordsOf = (parts: readonly MessagePart[]): string =>
  parts.map((part) => (typeof part === 'string' ? part : '')).join('');

/** The forms for counts that one meets: French has one for millions alone, and none has to be said. */
function formsOf(language: string): ReadonlySet<string> {
  const rules = new Intl.PluralRules(language);
  return new Set(Array.from({ length: 200 }, (_, count) => rules.select(count + 1)));
}

const tellsApart = (choices: Choices): boolean =>
  new Set([...choices].flatMap(([form, parts]) => (form === 'zero' ? [] : wordsOf(parts)))).size >
  1;

/** Where a text tells one thing from several, it has all forms that the language knows. */
export const hasPluralForms: TextCheck = ({ kind, source, language }) => {
  if (kind !== 'messages') return undefined;
  const forms = formsOf(language);
  const lacking = pluralsIn(parseMessage(source))
    .filter(tellsApart)
    .flatMap((choices) => [...forms].filter((form) => !choices.has(form)));
  return lacking.length > 0 ? `lacks the plural ${[...new Set(lacking)].join(', ')}` : undefined;
};
