import { sha256Hex } from '../../src/base/digests.ts';
import type { PreferenceValue } from '../../src/platform/preferences.ts';
import { castingRequest } from '../../src/signs/engine/casting-request.ts';
import { SignEngine } from '../../src/signs/engine/sign-engine.ts';
import type { SampleDevice } from '../../src/store/samples/sample-device.ts';
import { pngOf } from '../png.ts';
import { firstTables } from './old-databases.ts';

const day = (number: number) => Date.UTC(2024, 2, number, 8, 30);
const zone = { tzLabel: 'Asia/Shanghai', tzOffsetMinutes: 480 };

/** Invented readings, as the first versions wrote them. */
const readings = [
  { instantMs: day(1), question: 'Shall we move to the coast?' },
  { instantMs: day(2), question: '要不要去看他？' },
  { instantMs: day(3) },
  { instantMs: day(4), question: 'A walk before the rain?' },
].map((cast) => {
  const sign = SignEngine.compute(castingRequest({ ...zone, ...cast }));
  const savedAt = new Date(cast.instantMs + 60_000).toISOString();
  return { id: sign.id, savedAt, input: SignEngine.toJson(sign.input), sign };
});
const [first, second, third, fourth] = readings as unknown as readonly [
  (typeof readings)[0],
  (typeof readings)[0],
  (typeof readings)[0],
  (typeof readings)[0],
];
const savedForm = ({ id, savedAt, input }: (typeof readings)[0]) => ({ id, savedAt, input });
const actionOf = ({ sign }: (typeof readings)[0], place = 0) => sign.content.actions[place]!.id;

/** Small pictures in one colour each. */
const pictures = [
  [190, 40, 30],
  [40, 120, 90],
  [220, 180, 90],
  [60, 80, 160],
].map((colour) => {
  const rgb = new Uint8Array(48 * 48 * 3).map((_, at) => colour[at % 3]!);
  const bytes = pngOf({ width: 48, height: 48, rgb });
  return { id: sha256Hex(bytes), content: Buffer.from(bytes).toString('base64') };
});
const photoPath = (id: string) => `sign_photos/${id}.jpg`;
const files = Object.fromEntries(pictures.map(({ id, content }) => [photoPath(id), content]));

const scoped = (scope: string, values: Readonly<Record<string, PreferenceValue>>) =>
  Object.fromEntries(
    Object.entries(values).map(([key, value]) => [`tessavel_u_${scope}_${key}`, value]),
  );

/** Everything stands in preferences. */
const firstDevice: SampleDevice = {
  files,
  preferences: {
    tessavel_skin: 2,
    tessavel_home_timezone: 'Asia/Tokyo',
    tessavel_civil_midnight: false,
    tessavel_default_method: 'coins',
    tessavel_default_scene: 'daily',
    tessavel_display_name: 'Lin Yu',
    tessavel_seal_name: '林',
    tessavel_saved_readings: JSON.stringify([first, second, third].map(savedForm)),
    tessavel_favorites: [second.id],
    tessavel_checkins: [`${first.id}:${actionOf(first)}`, 'no action'],
    tessavel_reflections: JSON.stringify({
      [first.id]: 'The moon was low over the harbour.',
      [third.id]: '雨停了，灯还亮着。',
    }),
    tessavel_sign_meta: JSON.stringify({
      [first.id]: { title: 'To the coast', heading: -30, seen: true },
    }),
    tessavel_reading_photos: JSON.stringify({
      [first.id]: [
        { sha256: pictures[0]!.id, width: 48, height: 48, created_at: day(1) },
        photoPath(pictures[1]!.id),
        { sha256: pictures[2]!.id, width: 48, height: 48 },
        photoPath(pictures[3]!.id),
      ],
    }),
    ...scoped('acct-7', {
      tessavel_skin: 1,
      tessavel_saved_readings: JSON.stringify([savedForm(fourth)]),
      tessavel_reflections: '{"damaged":',
      tessavel_favorites: [fourth.id],
    }),
  },
};

interface OldItem {
  readonly scope?: string;
  readonly kind: string;
  readonly id: string;
  readonly payload: object | null;
  readonly isSynced?: boolean;
}

function itemRow({ scope = 'guest', kind, id, payload, isSynced = false }: OldItem, place: number) {
  const deleted = payload === null ? 1 : 0;
  const dirty = scope !== 'guest' && !isSynced ? 1 : 0;
  const json = payload && JSON.stringify(payload);
  const args = [scope, kind, id, json, day(5) + place, 'phone', deleted, dirty, null];
  return { sql: 'INSERT INTO records VALUES (?,?,?,?,?,?,?,?,?)', args };
}

