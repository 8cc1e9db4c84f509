/*
 * Builds one document for each language from its knowledge texts, in four chapters: essays,
 * casting methods, a glossary and questions. The id lists fix which entries there are and their
 * order. entriesIn holds each file against its list before knowledgeIn looks anything up, so those
 * lookups can take an entry for granted. Marks in the texts become flagged runs, and words between
 * tildes are looked up in the old books on the way. Nothing is caught here, so one bad entry or
 * quotation ends the whole run.
 */
import {
  givenTexts,
  type TextTree,
  textsByPath,
  traditionalTexts,
} from '../../src/l10n/build/text-folders.ts';
import { traditionalOf } from '../../src/l10n/build/traditional.ts';
import type { CastMethod } from '../../src/signs/engine/casting-request.ts';
import { type SkinType, skinTypes } from '../../src/ui/skin/skins.ts';
import { languagesWithWhole } from '../texts/text-kinds.ts';
import { checkTranslatedQuotation, placeOfQuotation } from './classics/build-classics.ts';

/** Raise it with every change that people should get: a newer version replaces an older one. */
const contentVersion = '2026.12.3';

/**
 * Each id is also the key in essays.json, and its position gives the essay its number.
 */
const essays = ['mirror', 'resonance', 'craft'];

/** In the order of the strip below the Dial. */
const methods: readonly CastMethod[] = [
  'time',
  'text',
  'dial',
  'daily',
  'coins',
  'observed',
  'numbers',
];

// biome-ignore format: a group a line
const groups: Readonly<Record<string, readonly string[]>> = {
  symbol: ['sign', 'hexagrams', 'trigrams', 'yao', 'change', 'derived', 'fuxi-diagram'],
  space: ['tianxin', 'mountains24', 'true-north'],
  time: ['terms24', 'pentads', 'ecliptic', 'ganzhi', 'shichen', 'calendar-policy', 'jianchu', 'huangdao', 'xiu28', 'zassetsu'],
  natal: ['four-pillars', 'zodiac-lichun', 'nayin', 'nine-stars'],
  life: ['scenes', 'focus', 'preconditions', 'seal', 'skins'],
};

const questions = [
  '1',
  '2',
  '3',
  '4',
  'different-signs',
  'natal',
  'no-bazi',
  'question-destination',
  'switch-phone',
  'scope',
];

/** Where an entry leads in the atlas. */
const atlasLinks: Readonly<Record<string, string>> = {
  terms24: 'atlas.terms',
  pentads: 'atlas.terms',
  hexagrams: 'atlas.hexagrams',
  'four-pillars': 'atlas.natal',
  'zodiac-lichun': 'atlas.natal',
  nayin: 'atlas.natal',
  'nine-stars': 'atlas.natal',
};

/** Set in a box of their own. */
const callouts = new Set(['calendar-policy', 'scope']);

/**
 * A stretch of text with one mark at most. A flag is true or left out, so plain words carry
 * nothing but t.
 */
interface Run {
  readonly t: string;
  readonly rite?: true;
  readonly ui?: true;
  readonly action?: true;
  readonly b?: true;
}

type Paragraph = readonly Run[];

/** [a control], {something to do}, ~old words~ and *what matters*, each with its mark. */
const marked = /\[([^\]]+)\]|\{([^}]+)\}|~([^~]+)~|\*([^*]+)\*/g;

/**
 * "Press [Cast] now" gives "Press " plain, "Cast" with ui, and " now" plain. Marks don't nest: in
 * "*a [b] c*" the brackets stay as text within the bold run. A mark without its partner stays as
 * it is written.
 */
function paragraphOf(text: string): Paragraph {
  const runs: Run[] = [];
  // Skips empty stretches, so a text that begins with a mark, or has two side by side, gets no
  // empty run between.
  const addPlain = (words: string) => words && runs.push({ t: words });
  let end = 0;
  for (const match of text.matchAll(marked)) {
    addPlain(text.slice(end, match.index));
    end = match.index + match[0].length;
    // One group is set per match, and it has at least one character, so testing for truth is
    // enough below.
    const [, control, action, old, strong] = match;
    if (control) runs.push({ t: control, ui: true });
    if (action) runs.push({ t: action, action: true });
    if (strong) runs.push({ t: strong, b: true });
    if (old) runs.push({ t: old, rite: true });
  }
  // The rest after the last mark, or the whole text when there was none, as end is then still 0.
  addPlain(text.slice(end));
  return runs;
}

