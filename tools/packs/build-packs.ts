import { packDigest } from '../../src/backend/content/pack-digest.ts';
import { traditionalOf } from '../../src/l10n/build/traditional.ts';
import { hexagrams } from '../../src/signs/tables/hexagrams.ts';
import { bodyActions } from './actions/body.ts';
import { festivalActions, termActions } from './actions/days.ts';
import { easeActions } from './actions/ease.ts';
import { mindActions } from './actions/mind.ts';
import type { DayRow, EverydayRow } from './actions/rows.ts';
import { sceneActions } from './actions/scenes.ts';
import { taskActions } from './actions/task.ts';
import { lineNotes } from './line-notes.ts';
import { questionGroups } from './questions.ts';

/** Raise it with every change that people should get: a newer version replaces an older one. */
const contentVersion = '2026.12.2';

const inFourLanguages = (simplified: string, english: string, japanese: string) => ({
  'zh-Hans': simplified,
  'zh-Hant': traditionalOf(simplified).replaceAll('“', '「').replaceAll('”', '」'),
  en: english,
  ja: japanese,
});

/** Two cards that say nearly the same keep a distance in time, as one family. */
const families: Readonly<Record<string, string>> = {
  b18: 'legs',
  b25: 'legs',
  b03: 'sips',
  b38: 'sips',
  m05: 'enough',
  m27: 'enough',
  k33: 'photos',
  k01: 'photos',
};

function card(row: EverydayRow, more: object) {
  const [id, practice, focus, minutes, simplified, english, japanese] = row;
  return {
    id,
    text: inFourLanguages(simplified, english, japanese),
    focus: focus.split(' '),
    practice,
    minutes,
    family: families[id] ?? id,
    when: ['any'],
    ...more,
  };
}

const anywhere = (slot: string) => (row: EverydayRow) => card(row, { slot, scenes: ['*'] });

const daily = (row: DayRow) => {
  const [slot, day] = [row[7], row[8]];
  const when = typeof day === 'string' ? { terms: [day], hemisphere: 'north' } : { dates: [day] };
  return card(row.slice(0, 7) as unknown as EverydayRow, { slot, scenes: ['*'], ...when });
};

const actionCards = () => [
  ...bodyActions.map(anywhere('body')),
  ...taskActions.map(anywhere('task')),
  ...mindActions.map(anywhere('mind')),
  ...sceneActions.map((row) => {
    const [scenes, extras] = [row[7], row[8]];
    const everyday = row.slice(0, 7) as unknown as EverydayRow;
    return card(everyday, { slot: 'task', scenes: scenes.split(' '), ...extras });
  }),
  ...[...termActions, ...festivalActions].map(daily),
  ...easeActions.map((row) => card(row, { slot: 'ease', kind: 'ease', scenes: ['*'] })),
];

const questions = () =>
  Object.entries(questionGroups).flatMap(([group, texts]) =>
    texts.map((text, place) => ({
      id: `q1-${group}-${String(place + 1).padStart(2, '0')}`,
      text: inFourLanguages(...text),
      scenes: [group === 'common' ? '*' : group],
    })),
  );

const notes = () =>
  hexagrams.map(({ number, gloss }, index) => ({
    n: number,
    theme: gloss,
    lines: lineNotes[index]!.split('|'),
  }));

/** An entry a line, so that a change shows as what it is. */
function packText(head: object, name: string, entries: readonly object[]): string {
  const lines = entries.map((entry) => `    ${JSON.stringify(entry)}`).join(',\n');
  const members = Object.entries({ ...head, contentVersion, locale: 'zh-Hans' })
    .map(([key, value]) => `  ${JSON.stringify(key)}: ${JSON.stringify(value)},\n`)
    .join('');
  const text = (sha256: string) =>
    `{\n${members}  "sha256": "${sha256}",\n  "${name}": [\n${lines}\n  ]\n}\n`;
  return text(packDigest(text('')));
}

export const contentPacks = (): readonly { readonly path: string; readonly text: string }[] => [
  {
    path: 'actions/v2',
    text: packText(
      { schemaVersion: 3, enabled: true, ease: true, rule: 'actions/2' },
      'cards',
      actionCards(),
    ),
  },
  {
    path: 'questions/v1',
    text: packText({ schemaVersion: 1, rule: 'evening/2' }, 'questions', questions()),
  },
  { path: 'notes/v1', text: packText({ schemaVersion: 1 }, 'hexagrams', notes()) },
];
