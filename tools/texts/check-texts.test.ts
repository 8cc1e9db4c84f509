import { expect, test } from 'vitest';
import { checkTexts, slipsIn } from './check-texts.ts';
import { writtenLanguages } from './text-kinds.ts';

const translated = writtenLanguages.filter((tag) => tag !== 'en' && tag !== 'zh-Hans');

test.each(translated)('the texts in %s have no slips', (language) => {
  expect(checkTexts(language)).toEqual([]);
});

const korean = { kind: 'actions', id: 'b01', language: 'ko' };
const sources = { english: 'Call {companion} today.', chinese: '给{companion}打个电话。' };

test.each([
  ['{companion}에게 전화한다.', undefined],
  ['가족에게 전화한다.', 'lacks {companion}'],
  ['{companion}에게 전화한다', 'lacks its full stop'],
  ['{companion}에게 전화한다。', 'has the Chinese 。'],
  ['{companion}에게 call 한다.', 'has “call”'],
  ['{companion}에게 “전화”한다.', 'has “ ”; quotation marks are 「 」'],
])('%s: %s', (own, slip) => {
  const slips = slipsIn({ ...korean, ...sources, source: own, own });
  expect(slips[0]).toBe(slip);
});

test.each([
  ['ko', 'castMethodDial', '돌림판을 돌린다', /^is \d+ px wide, where 66 are/],
  ['ru', 'photos', '{n, plural, one{# снимок} other{# снимков}}', /^lacks the plural few, many/],
  ['ja', 'photos', '天气', /^has 气/],
  ['fr', 'photos', 'Prêt: on y va', /^lacks a no-break space/],
  ['fr', 'atlasHexagramsMet', '{count} hexagrammes rencontrés', /^lacks forms for 1/],
  ['fr', 'daysAfterTerm', 'Jour de {termName}', /^has “de {termName}”/],
  ['tr', 'photos', '困 burada', /^has “困”/],
])('a message in %s: %s', (language, id, own, slip) => {
  const message = {
    kind: 'messages',
    id,
    language,
    source: own,
    own: own.replace(/\{\w+, .*\}/, ''),
  };
  expect(slipsIn({ ...message, english: 'A photo', chinese: '照片' })[0]).toMatch(slip);
});

test.each([
  ['vi', '4.overview', 'Hôm nay Mông là con suối.', 'has “Mông” without quẻ'],
  ['ko', '8.name', '비', 'lacks its 괘'],
])('a hexagram in %s: %s, %s', (language, id, own, slip) => {
  const text = { kind: 'hexagrams', id, language, source: own, own };
  expect(slipsIn({ ...text, english: 'Today is Méng.', chinese: '今天是蒙。' })).toContain(slip);
});
