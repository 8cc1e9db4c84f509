import { type LocaleName, localeNames } from '../locales.ts';
import type { Message } from '../message.ts';
import { messages } from '../messages/messages.data.ts';
import { newMessages } from '../messages/new-messages.ts';
import type { LocaleFile } from '../text.ts';
import { wordsOf } from './words-of.ts';

export const catalogue: Readonly<Record<string, Message>> = { ...messages, ...newMessages };

const textsOf = (language: 'en' | 'zh') =>
  Object.fromEntries(Object.entries(catalogue).map(([key, message]) => [key, message[language]]));

/** All texts of a locale, with what it lacks filled in. */
export const localeFileOf = (localeName: LocaleName): LocaleFile => ({
  ...messagesOf(localeName),
  words: wordsOf(localeName),
});

function messagesOf(localeName: LocaleName): Omit<LocaleFile, 'words'> {
  if (localeName === 'en') return { own: textsOf('en'), english: {} };
  if (localeName.startsWith('zh')) return { own: textsOf('zh'), english: {} };
  return { own: {}, english: textsOf('en') };
}

export const localeFiles = (): Readonly<Record<string, LocaleFile>> =>
  Object.fromEntries(localeNames.map((name) => [name, localeFileOf(name)]));
