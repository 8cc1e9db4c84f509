/*
 * Serialises the almanac's word lists as JSON text in which the text fields are objects keyed by
 * language tag. Lists with a coreIndex take their order from the calendar tables, the hours and
 * observances from the keys of the English texts. Apart from the clash names, entries get their
 * fields through entryTexts, which looks up the same group and id in each language's tree and
 * skips a language that lacks the text.
 */
import { onDemand } from '../../src/base/on-demand.ts';
import { officers, spirits } from '../../src/calendar/day-officers.ts';
import { lodgeStars } from '../../src/calendar/lodge-stars.ts';
import { branches } from '../../src/calendar/sexagenary.ts';
import {
  checkIds,
  givenTexts,
  type TextTree,
  traditionalTexts,
} from '../../src/l10n/build/text-folders.ts';
import { writtenLanguages } from '../texts/text-kinds.ts';

// Puts together what newcomers are told about the words of the almanac, all languages in one file.

const kind = 'almanac';

/**
 * Simplified Chinese is taken out because its texts go into the map under the tag zh instead.
 */
const languages = writtenLanguages.filter((folder) => folder !== 'zh-Hans');

/** Only languages in which somebody has written anything: others read the English entries. */
const textsByLanguage = onDemand((): ReadonlyMap<string, TextTree> => {
  const chinese = givenTexts('zh-Hans', kind);
  const english = givenTexts('en', kind);
  const others = languages.flatMap((language) => {
    const own = givenTexts(language, kind);
    checkIds(own, [english], language, kind);
    return Object.keys(own).length > 0 ? [[language, own] as const] : [];
  });
  return new Map([['zh', chinese], ['zh-Hant', traditionalTexts(kind)], ...others]);
});

/**
 * A missing group or entry reads as an empty tree, so lookups can be nested without a check at
 * each step.
 */
const partIn = (tree: TextTree, id: string): TextTree => (tree[id] ?? {}) as TextTree;

const fields = [
  ['name_display', 'name'],
  ['brief', 'brief'],
  ['alias', 'alias'],
] as const;

/** The fields of one entry in all languages that have them. */
function entryTexts(group: string, id?: string): object {
  const trees = [...textsByLanguage()].map(([language, tree]) => {
    const part = partIn(tree, group);
    // Without an id the group is itself the entry: for clash, the fields are looked for right
    // beside the nested names.
    return [language, id === undefined ? part : partIn(part, id)] as const;
  });
  return Object.fromEntries(
    fields.flatMap(([field, name]) => {
      const texts = trees.flatMap(([language, entry]) =>
        typeof entry[name] === 'string' ? [[language, entry[name]]] : [],
      );
      // A field that no language has is dropped whole instead of standing there as an empty
      // object.
      return texts.length > 0 ? [[field, Object.fromEntries(texts)]] : [];
    }),
  );
}

/**
 * coreIndex is the place in the given list, from 0, so reordering a calendar table renumbers its
 * entries.
 */
const numbered = (group: string, names: readonly string[]): readonly object[] =>
  names.map((name, coreIndex) => ({ coreIndex, ...entryTexts(group, name) }));

function clashNames(): readonly object[] {
  const names = [...textsByLanguage()].map(
    ([language, tree]) => [language, partIn(partIn(tree, 'clash'), 'names')] as const,
  );
  // Unlike in entryTexts, name_display stays even when no language names the branch, as an empty
  // object.
  return branches.map((branch, coreIndex) => ({
    coreIndex,
    name_display: Object.fromEntries(
      names.flatMap(([language, own]) => (own[branch] ? [[language, own[branch]]] : [])),
    ),
  }));
}

const withIds = (group: string): readonly object[] =>
  Object.keys(partIn(givenTexts('en', kind), group)).map((id) => ({
    id,
    ...entryTexts(group, id),
  }));

export function almanacGlossary(): string {
  const families: Readonly<Record<string, readonly object[]>> = {
    jianchu: numbered('officers', [...officers]),
    huangdao: numbered(
      'gods',
      spirits.map(({ name }) => name),
    ),
    xiu: numbered(
      'lodges',
      lodgeStars.map(({ lodge }) => lodge),
    ),
    explanations: [{ id: 'chong', ...entryTexts('clash') }],
    clashes: clashNames(),
    shichen: withIds('hours'),
    observances: withIds('observances'),
  };
  const members = Object.entries(families).map(([family, entries]) => {
    const lines = entries.map((entry) => `    ${JSON.stringify(entry)}`).join(',\n');
    return `  ${JSON.stringify(family)}: [\n${lines}\n  ]`;
  });
  return `{\n  "schemaVersion": 1,\n${members.join(',\n')}\n}\n`;
}
