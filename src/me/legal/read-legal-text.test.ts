import { expect, test } from 'vitest';
import { legalTextsOf } from '#l10n/build/legal-texts.ts';
import { localeNames } from '#l10n/locales.ts';
import { readLegalText } from './read-legal-text.ts';

const rule = '-----';
const file = [
  'Title',
  '',
  'The lead. {maker} wrote it.',
  '',
  'More.',
  '---',
  'Left out.',
  rule,
  'One',
  rule,
  'First.',
  '',
  '在{country}。另一句。',
  '----',
  'no heading',
  '----',
  rule,
  'Two',
  rule,
  'Write to {contact}.',
].join('\n');

test('a document is read part by part, without what nobody has told', () => {
  expect(readLegalText(file, {})).toEqual({
    lead: 'The lead.',
    introduction: ['More.'],
    sections: [{ heading: 'One', paragraphs: ['First.', '另一句。\n----\nno heading\n----'] }],
  });
  const told = readLegalText(file, { maker: 'A. Maker', contact: 'mail@example.com' });
  expect(told.lead).toBe('The lead. A. Maker wrote it.');
  expect(told.sections[1]?.paragraphs).toEqual(['Write to mail@example.com.']);
});

test.each(localeNames)('in %s each document has its lead and its headings', (localeName) => {
  for (const { text } of Object.values(legalTextsOf(localeName)) as { text: string }[]) {
    const { lead, sections } = readLegalText(text, {});
    expect(lead).toBeTruthy();
    expect(sections.length).toBeGreaterThan(2);
    expect(JSON.stringify(sections)).not.toMatch(/\{\w+\}|-{4}/);
  }
});
