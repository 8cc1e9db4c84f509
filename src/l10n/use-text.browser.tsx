/*
 * Renders views in a real page to check what reaches the DOM: pieces inside sentences, the page's
 * language and direction, and marked Chinese names. The last test covers loading alone.
 */
import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { ChineseNames } from './chinese-names.tsx';
import { loadText } from './load-text.ts';
import type { LocaleName } from './locales.ts';
import { RichText } from './rich-text.tsx';
import { TextProvider } from './use-text.tsx';

async function shownIn(localeName: LocaleName, view: ReactNode): Promise<HTMLElement> {
  const text = await loadText(localeName);
  const root = document.createElement('div');
  // A root renders later by default; `flushSync` finishes the render and its layout effects, which
  // set `lang` and `dir`, before the caller looks.
  flushSync(() => createRoot(root).render(<TextProvider text={text}>{view}</TextProvider>));
  return root;
}

test('links stand where the language has them', async () => {
  const values = { terms: <a href="#t">A</a>, privacy: <a href="#p">B</a> };
  const view = await shownIn(
    'it',
    <RichText message="signInConsentReadAndAgree" values={values} />,
  );
  expect(view.textContent).toBe("Ho letto e accetto le A e l'B");
  expect(Array.from(view.querySelectorAll('a'), (link) => link.textContent)).toEqual(['A', 'B']);
});

test('the page takes on the language and its direction', async () => {
  await shownIn('ar', null);
  expect(document.documentElement).toMatchObject({ lang: 'ar', dir: 'rtl' });
  await shownIn('zh_Hant_HK', null);
  expect(document.documentElement).toMatchObject({ lang: 'zh-Hant-HK', dir: 'ltr' });
});

// Readers of Japanese get the same characters without a span.
test('Chinese names are marked inside another language only', async () => {
  const names = <ChineseNames>Späte 子-Stunde</ChineseNames>;
  expect((await shownIn('de', names)).innerHTML).toBe(
    'Späte <span lang="zh-Hans">子</span>-Stunde',
  );
  expect((await shownIn('ja', names)).innerHTML).toBe('Späte 子-Stunde');
});

test('a file that did not come is asked for again', async () => {
  // Only the first call gets the 503; after that the spy passes calls on to the real `fetch`. The
  // language must be one that no earlier test has loaded, or nothing would be fetched.
  const fetching = vi
    .spyOn(globalThis, 'fetch')
    .mockResolvedValueOnce(new Response('', { status: 503 }));
  await expect(loadText('nl')).rejects.toThrow('503');
  expect((await loadText('nl')).localeName).toBe('nl');
  fetching.mockRestore();
});
