/*
 * Holds the telemetry vocabulary against the shipped book and knowledge packs, then checks the two
 * ways an event's fields are filtered. The open form drops or caps single fields and keeps the
 * rest, while the strict form can refuse the whole event with undefined.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { openFields, strictFields } from './checked-fields.ts';
import { contentIds } from './usage-vocabulary.ts';

const readJson = (path: string) => JSON.parse(readFileSync(path, 'utf8'));

test('every book and every entry of the Compendium can be told', () => {
  const { books } = readJson('assets/packs/classics/v1/index.json');
  const chapters = books.flatMap((book: { id: string; chapters: { id: string }[] }) =>
    book.chapters.map(({ id }) => `${book.id}/${id}`),
  );
  // An empty list would pass the next check without testing anything.
  expect(chapters.length).toBeGreaterThan(50);
  expect(chapters.filter((id: string) => !contentIds.classic!.includes(id))).toEqual([]);

  const { chapters: parts } = readJson('assets/packs/kb/v1/en.json');
  // Object.values also yields the elements of a list, so ids are gathered at every depth of
  // objects and lists.
  const idsIn = (value: unknown): string[] => {
    if (typeof value !== 'object' || value === null) return [];
    const { id } = value as { id?: unknown };
    return [...(typeof id === 'string' ? [id] : []), ...Object.values(value).flatMap(idsIn)];
  };
  expect(idsIn(parts).filter((id) => !contentIds.kb!.includes(id))).toEqual([]);
});

// Limits belong to the event, not just the field name: ms is capped at 86,400,000 for ask_step but
// at 60,000 for screen_open.
test.each([
  ['ask_step', { attempt: 500, ms: 90_000_000 }, { attempt: 99, ms: 86_400_000 }],
  ['screen_open', { screen: 'home', ms: 90_000 }, { screen: 'home', ms: 60_000 }],
  ['sync_fail', { http_status: 600, pending: -1, op: 'push' }, { op: 'push' }],
  ['login_step', { step: 'join', flow_id: '3F2A91C0' }, { step: 'join' }],
  ['draw_sign', { entry: 'my mother', first: false }, { first: false }],
])('%s leaves out what is not allowed', (event, given, told) => {
  expect(openFields(event, given)).toEqual(told);
});

test.each([
  ['content_open', { kind: 'natal', id: '3' }, { kind: 'natal' }],
  ['content_open', { kind: 'hexagram', id: '0' }, undefined],
  ['content_open', { kind: 'kb' }, undefined],
  ['record_create', { kind: 'note', text_bucket: '0', photos: 12 }, { photos: 9 }],
  ['record_create', { kind: 'note', text_bucket: '0', photos: -1 }, undefined],
  ['feature_use', { feature: 'notes', action: 'drag' }, undefined],
  ['setting_change', { key: 'sound_dial', value: 'bowl' }, undefined],
  ['challenge_step', { step: 'join', note: 'Hello' }, undefined],
] as const)('%s %j is told whole or not at all', (event, given, told) => {
  const checked = strictFields(event, given);
  // toMatchObject tolerates further fields, so a row need only name those it is about, such as
  // photos cut from 12 to 9.
  if (told) expect(checked).toMatchObject(told);
  else expect(checked).toBeUndefined();
  // Here the match must be exact, or an id left beside natal would go unnoticed.
  if (event === 'content_open' && told) expect(checked).toEqual(told);
});
