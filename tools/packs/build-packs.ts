import { elementKeys } from '../../src/almanac/picks/day-of-sign.ts';
import { packDigest } from '../../src/backend/content/pack-digest.ts';
import { actionTextLanguages } from '../../src/backend/packs/action-texts.ts';
import { givenTexts, traditionalTexts } from '../../src/l10n/build/text-folders.ts';
import { defaultEveningQuestions } from '../../src/signs/engine/evening-question.ts';
import { hexagrams } from '../../src/signs/tables/hexagrams.ts';
import { trigrams } from '../../src/signs/tables/trigrams.ts';
import {
  bodyCards,
  type CardRow,
  easeCards,
  festivalCards,
  mindCards,
  sceneCards,
  taskCards,
  termCards,
} from './action-cards.ts';
import { almanacGlossary } from './almanac-glossary.ts';
import { suggestionPacks } from './ask-questions.ts';
import { atlasPacks, atlasQuotations } from './atlas.ts';
import {
  classicsBaseline,
  classicsFiles,
  deskPassages,
  oldLines,
  placeOfQuotation,
} from './classics/build-classics.ts';
import { knowledgePacks } from './knowledge.ts';

/** Raise it with every change that people should get: a newer version replaces an older one. */
const contentVersion = '2026.12.5';

type Texts = Readonly<Record<string, string>>;

/** A set counts only when it is whole; an id that nobody knows is a mistake. */
function wholeTexts(language: string, kind: string, ids: readonly string[]): Texts | undefined {
  const texts = givenTexts(language, kind) as Texts;
  const stranger = Object.keys(texts).find((id) => !ids.includes(id));
  if (stranger !== undefined)
    throw new Error(`texts/${language}/${kind}.json: no text "${stranger}"`);
  return ids.every((id) => id in texts) ? texts : undefined;
}

/** Gives a text in all languages that have the whole kind. */
function translations(kind: string, ids: readonly string[], languages: readonly string[]) {
  const wholes = languages.flatMap((language) => {
    const texts = wholeTexts(language, kind, ids);
    if (!texts && ['zh-Hans', 'en'].includes(language)) {
      const missing = ids.find((id) => !(id in givenTexts(language, kind)));
      throw new Error(`texts/${language}/${kind}.json: "${missing}" is missing`);
    }
    if (!texts) return [];
    const own = [language, texts] as const;
    const traditional = ['zh-Hant', traditionalTexts(kind) as Texts] as const;
    return language === 'zh-Hans' ? [own, traditional] : [own];
  });
  return (id: string): Texts =>
    Object.fromEntries(wholes.map(([language, texts]) => [language, texts[id]!]));
}

/** A card has the element of its first trigram. */
const natureOf = (keys: readonly string[]) => ({
  trigrams: keys,
  element: elementKeys[trigrams.find(({ key }) => key === keys[0])!.element],
});

const cardsOf = (slot: string, rows: readonly CardRow[]) =>
  rows.map(([id, practice, themes, minutes, options = {}]) => ({
    id,
    focus: themes.split(' '),
    practice,
    minutes,
    family: options.family ?? id,
    when: options.when ?? ['any'],
    slot: options.slot ?? slot,
    ...(slot === 'ease' && { kind: 'ease' }),
    scenes: (options.scenes ?? '*').split(' '),
    ...(options.needs && { needs: options.needs }),
    ...(options.season && { season: options.season }),
    ...(options.trigrams && natureOf(options.trigrams.split(' '))),
    ...(options.term && { terms: [options.term], hemisphere: 'north' }),
    ...(options.dates && { dates: [options.dates] }),
  }));

const cards = [
  ...cardsOf('body', bodyCards),
  ...cardsOf('task', taskCards),
  ...cardsOf('mind', mindCards),
  ...cardsOf('task', sceneCards),
  ...cardsOf('mind', [...termCards, ...festivalCards]),
  ...cardsOf('ease', easeCards),
];
const cardIds = cards.map(({ id }) => id);

function actionCards() {
  const textOf = translations('actions', cardIds, ['zh-Hans', 'en', 'ja']);
  return cards.map(({ id, ...card }) => ({ id, text: textOf(id), ...card }));
}

/**
 * The ids of evening questions are made of the scene and the place in it and stand in kept signs:
 * new ones come at the end of their scene, and no place is moved or used again.
 */
function questions() {
  const texts = questionTexts();
  const ids = Object.keys(texts).filter((id) => !isBuiltin(id));
  return ids.map((id) => {
    const scene = id.split('-')[1]!;
    return { id, text: texts[id]!, scenes: [scene === 'common' ? '*' : scene] };
  });
}

function questionTexts(): Readonly<Record<string, Texts>> {
  const ids = Object.keys(givenTexts('zh-Hans', 'questions'));
  const textOf = translations('questions', ids, ['zh-Hans', 'en', 'ja', ...actionTextLanguages]);
  return Object.fromEntries(ids.map((id) => [id, textOf(id)]));
}