/** What is quoted in Chinese has to stand in an old book, and comes from there in its own script. */
const inTraditional = (text: string): string =>
  text
    .split(/(~[^~]+~)/)
    .map((piece) =>
      piece.startsWith('~')
        ? `~${placeOfQuotation(piece.slice(1, -1)).traditionalWords}~`
        : traditionalOf(piece),
    )
    .join('');

/**
 * Texts for zh-Hant are converted with inTraditional, while the other folders give theirs as
 * written.
 */
const textsIn = (folder: string, file: string): TextTree => {
  const kind = `knowledge/${file}`;
  return folder === 'zh-Hant'
    ? traditionalTexts(kind, undefined, inTraditional)
    : givenTexts(folder, kind);
};

type Entry = Readonly<Record<string, string | readonly string[] | undefined>>;
type Entries = Readonly<Record<string, Entry>>;

interface Home {
  readonly title: string;
  readonly intro: string;
  readonly footer: string;
  readonly chapters: Entries;
  readonly groups: Entries;
}

/** The entries of a file. One that is missing or that no chapter has stops the build. */
function entriesIn(folder: string, file: string, ids: readonly string[]): Entries {
  // The cast checks nothing. What follows compares ids alone, not the fields within an entry.
  const entries = textsIn(folder, file) as unknown as Entries;
  // Looks for a listed id that the file lacks first, then for one in the file that isn't listed;
  // the error names just the first found.
  const problem =
    ids.find((id) => entries[id] === undefined) ??
    Object.keys(entries).find((id) => !ids.includes(id));
  if (problem) throw new Error(`texts/${folder}/knowledge/${file}.json: see "${problem}"`);
  // Translations are compared with the Chinese texts, so the Chinese folders have nothing to be
  // compared with here.
  if (!folder.startsWith('zh')) checkOldWords(folder, file);
  return entries;
}

/**
 * Joins a list into one text, so quotations count through all its paragraphs in a row. Tildes have
 * to come in pairs, or one would pair with the next paragraph's. No text gives an empty list.
 */
function oldWordsIn(texts: string | readonly string[] | undefined): readonly string[] {
  const text = [texts ?? []].flat().join('\n');
  return [...text.matchAll(/~([^~]+)~/g)].map(([, words]) => words!);
}

/** What is quoted in translation has to stand where the Chinese words of the same text do. */
function checkOldWords(folder: string, file: string): void {
  const kind = `knowledge/${file}`;
  const chinese = textsByPath(givenTexts('zh-Hans', kind));
  for (const [id, texts] of textsByPath(givenTexts(folder, kind))) {
    const oldWords = oldWordsIn(chinese.get(id));
    // Quotations are matched by position: the second in translation is checked against the second
    // in Chinese, so a translation must keep their order. It may quote fewer, but a third where
    // Chinese has two finds undefined and throws.
    for (const [index, words] of oldWordsIn(texts).entries()) {
      const old = oldWords[index];
      if (old === undefined) throw new Error(`texts/${folder}/${kind}.json: ${id} quotes nothing`);
      checkTranslatedQuotation(words, placeOfQuotation(old), folder, `${kind}.json, ${id}`);
    }
  }
}

/**
 * Chapters and essays both take their Chinese numbers from here, so neither can go beyond four
 * without another numeral.
 */
const numerals = ['一', '二', '三', '四'];

