import { givenTexts, textsByPath } from '../../src/l10n/build/text-folders.ts';
import { type MessagePart, parseMessage } from '../../src/l10n/message-format.ts';
import { marksHexagrams } from './checks/hexagram-names.ts';
import { isTranslated, keepsToItsScript, usesJapaneseForms } from './checks/letters.ts';
import { keepsMarks, keepsPlaceholders, namesControls } from './checks/marks.ts';
import { keepsNamesApart } from './checks/names.ts';
import { countsOne, hasPluralForms } from './checks/plurals.ts';
import { endsAsItsSources, keepsToItsBlanks, keepsToItsMarks } from './checks/punctuation.ts';
import { fitsItsRoom } from './checks/room.ts';
import type { TextCheck, WrittenText } from './checks/written-text.ts';
import { textKinds } from './text-kinds.ts';

const checks: readonly TextCheck[] = [
  keepsPlaceholders,
  keepsMarks,
  namesControls,
  hasPluralForms,
  countsOne,
  keepsNamesApart,
  marksHexagrams,
  isTranslated,
  keepsToItsScript,
  usesJapaneseForms,
  endsAsItsSources,
  keepsToItsMarks,
  keepsToItsBlanks,
  fitsItsRoom,
];

/** Texts that were given as they are. */
const given: Readonly<Record<string, readonly string[]>> = {
  fr: ['natalAddBirthYearPrompt', 'shelfKeptQuoted', 'quotedText'],
  it: ['sentences.sixLines'],
  ko: ['sentences.titleStill'],
  ru: ['子.line'],
};

/** A message as it may be read: several where it counts, the first case where it chooses. */
const readable = (parts: readonly MessagePart[]): string =>
  parts
    .map((part) => {
      if (typeof part === 'string') return part;
      if (part.kind === 'argument') return `{${part.name}}`;
      const [first] = part.choices.values();
      return readable((part.kind === 'plural' ? part.choices.get('other') : first) ?? []);
    })
    .join('');

const shown = (kind: string, source: string): string =>
  kind === 'messages' ? readable(parseMessage(source)) : source;

/** What is wrong with one text: none, one or several things. */
export const slipsIn = (text: WrittenText): string[] =>
  checks.flatMap((check) => check(text) ?? []);

/** Everything that is wrong with the texts of a language, each with its file and id. */
export function checkTexts(language: string, kindName?: string): string[] {
  const kinds = textKinds.filter(
    ({ name }) => name !== 'names' && (kindName === undefined || name.startsWith(kindName)),
  );
  return kinds.flatMap((kind) => {
    const [english, chinese] = [textsByPath(kind.english), textsByPath(kind.chinese)];
    return [...textsByPath(givenTexts(language, kind.name))].flatMap(([id, own]) => {
      const [texts, source, old] = [
        [own].flat(),
        [english.get(id) ?? []].flat(),
        [chinese.get(id) ?? []].flat(),
      ];
      if (given[language]?.includes(id)) return [];
      const at = `${kind.name}.json, ${id}`;
      if (texts.length !== source.length)
        return [`${at}: has ${texts.length} texts instead of ${source.length}`];
      return texts.flatMap((text, place) => {
        const written = {
          source: text,
          kind: kind.name,
          id,
          language,
          own: shown(kind.name, text),
          english: shown(kind.name, source[place]!),
          chinese: shown(kind.name, old[place] ?? ''),
        };
        return slipsIn(written).map((slip) => `${at}: ${slip}\n    ${JSON.stringify(text)}`);
      });
    });
  });
}