const account = { scope: 'acct-7' };
const items: readonly OldItem[] = [
  { kind: 'setting', id: 'skin', payload: { value: 'paper' } },
  { kind: 'local.flag', id: 'readings_touched', payload: {} },
  { kind: 'reading', id: first.id, payload: savedForm(first) },
  { kind: 'reading', id: second.id, payload: savedForm(second) },
  { kind: 'note', id: first.id, payload: { snapshotId: first.id, text: 'Packed two coats.' } },
  {
    kind: 'checkin',
    id: `${second.id}:${actionOf(second, 1)}`,
    payload: { snapshotId: second.id, actionId: actionOf(second, 1) },
  },
  { kind: 'favorite', id: first.id, payload: {} },
  { kind: 'photo', id: `${first.id}#0`, payload: { signId: first.id, sha256: pictures[0]!.id } },
  { kind: 'photo', id: `${first.id}#1`, payload: { sha256: pictures[1]!.id } },
  { ...account, kind: 'reading', id: third.id, payload: savedForm(third), isSynced: true },
  { ...account, kind: 'favorite', id: third.id, payload: {}, isSynced: true },
  { ...account, kind: 'reading', id: fourth.id, payload: savedForm(fourth) },
  { ...account, kind: 'note', id: third.id, payload: null },
];

const thread = {
  id: 'talk-1',
  sign: { id: first.id },
  createdAt: new Date(day(2)).toISOString(),
  sourceInput: first.input,
  title: 'About the coast',
  turns: [
    {
      id: 'turn-1',
      at: new Date(day(2)).toISOString(),
      message: 'What speaks against it?',
      reading: {
        mode: 'answer',
        heard: 'You would miss the hills.',
        angle: 'Ask who comes along.',
      },
    },
  ],
  acceptedSteps: ['Write to her'],
  progress: [{ id: 'p-1', at: new Date(day(4)).toISOString(), text: 'Written.' }],
};

/** Readings stand in a database of version 2, conversations beside it. */
const secondDevice: SampleDevice = {
  files,
  preferences: {
    [`tessavel.insight.lab.v1.${btoa('guest')}`]: JSON.stringify({
      threads: [thread, { ...thread, id: 'sample-1', sample: true }],
      memory: [{ id: 'm-1', sourceThreadId: 'talk-1', text: 'Likes the sea' }],
    }),
    'tessavel.insight.lab.v1.%%%': 'An unreadable name',
  },
  database: [
    ...firstTables
      .split(';')
      .filter((sql) => /^\s*CREATE/.test(sql))
      .map((sql) => ({ sql: sql.replace(/\s+/g, ' ').trim() })),
    ...items.map(itemRow),
    { sql: 'PRAGMA user_version=2' },
  ],
};

const marks = {
  favorites: [first.id],
  checkins: [`${first.id}:${actionOf(first)}`],
  reflections: { [first.id]: 'The moon was low over the harbour.' },
  photos: { [first.id]: pictures.map(({ id }) => photoPath(id)) },
  readings: [first, second].map(savedForm),
};
const inTexts = {
  ...marks,
  reflections: JSON.stringify(marks.reflections),
  photos: JSON.stringify(marks.photos),
  readings: JSON.stringify(marks.readings),
};

const jsonText = (value: object) => `${JSON.stringify(value, null, 1)}\n`;

export const oldDevices = {
  'first-device.json': jsonText(firstDevice),
  'second-device.json': jsonText(secondDevice),
  'backup-current.json': jsonText({
    version: 'tessavel-backup-v3',
    exportedAt: new Date(day(6)).toISOString(),
    scope: 'guest',
    settings: { skin: 2, civilMidnight: true, seedId: '3f0c8a52-71d4-4e0b-9a6e-5d2f80c1b7aa' },
    natal: {
      version: 'natal-key/1',
      year: 1988,
      month: 5,
      enteredAs: 'gregorian',
      updatedAt: day(1),
    },
    signMeta: JSON.stringify({ [first.id]: { title: 'To the coast', heading: 330 } }),
    ...inTexts,
  }),
  'backup-flat.json': jsonText({ version: 'tessavel-backup-v2', skin: 1, ...marks }),
  'backup-legacy.json': jsonText({ skin: 4, civilMidnight: false, ...inTexts }),
};