/** Signs have these without a library. The engine has them in Chinese. */
const isBuiltin = (id: string): boolean => id.startsWith('builtin-');

function builtinQuestions(): Readonly<Record<string, Texts>> {
  const texts = Object.entries(questionTexts()).flatMap(([id, text]) => {
    const { 'zh-Hans': question, ...others } = text;
    return isBuiltin(id) ? [[question!, others] as const] : [];
  });
  const questions = Object.fromEntries(texts);
  const missing = Object.values(defaultEveningQuestions)
    .flat()
    .find((question) => !(question in questions));
  if (missing) throw new Error(`texts/zh-Hans/questions.json lacks ${missing}`);
  return questions;
}

function notes() {
  const texts = givenTexts('zh-Hans', 'hexagrams');
  return hexagrams.map(({ number, gloss }) => ({
    n: number,
    theme: gloss,
    lines: (texts[number] as { readonly notes: readonly string[] }).notes,
  }));
}

/** An entry a line, so that a change shows as what it is. */
function packText(head: object, name: string, entries: readonly object[]) {
  const lines = entries.map((entry) => `    ${JSON.stringify(entry)}`).join(',\n');
  const members = Object.entries({ ...head, contentVersion, locale: 'zh-Hans' })
    .map(([key, value]) => `  ${JSON.stringify(key)}: ${JSON.stringify(value)},\n`)
    .join('');
  const text = (sha256: string) =>
    `{\n${members}  "sha256": "${sha256}",\n  "${name}": [\n${lines}\n  ]\n}\n`;
  return text(packDigest(text('')));
}

export interface MadeFile {
  readonly path: string;
  readonly text: string | Uint8Array;
}

/** The actions in languages that the library itself doesn't speak, each in a file of its own. */
const translatedActions = (): readonly MadeFile[] =>
  actionTextLanguages.flatMap((locale) => {
    const texts = wholeTexts(locale, 'actions', cardIds);
    if (!texts) return [];
    const text = (sha256: string) =>
      `${JSON.stringify({ schemaVersion: 1, contentVersion, locale, sha256, texts }, null, 2)}\n`;
    return [{ path: `actions/v2/${locale}.json`, text: text(packDigest(text(''))) }];
  });

/** The old books, and the atlas with what it quotes of them. */
function atlasAndClassics(): readonly MadeFile[] {
  const quoted = Object.fromEntries(
    Object.entries(atlasQuotations()).map(([key, words]) => [key, placeOfQuotation(words)]),
  );
  const files = classicsFiles(quoted);
  return [
    ...atlasPacks(quoted).map(({ locale, document }) => ({
      path: `atlas/v1/${locale}.json`,
      text: `${JSON.stringify(document, null, 1)}\n`,
    })),
    ...files.map(({ path, content }) => ({
      path: `classics/v1/${path}`,
      text: `${JSON.stringify(content)}\n`,
    })),
    { path: 'classics/v1/cn-baseline.json.gz', text: classicsBaseline(files) },
  ];
}

/** By their paths on the content host. */
export const contentPacks = (): readonly MadeFile[] => [
  {
    path: 'actions/v2/zh-Hans.json',
    text: packText(
      { schemaVersion: 3, enabled: true, ease: true, rule: 'actions/2' },
      'cards',
      actionCards(),
    ),
  },
  ...translatedActions(),
  {
    path: 'questions/v1/zh-Hans.json',
    text: packText({ schemaVersion: 1, rule: 'evening/2' }, 'questions', questions()),
  },
  {
    path: 'notes/v1/zh-Hans.json',
    text: packText({ schemaVersion: 1 }, 'hexagrams', notes()),
  },
  { path: 'almanac/v1/notes.json', text: almanacGlossary() },
  ...suggestionPacks().map(({ locale, document }) => ({
    path: `ask/v1/${locale}.json`,
    text: `${JSON.stringify(document, null, 1)}\n`,
  })),
  ...atlasAndClassics(),
  ...knowledgePacks().map(({ locale, document }) => ({
    path: `kb/v1/${locale}.json`,
    text: `${JSON.stringify(document, null, 1)}\n`,
  })),
];

const inBothScripts = <Texts>(textsIn: (script: 'zh-Hans' | 'zh-Hant') => Texts) => ({
  'zh-Hans': textsIn('zh-Hans'),
  'zh-Hant': textsIn('zh-Hant'),
});

/** What the app's scripts have of the same texts. The compiler reads it, so it is kept. */
export const textTables = (): readonly MadeFile[] =>
  Object.entries({
    'src/signs/tables/old-lines': inBothScripts(oldLines),
    'src/almanac/picks/builtin-questions': builtinQuestions(),
    'src/faces/forms/thread-book/passages': inBothScripts(deskPassages),
  }).map(([name, table]) => ({
    path: `${name}.data.json`,
    text: `${JSON.stringify(table, null, 1)}\n`,
  }));
