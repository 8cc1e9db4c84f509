import { createContext, type ReactNode, useContext, useLayoutEffect } from 'react';
import { type AppLanguage, appLanguageForLocale, appLanguageTag } from './app-language.ts';
import { loadedText } from './load-text.ts';
import { directionOf, languageTagOf } from './locales.ts';
import type { Text } from './text.ts';

const TextContext = createContext<Text | undefined>(undefined);

/** Gives the texts of one language to all views inside, and the language to the page. */
export function TextProvider({ text, children }: { text: Text; children: ReactNode }) {
  useLayoutEffect(() => {
    document.documentElement.lang = languageTagOf(text.localeName);
    document.documentElement.dir = directionOf(text.localeName);
  }, [text]);
  return <TextContext value={text}>{children}</TextContext>;
}

/** The texts around a view; a view outside of any provider speaks Chinese. */
export function useText(): Text {
  const text = useContext(TextContext) ?? loadedText('zh');
  if (text === undefined) throw new Error('useText() needs a TextProvider around the view');
  return text;
}

/** The tag of the language on screen for browsers, as "zh" or "zh-Hant-HK". */
export const useLanguageTag = (): string => languageTagOf(useText().localeName);

/** The app's language on screen; it is never `system`. */
export const useAppLanguage = (): AppLanguage => appLanguageForLocale(useText().localeName);

/** The tag under which content has its words for the language on screen, as "zh-Hans" or "pt-BR". */
export const useContentTag = (): string => appLanguageTag(useAppLanguage());
