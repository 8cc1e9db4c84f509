import type { ClassicChapterText, LocalizedText } from '#backend/classics/classics-texts.ts';
import { appLanguageWithCode } from '#l10n/app-language.ts';
import { nativeLanguageName } from '#l10n/language-traits.ts';
import type { FixedMessageKey } from '#l10n/text.ts';

/** What stands below the old text: nothing, its translation, or notes as well. */
export type ReadingMode = 'original' | 'translation' | 'all';

export const modeLabels: Readonly<Record<ReadingMode, FixedMessageKey>> = {
  original: 'readerModeSourceText',
  translation: 'readerModeWithTranslation',
  all: 'libraryFilterAll',
};

/** In which language a chapter speaks to the reader: theirs, one close to it, or else English. */
export function translationLanguageOf(
  { sections }: ClassicChapterText,
  languageTag: string,
): string {
  const isSpoken = (tag: string) =>
    sections.some(({ paragraphs }) =>
      paragraphs.some(({ translation, gloss }) => translation.has(tag) || gloss.has(tag)),
    );
  return [languageTag, languageTag.split('-')[0]!].find(isSpoken) ?? 'en';
}

export interface SpokenText {
  readonly words: string;
  readonly language: string;
}

/** A translation or a note as the reader gets it: what their language lacks is English. */
export function spokenIn(texts: LocalizedText, language: string): SpokenText | undefined {
  const spoken = texts.has(language) || language.startsWith('zh') ? language : 'en';
  const words = texts.get(spoken);
  return words === undefined ? undefined : { words, language: spoken };
}

/** The own name of a language that isn't the reader's. */
export const otherLanguageName = (language: string, languageTag: string): string | undefined =>
  language === languageTag
    ? undefined
    : (nativeLanguageName(appLanguageWithCode(language)) ?? language);

export function modesOf(text: ClassicChapterText, language: string): readonly ReadingMode[] {
  const has = (part: 'translation' | 'gloss') =>
    text.sections.some(({ paragraphs }) =>
      paragraphs.some((paragraph) => spokenIn(paragraph[part], language)),
    );
  return [
    'original',
    ...(has('translation') ? (['translation'] as const) : []),
    ...(has('gloss') ? (['all'] as const) : []),
  ];
}

/** Old Chinese says little to them without notes. */
const languagesWithNotes = ['en', 'ja', 'it', 'nl'];

/** What is shown to whoever hasn't chosen. */
export function firstMode(modes: readonly ReadingMode[], languageTag: string): ReadingMode {
  const wanted: readonly ReadingMode[] = languagesWithNotes.includes(languageTag)
    ? ['all', 'translation']
    : ['translation'];
  return wanted.find((mode) => modes.includes(mode)) ?? 'original';
}
