import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { catalogue, messageKeys } from '../../src/l10n/build/catalogue.ts';
import { hexagramSources } from '../../src/l10n/build/hexagram-texts.ts';
import {
  givenTexts,
  type SourceTexts,
  type TextTree,
  textsByPath,
  textsFolder,
} from '../../src/l10n/build/text-folders.ts';

export type SourceLanguage = 'en' | 'zh-Hans';

export interface TextKind extends SourceTexts {
  /** As its file is called: "hexagrams", "knowledge/term.nayin". */
  readonly name: string;
  /** Whether a source language needs a text that the other has. */
  readonly needs: (language: SourceLanguage, id: string) => boolean;
}

const messagesIn = (language: 'en' | 'zh'): TextTree =>
  Object.fromEntries(messageKeys.map((key) => [key, catalogue[key]![language]]));

/** A note may help the readers of one language alone. */
const isNeededByDefault: TextKind['needs'] = (_language, id) => !id.includes('.notes.');

/** What doesn't stand in the files of both languages alone, or isn't needed in both. */
const special: Readonly<Record<string, Partial<TextKind>>> = {
  messages: { english: messagesIn('en'), chinese: messagesIn('zh') },
  // Chinese names stand for themselves.
  names: { needs: (language) => language === 'en' },
  almanac: { needs: (language, id) => language === 'en' || !id.startsWith('clash.names.') },
  // The English lines of the hexagrams stand with the hexagrams.
  'classics/zhouyi': {
    needs: (language, id) =>
      isNeededByDefault(language, id) && !(language === 'en' && /\.yao-[1-6]$/.test(id)),
  },
  hexagrams: {
    ...hexagramSources(),
    // The old text itself is what Chinese readers get of a line; the notes are in Chinese alone.
    needs: (language, id) =>
      language === 'en' ? !id.endsWith('.notes') : !/\.(name|lines)$/.test(id),
  },
};

const namesIn = (language: SourceLanguage): string[] =>
  (readdirSync(join(textsFolder, language), { recursive: true }) as string[])
    .filter((file) => file.endsWith('.json'))
    .map((file) => file.replaceAll('\\', '/').replace('.json', ''));

/** Every kind of texts there is, found by the files of English and Chinese. */
export const textKinds: readonly TextKind[] = [
  ...new Set(['messages', ...namesIn('en'), ...namesIn('zh-Hans')]),
].map((name) => ({
  name,
  english: givenTexts('en', name),
  chinese: givenTexts('zh-Hans', name),
  needs: isNeededByDefault,
  ...special[name],
}));

/** Traditional Chinese is made of the Simplified. */
export const writtenLanguages = readdirSync(textsFolder).filter(
  (folder) => !folder.startsWith('zh-Hant'),
);

const isSource = (language: string): language is SourceLanguage =>
  language === 'en' || language === 'zh-Hans';

/** The texts that a language should have, and those that it lacks. */
export function gapsIn(language: string, kind: TextKind) {
  const english = textsByPath(kind.english);
  const chinese = textsByPath(kind.chinese);
  const texts = { en: english, 'zh-Hans': chinese };
  const own = isSource(language) ? texts[language] : textsByPath(givenTexts(language, kind.name));
  const wanted = isSource(language)
    ? [...new Set([...english.keys(), ...chinese.keys()])].filter(
        (id) => own.has(id) || kind.needs(language, id),
      )
    : [...english.keys()];
  return { wanted, missing: wanted.filter((id) => !own.has(id)), english, chinese };
}

/** The languages that have every text of some kinds, English and Chinese first. */
export const languagesWithWhole = (...names: readonly string[]): string[] => {
  const kinds = textKinds.filter(({ name }) => names.some((each) => name.startsWith(each)));
  const hasAll = (language: string) =>
    kinds.every((kind) => gapsIn(language, kind).missing.length === 0);
  const others = writtenLanguages.filter((language) => !isSource(language));
  return ['en', 'zh-Hans', 'zh-Hant', ...others.filter(hasAll)];
};
