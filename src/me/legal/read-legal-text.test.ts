/*
 * Checks how readLegalText splits a document and drops what no fact supports, first on a small
 * sample and then on the app's own texts. The last two tests feed it from legalFactsIn, so they
 * cover the conditions in the texts together with the facts that meet them.
 */
import { expect, test } from 'vitest';
import { legalTextsOf } from '#l10n/build/legal-texts.ts';
import { localeNames } from '#l10n/locales.ts';
import { legalFactsIn } from './legal-facts.ts';
import { readLegalText } from './read-legal-text.ts';

/**
 * A line between two of these is a heading. Four dashes stay part of a paragraph, and what follows
 * three in the introduction is dropped.
 */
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
  // Without facts a sentence with a placeholder goes, not its whole paragraph: 另一句。 stays though
  // the sentence before it is gone. Section Two consists of nothing else, so its heading goes too.
  expect(readLegalText(file, {})).toEqual({
    lead: 'The lead.',
    introduction: ['More.'],
    sections: [{ heading: 'One', paragraphs: ['First.', '另一句。\n----\nno heading\n----'] }],
  });
  const told = readLegalText(file, { maker: 'A. Maker', contact: 'mail@example.com' });
  expect(told.lead).toBe('The lead. A. Maker wrote it.');
  expect(told.sections[1]?.paragraphs).toEqual(['Write to mail@example.com.']);
});

// Without any facts the least text is left, and even that must hold together.
test.each(localeNames)('in %s each document has its lead and its headings', (localeName) => {
  for (const { text } of Object.values(legalTextsOf(localeName)) as { text: string }[]) {
    const { lead, sections } = readLegalText(text, {});
    expect(lead).toBeTruthy();
    expect(sections.length).toBeGreaterThan(2);
    expect(JSON.stringify(sections)).not.toMatch(/\{\w+\}|-{4}/);
  }
});

test.each([
  ['en', 'Questions about your data', 'Feedback'],
  ['zh', '关于你的数据', '意见反馈'],
] as const)(
  'in %s the privacy policy says once whom to ask about one’s data',
  (localeName, heading, name) => {
    const { privacy } = legalTextsOf(localeName) as { privacy: { text: string } };
    // Collects from every section with this heading, so advice given twice would show up as an
    // extra paragraph.
    const toAsk = (app: Parameters<typeof legalFactsIn>[1], maker: typeof __MAKER__) =>
      readLegalText(privacy.text, legalFactsIn(localeName, app, maker))
        .sections.filter((section) => section.heading === heading)
        .flatMap(({ paragraphs }) => paragraphs);
    const mail = 'mail@example.com';
    const withMail = [{}, { hasFeedback: true }].flatMap((app) => toAsk(app, { contact: mail }));
    // One paragraph from each of the two apps, and the same one: where there is an address, having
    // feedback changes nothing.
    expect(withMail).toEqual([withMail[0], withMail[0]]);
    expect(withMail[0]).toContain(mail);
    expect(withMail[0]).not.toContain(name);
    // Without a contact, legalFactsIn sets onlyFeedback, and the policy points there instead.
    expect(toAsk({ hasFeedback: true }, {})).toEqual([expect.stringContaining(name)]);
    expect(toAsk({}, {})).toEqual([]);
  },
);

test.each([
  ['en', /message|Feedback|Data and privacy|newer texts/],
  ['zh', /留言|反馈|数据与隐私|较新|哪一卦/],
] as const)(
  'in %s the policy of an edition without messages, reports and texts of a host speaks of none',
  (localeName, words) => {
    const { privacy } = legalTextsOf(localeName) as { privacy: { text: string } };
    // The empty maker keeps the values of __MAKER__ out of the result.
    const textFor = (app: Parameters<typeof legalFactsIn>[1]) =>
      JSON.stringify(readLegalText(privacy.text, legalFactsIn(localeName, app, {})));
    expect(textFor({})).not.toMatch(words);
    // Shows that the pattern does match where the features exist; without this, the check before
    // it could pass on words that no text contains.
    expect(textFor({ hasFeedback: true, hasReports: true })).toMatch(words);
  },
);
