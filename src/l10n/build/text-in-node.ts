import type { LocaleName } from '../locales.ts';
import { createText, type Text } from '../text.ts';
import { localeFileOf } from './catalogue.ts';

const texts = new Map<LocaleName, Text>();

/** The texts of a locale at once, for tests and commands in Node. Views load them as a file. */
export function textInNode(localeName: LocaleName): Text {
  const text = texts.get(localeName) ?? createText(localeName, localeFileOf(localeName));
  texts.set(localeName, text);
  return text;
}