function knowledgeIn(locale: string) {
  const isChinese = locale.startsWith('zh');
  // Meant for fields of one string: a list would come out joined with commas. A missing text
  // becomes an empty one.
  const plain = (text: string | readonly string[] | undefined): string => String(text ?? '');
  const paragraph = (text: string | readonly string[] | undefined) => paragraphOf(plain(text));
  // A single string and a list both become a list of paragraphs, and a missing text an empty list.
  const body = (texts: string | readonly string[] | undefined) =>
    [texts ?? []].flat().map(paragraphOf);

  // This file doesn't go through entriesIn, so a chapter or group missing from it shows only as a
  // failed property access further down.
  const home = textsIn(locale, 'home') as unknown as Home;
  const numberOf = (index: number) => (isChinese ? numerals[index]! : String(index + 1));
  const chapter = (id: string, index: number, kind: string) => ({
    kind,
    id: `ch.${id}`,
    no: numberOf(index),
    short: plain(home.chapters[id]!.short),
    title: plain(home.chapters[id]!.title),
  });

  // All four files are read and checked before anything is put together. The lists given here must
  // be the ones walked below, or an entry could be undefined there.
  const essayTexts = entriesIn(locale, 'essays', essays);
  const methodTexts = entriesIn(locale, 'methods', methods);
  const termTexts = entriesIn(locale, 'terms', Object.values(groups).flat());
  const questionTexts = entriesIn(locale, 'questions', questions);

  const term = (id: string) => {
    // Every field not named here becomes a facet under its own key, so a new field in the terms
    // file reaches the document with no change to this code.
    const { name, body: texts, items = [], itemTexts = [], ...others } = termTexts[id]!;
    const facets = Object.entries(others).map(([facet, text]) => [facet, paragraph(text)]);
    // Items and skin types are paired by index. Equal length is checked, but not order, so a
    // reordered text would describe the wrong skin.
    if (id === 'skins' && items.length !== skinTypes.length) throw new Error('Not all skins');
    const skin = (index: number): { readonly skin?: SkinType } =>
      id === 'skins' ? { skin: skinTypes[index]! } : {};
    // Facets, items, links and callout are left out altogether when there is nothing to put in
    // them, not given as empty values.
    return {
      id: `term.${id}`,
      headword: plain(name),
      body: body(texts),
      ...(facets.length > 0 && { facets: Object.fromEntries(facets) }),
      ...(items.length > 0 && {
        items: [items].flat().map((lead, index) => ({
          lead: plain(lead),
          ...skin(index),
          body: paragraph(itemTexts[index]),
        })),
      }),
      ...(atlasLinks[id] && { links: [{ label: '', route: atlasLinks[id] }] }),
      ...(callouts.has(id) && { callout: true }),
    };
  };

  // Chapter numbers are passed by hand, not taken from the array: chapter('faq', 3, 'faq') is 四 in
  // Chinese and 4 elsewhere. Moving a chapter means changing its index too.
  return {
    schemaVersion: 1,
    contentVersion,
    locale,
    title: plain(home.title),
    intro: paragraph(home.intro),
    footer: plain(home.footer),
    chapters: [
      {
        ...chapter('dao', 0, 'prose'),
        items: essays.map((id, index) => ({
          id: `dao.${id}`,
          no: numberOf(index),
          title: plain(essayTexts[id]!.title),
          body: body(essayTexts[id]!.body),
        })),
      },
      {
        ...chapter('methods', 1, 'methods'),
        items: methods.map((key) => {
          // The entry is sure to exist, but a field left out of it raises no error and comes out
          // empty.
          const { name, alias, essence, scenes, steps } = methodTexts[key]!;
          return {
            id: `method.${key}`,
            key,
            name: plain(name),
            alias: plain(alias),
            essence: body(essence),
            scenes: paragraph(scenes),
            steps: body(steps),
          };
        }),
      },
      {
        ...chapter('glossary', 2, 'glossary'),
        groups: Object.entries(groups).map(([id, terms]) => ({
          id: `g.${id}`,
          title: plain(home.groups[id]!.title),
          subtitle: plain(home.groups[id]!.subtitle),
          terms: terms.map(term),
        })),
      },
      {
        ...chapter('faq', 3, 'faq'),
        items: questions.map((id) => ({
          id: `faq.${id}`,
          q: plain(questionTexts[id]!.question),
          a: body(questionTexts[id]!.answer),
          ...(callouts.has(id) && { callout: true }),
        })),
      },
    ],
  };
}

/** The Compendium in each language that has the whole of it. */
export const knowledgePacks = () =>
  languagesWithWhole('knowledge/').map((locale) => ({ locale, document: knowledgeIn(locale) }));
