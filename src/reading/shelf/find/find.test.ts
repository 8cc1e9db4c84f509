/*
 * Checks the shelf's search and filter from the outside: how matches are cut out of a text, which
 * words a sign is found by, and which signs a filter lets through. The signs are computed by the
 * real engine from small requests, so the expected words depend on the engine and the language
 * tables too.
 */
import { expect, test } from 'vitest';
import { plainText } from '#base/plain-text.ts';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { type CastingRequest, castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { markMatches } from './marked-text.ts';
import {
  openFilter,
  type ShelfFilter,
  searchableText,
  shelfFilterAccepts,
} from './shelf-filter.ts';

/** 噬嗑 之 颐 */
const coins = { methodKind: 'coins', coins: [7, 8, 8, 9, 8, 7] };

/**
 * The given fields win over the fixed instant, so a test names only what matters to it.
 */
const cast = (fields: Partial<CastingRequest>) =>
  SignEngine.compute(castingRequest({ instantMs: Date.UTC(2025, 7, 22, 8), ...fields }));

// Square brackets mark the matched pieces. The rows cover letters whose plain form has another
// length, such as ß for ss, where a match must still be cut at the right places of the original.
// In 'aaa' the second 'aa' would overlap the first, so only one is marked.
test.each([
  ['Walked by the river, the River!', 'river', 'Walked by the [river], the [River]!'],
  ['İstanbul, İzmir', 'i', '[İ]stanbul, [İ]zm[i]r'],
  ['Ankara und İzmir, schöne Straße!', 'izmir', 'Ankara und [İzmir], schöne Straße!'],
  ['Ankara und İzmir, schöne Straße!', 'strasse', 'Ankara und İzmir, schöne [Straße]!'],
  ['im Cafe\u0301 “Lǜ”, später', 'cafe "lu"', 'im [Cafe\u0301 “Lǜ”], später'],
  ['在 İSTANBUL 看海', 'stan', '在 İ[STAN]BUL 看海'],
  ['ΟΔΟΣ', 'οδος', '[ΟΔΟΣ]'],
  ['aaa', 'aa', '[aa]a'],
  ['as it is', '', 'as it is'],
])('%s, searched for "%s"', (text, query, marked) => {
  const pieces = markMatches(text, plainText(query));
  const shown = pieces.map((piece) => (piece.isMatch ? `[${piece.text}]` : piece.text));
  expect(shown.join('')).toBe(marked);
});

// These queries go in without plainText, so they have to be written in plain form already, as
// 'lisbon' is for the place Lisbon. The rows '%' and '.*' make sure that wildcards are taken
// literally.
test.each([
  ['噬嗑', true],
  ['頤', true],
  ['七夕', false],
  ['六月廿九', true],
  ['lisbon', true],
  ['%', false],
  ['.*', false],
])('a sign found by %s: %s', (query, isFound) => {
  const sign = cast(coins);
  const withPlace = { ...sign, input: { ...sign.input, place: 'Lisbon' } };
  expect(searchableText(textInNode('zh'), withPlace).includes(query)).toBe(isFound);
});

test.each([
  ['en', 'innocence'],
  ['en', 'twelfth'],
  ['en', 'card 25'],
  ['en', 'day 22'],
  ['de', 'streifen 25'],
  ['ar', 'الورقة 25'],
  ['ja', '无妄'],
  ['zh', '乙巳年腊月廿二 辰时'],
  ['zh_Hant', '辰時'],
] as const)('in %s a card is found by what stands on it: %s', (language, query) => {
  // One instant serves all languages; the Chinese row expects it as the 22nd of the twelfth lunar
  // month.
  const instantMs = Date.UTC(2026, 1, 9, 8);
  const sign = cast({ instantMs, methodKind: 'coins', coins: [7, 8, 8, 7, 7, 7] });
  expect(searchableText(textInNode(language), sign).includes(query)).toBe(true);
});

test.each<[string, Partial<CastingRequest>, Partial<ShelfFilter>, boolean]>([
  ['its scene', { scene: 'work' }, { kind: 'work' }, true],
  ['another scene', { scene: 'chat' }, { kind: 'work' }, false],
  ['its method in any scene', { scene: 'chat', ...coins }, { method: 'coins' }, true],
  ['its method in another scene', coins, { kind: 'work', method: 'coins' }, false],
  ['a question of old', { methodKind: 'text', text: '去吗' }, { kind: 'question' }, true],
  ['a blank question', { methodKind: 'text', text: ' ' }, { kind: 'question' }, false],
  ['being kept', {}, { kind: 'favorites' }, true],
])('a sign is chosen by %s', (_, request, filter, isAccepted) => {
  // Every sign counts as kept here, yet only the row for favorites asks.
  const readings = { isSignFavorite: () => true };
  expect(shelfFilterAccepts({ ...openFilter, ...filter }, cast(request), readings)).toBe(
    isAccepted,
  );
});
