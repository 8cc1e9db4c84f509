/*
 * Checks the wording helpers for scenes, lines and actions in several languages. The table rows
 * hold the exact words expected, so a changed translation of one of these terms fails here.
 */
import { expect, test } from 'vitest';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { lineTitleInSource, localizedLineTitle } from './line-title.ts';
import { localizedPromptText } from './localized-prompt-text.ts';
import { sceneLabel } from './scene-label.ts';

test.each([
  ['zh', '学习', '工作'],
  ['zh_Hant', '學習', '工作'],
  ['en', 'Books', 'Work'],
  ['fr', 'Étude', 'Travail'],
] as const)(
  'in %s a scene has one name, by whatever word a sign has kept it',
  (name, ...labels) => {
    const text = textInNode(name);
    const words = [
      ['study', '学习', '读书'],
      ['work', '工作', '职场'],
    ];
    // A group of words equals a one-element Set only if the key and the Chinese words in it give
    // the same label.
    expect(words.map((each) => new Set(each.map((word) => sceneLabel(text, word))))).toEqual(
      labels.map((label) => new Set([label])),
    );
    expect(sceneLabel(text, '散步')).toBe('散步');
  },
);

test.each([
  ['zh', '初九 六二 上六'],
  ['en', 'Initial Nine, Second Six, Top Six'],
  ['ko', '초구 육이 상육'],
  ['vi', 'Sơ cửu, Lục nhị, Thượng lục'],
  ['id', 'Garis 1, Garis 2, Garis 6'],
] as const)('in %s the lines are called %s', (name, titles) => {
  const text = textInNode(name);
  const lines = [
    localizedLineTitle(text, 1, true),
    localizedLineTitle(text, 2, false),
    localizedLineTitle(text, 6, false),
  ];
  // The titles are joined by the separator that the row itself uses: a comma for en, vi and id, a
  // space for zh and ko.
  const joiner = titles.includes(',') ? ', ' : ' ';
  // Non-breaking spaces become plain ones, so the table can be typed with ordinary spaces.
  expect(lines.join(joiner).replaceAll('\u00a0', ' ')).toBe(titles);
});

test.each([
  ['zh', '上六'],
  ['en', 'Top Six'],
  ['hi', '6'],
] as const)('in %s the old book’s top line is “%s”', (name, title) => {
  expect(lineTitleInSource(textInNode(name), 6, false)).toBe(title);
});

test('an action is told in the words of the language’s own file, of the library, or in English', () => {
  const card = { text: { 'zh-Hans': '喝水。', en: 'Drink.', ja: '飲む。' }, focus: [], needs: [] };
  const library = {
    locale: 'zh-Hans',
    cardsById: new Map([['b03', card]]),
    translations: { textOf: (tag: string) => (tag === 'de' ? 'Trink.' : undefined) },
  };
  const sign = { input: castingRequest({ instantMs: 0, tzOffsetMinutes: 0, tzLabel: 'UTC' }) };
  // Each language ends at another source: the action's own text, `textOf`, the card's ja, and the
  // card's English for fr.
  const told = (['zhHans', 'de', 'ja', 'fr'] as const).map((language) =>
    localizedPromptText(language, { id: 'b03', text: '喝水。' }, sign, library),
  );
  expect(told).toEqual(['喝水。', 'Trink.', '飲む。', 'Drink.']);
});
