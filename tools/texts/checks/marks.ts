import { localeNameOf } from '../../../src/l10n/app-locale.ts';
import { catalogue, givenTextsOf } from '../../../src/l10n/build/catalogue.ts';
import type { TextCheck } from './written-text.ts';

const without = (all: readonly string[], others: readonly string[]): string[] => {
  const left = [...others];
  return all.filter((each) => {
    const place = left.indexOf(each);
    if (place >= 0) left.splice(place, 1);
    return place < 0;
  });
};

const placeholdersIn = (text: string): string[] => text.match(/\{\w+\}/g) ?? [];

/** In messages a count may choose the words, which `messages.test.ts` looks at. */
export const keepsPlaceholders: TextCheck = ({ kind, own, english }) => {
  if (kind === 'messages' || kind.startsWith('knowledge/')) return undefined;
  const lost = without(placeholdersIn(english), placeholdersIn(own));
  const foreign = without(placeholdersIn(own), placeholdersIn(english));
  if (lost.length > 0) return `lacks ${lost.join(', ')}`;
  return foreign.length > 0 ? `has ${foreign.join(', ')} that nobody fills` : undefined;
};

/** What the Compendium sets apart: a control, something to do, old words, what matters. */
const marked = {
  '[ ]': /\[[^\]]+\]/g,
  '{ }': /\{[^}]+\}/g,
  '~ ~': /~[^~]+~/g,
  '* *': /\*[^*]+\*/g,
};

export const keepsMarks: TextCheck = ({ kind, own, english }) => {
  if (!kind.startsWith('knowledge/')) return undefined;
  const differing = Object.entries(marked).find(
    ([, pattern]) => (own.match(pattern) ?? []).length !== (english.match(pattern) ?? []).length,
  );
  return differing && `doesn’t have as many ${differing[0]} as the English`;
};

/** A text of the catalogue, whatever its arguments say. */
const patternOf = (message: string): RegExp => {
  const fixed = message.split(/\{\w+\}/).map((part) => part.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&'));
  return new RegExp(`^${fixed.join('.+')}$`);
};

const controlsIn = (text: string): string[] =>
  [...text.matchAll(/\[([^\]]+)\]/g)].map(([, name]) => name!);

const controlPatterns = Object.entries(catalogue).map(([key, { en }]) => ({
  key,
  english: patternOf(en),
}));

/** A control goes by the name that it has on the screen. */
export const namesControls: TextCheck = ({ kind, own, english, language }) => {
  if (!kind.startsWith('knowledge/')) return undefined;
  const given = givenTextsOf(localeNameOf(language));
  const names = controlsIn(english).flatMap((name) =>
    controlPatterns
      .filter((control) => control.english.test(name))
      .map(({ key }) => given[key] ?? catalogue[key]!.en),
  );
  const unknown = controlsIn(own).find(
    (name) => !names.some((known) => patternOf(known).test(name)),
  );
  return unknown && `calls a control [${unknown}]; on the screen it is ${names.join(' or ')}`;
};
