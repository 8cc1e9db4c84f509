/*
 * Renders one spine to static markup for three locales and checks the name read aloud against the
 * letters drawn on it. An English reader hears the translated title but sees the traditional
 * characters.
 */
import { createElement } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import type { ClassicBook } from '#backend/classics/classics-texts.ts';
import type { Text } from '#l10n/text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { Spine } from './spine.tsx';

const names = { en: 'Book of Rites', 'zh-Hans': '礼记', 'zh-Hant': '禮記' };
const words = new Map(Object.entries(names));
const book = { id: 'liji', title: words, spine: words } as Partial<ClassicBook> as ClassicBook;

test.each([
  ['zh', '礼记', '礼记'],
  ['zh_Hant_HK', '禮記', '禮記'],
  ['en', 'Book of Rites', '禮記'],
] as const)('in %s a book is called %s, and %s on its back', (localeName, title, letters) => {
  // Stands in for the real texts: it returns each key as it is and carries the locale name.
  const text = Object.assign((key: string) => key, { localeName }) as Partial<Text> as Text;
  // Neither read nor cited, so the accessible name is the title alone and can be matched up to its
  // closing quote.
  const state = { isRead: false, isCited: false, isDrawnOut: false, isStop: true, onTap() {} };
  const spine = createElement(Spine, { book, ...state });
  // biome-ignore lint/correctness/noChildrenProp: its type asks for them.
  const page = createElement(TextProvider, { text, children: spine });
  const markup = renderToStaticMarkup(page);
  expect(markup).toContain(`aria-label="${title}"`);
  expect(markup).toContain(`>${letters}<`);
});
