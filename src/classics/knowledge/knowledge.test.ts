/*
 * Tests the packaged documents and the functions that read, search and split them, without drawing
 * anything. Packaged files go through the same parser and lookups as the pages use, while small
 * handmade documents and tables of examples cover the edge cases.
 */
import { readFileSync } from 'node:fs';
import { describe, expect, it } from 'vitest';
import { knowledgePack, parseKbDocument } from '#backend/packs/knowledge-pack.ts';
import { atlasLinkVolumeName } from './atlas-links.ts';
import { kbTargetId, locate, resolveWideTarget } from './kb-target.ts';
import { chapterSummary, splitParenthetical, splitTitle } from './kb-words.ts';

const packaged = (locale: string) => {
  // The path is relative, so the tests must run from the folder that holds `assets`.
  const text = readFileSync(`assets/packs/kb/v1/${locale}.json`, 'utf8');
  const document = knowledgePack.parse(text, locale);
  // The parser can answer with nothing or with 'tooNew' instead of a document, and the error then
  // names the locale at fault.
  if (!document || document === 'tooNew') throw new Error(`${locale} can't be read`);
  return document;
};

describe('the document that comes with the app', () => {
  it.each(['en', 'zh-Hans', 'zh-Hant'])('%s has all that others lead to', (locale) => {
    const document = packaged(locale);
    // Relies on the order of the chapters, which must be the same in each locale.
    const [essays, methods, terms, questions] = document.chapters;
    // The numbers are exact, so adding or removing an entry in the packs means changing them here.
    // Glossaries have groups in place of items, hence the check of the kind.
    expect(
      [essays, methods, questions].map(
        (chapter) => chapter?.kind !== 'glossary' && chapter?.items.length,
      ),
    ).toEqual([3, 7, 10]);
    expect(terms?.kind === 'glossary' && terms.groups.flatMap((group) => group.terms)).toHaveLength(
      29,
    );
    // An id comes back only if it was found, since the home has none and would give undefined.
    for (const id of ['method.dial', 'g.natal', 'term.nine-stars', 'faq.scope', 'dao.mirror'])
      expect(kbTargetId(locate(document, id))).toBe(id);
    expect(locate(document, 'no.such.id')).toEqual({ kind: 'home' });
    expect(kbTargetId(resolveWideTarget(document, { kind: 'home' }))).toBe('method.time');
  });
});

describe('a document from elsewhere', () => {
  it('is read leniently where something is missing', () => {
    // The number and the unknown kind are dropped, which leaves the questions as the first
    // chapter. Missing texts become empty strings, a missing `b` becomes false, and a paragraph
    // that is no list becomes an empty one.
    const document = parseKbDocument({
      chapters: [
        7,
        { kind: 'poem' },
        { kind: 'faq', items: [{ q: 'Why?', a: [[{ t: 'a' }], 'x'] }] },
      ],
    });
    expect(document).toMatchObject({ title: '', intro: [], chapters: [{ kind: 'faq', id: '' }] });
    expect(document.chapters[0]).toMatchObject({ items: [{ a: [[{ t: 'a', b: false }], []] }] });
  });

  // Here a field is present but has the wrong type, which fails the whole document. Unlike the
  // stray 7 among the chapters above, a stray 3 among the items isn't skipped.
  it.each([
    [{ title: 1 }],
    [{ chapters: {} }],
    [{ intro: [3] }],
    [{ intro: [{ t: 'x', b: 'yes' }] }],
    [{ chapters: [{ kind: 'prose', items: [{}, 3] }] }],
  ])('is refused whole for a wrong type: %j', (document) => {
    expect(() => parseKbDocument(document)).toThrow(TypeError);
  });
});

// Covers both widths of colon, one at the front that must not split, and one at the end that
// leaves no subtitle.
it.each([
  ['The idea: A mirror', ['The idea', 'A mirror']],
  ['：二', ['：二', undefined]],
  ['道：', ['道', undefined]],
])('splits the title %s', (title, parts) => expect(splitTitle(title)).toEqual(parts));

// Empty brackets are dropped without leaving a second name, while a headword that starts with its
// bracket stays whole.
it.each([
  ['Line（爻）', ['Line', '爻']],
  ['爻（）', ['爻', undefined]],
  ['（爻）', ['（爻）', undefined]],
])('splits the headword %s', (headword, parts) =>
  expect(splitParenthetical(headword)).toEqual(parts),
);

it('sums a chapter up by its first sentence', () => {
  const chapter = { id: '', no: '', short: '', title: '道', kind: 'prose', items: [] } as const;
  const run = { rite: false, ui: false, action: false, b: false };
  const intro = [
    { ...run, t: '一句。' },
    { ...run, t: '两句。' },
  ];
  // The runs are joined to "一句。两句。" before the cut. The first full stop is at 2, so the first 3
  // characters remain.
  expect(chapterSummary({ ...chapter, intro })).toBe('一句。');
  // With no subtitle, no intro and no glossary groups, nothing is left to say.
  expect(chapterSummary({ ...chapter, intro: undefined })).toBeUndefined();
});

// A route that names a volume decides by itself; a plain 'atlas' goes by the id of the document.
// The last two rows show that a longer id doesn't inherit the volume of the shorter one it begins
// with.
it.each([
  ['atlas.terms', 'term.nayin', 'terms'],
  ['atlas', 'term.nine-stars-more', 'natal'],
  ['atlas', 'term.terms24', 'terms'],
  ['atlas', 'term.terms24-more', undefined],
])('leads by %s from %s to %s', (route, documentId, volume) =>
  expect(atlasLinkVolumeName({ label: '', route }, documentId)).toBe(volume),
);
