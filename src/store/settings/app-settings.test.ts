/*
 * Runs `AppSettings` over a real `ItemStore` on a database in memory, so scopes, fallbacks and
 * notifications are tested together with the storage beneath them. Each test that needs settings
 * opens its own stores, and changes scope with `setCurrentScope` as signing in and out would. The
 * widget forms are read from preferences alone. Only the usage log is shared, and it is emptied
 * before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { addUsageSink } from '#base/usage-log.ts';
import { openMemoryDatabase } from '#platform/memory-database.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { ItemStore } from '../records/item-store.ts';
import { recordJobs } from '../records/record-jobs.ts';
import { AppSettings } from './app-settings.ts';
import { readWidgetFormChoice } from './widget-forms.ts';

const log = vi.fn();
addUsageSink(log);
beforeEach(() => log.mockClear());

async function openSettings() {
  const database = await openMemoryDatabase({ jobs: recordJobs });
  await database.ask('upgradeSchema');
  const written = new Map<string, string>();
  const items = new ItemStore({ database, deviceId: 'phone', now: () => 1_000 });
  const settings = new AppSettings({
    preferences: memoryPreferences(),
    erasable: memoryPreferences(),
    items,
    startupTexts: {
      read: (name) => written.get(name),
      // `set` gives back the map, so every write counts as a success.
      write: (name, text) => Boolean(written.set(name, text)),
    },
    deviceId: 'phone',
  });
  return { items, settings, startupSkin: () => written.get('tessavel_startup_skin') };
}

test('each account has its own skin and haptics, and the guest has his back', async () => {
  const { settings, startupSkin } = await openSettings();
  expect(settings.skinKind).toBe('ink');
  await settings.setSkin('paper');
  await settings.switches.haptics.turn(false);

  const told: string[] = [];
  settings.scopeListeners.listen(() => told.push(`listener in ${settings.scope}`));
  settings.scopeNotifier.listen(() => told.push('notifier'));
  settings.setCurrentScope(' lin ');
  // The id before was trimmed to the same `lin`, so this call changes nothing and nobody is told
  // twice.
  settings.setCurrentScope('lin');
  expect(told).toEqual(['listener in lin', 'notifier']);
  // An account without a skin of its own shows the guest's, but haptics have no such fallback:
  // they are on again, and the one key present is the guest's bare one.
  expect(settings.skinKind).toBe('paper');
  expect(settings.hapticsEnabled).toBe(true);
  expect(settings.preferences.keys()).toEqual(['tessavel_haptic_enabled']);

  await settings.setSkin('jade');
  expect(startupSkin()).toBe('jade');
  // A blank id means the guest. The change of scope also rewrites the startup skin, from `jade`
  // back to `paper`.
  settings.setCurrentScope(' ');
  expect([settings.scope, settings.skinKind, settings.hapticsEnabled]).toEqual([
    'guest',
    'paper',
    false,
  ]);
  expect(startupSkin()).toBe('paper');
});

test('a change is told and logged once, the same choice again not at all', async () => {
  const { settings } = await openSettings();
  await settings.setSkin('azure');
  await settings.setSkin('azure');
  await settings.putSetting('defaultScene', 'work');
  // One rise for three writes: the repeated skin is no change, and `defaultScene` is not among the
  // settings told at once.
  expect(settings.settingsRevision.value).toBe(1);
  expect(log.mock.calls).toEqual([['setting_change', { key: 'material', value: 'azure' }]]);
});

test('names are trimmed, cut by characters, and deleted when nothing is left', async () => {
  const { settings } = await openSettings();
  await settings.setSealName(' 😀霁川 ');
  // The limit of two counts code points. The emoji alone takes two UTF-16 units, so cutting the
  // string by its length would have left no room for 霁.
  expect(settings.sealName).toBe('😀霁');
  await settings.setSealName('  ');
  expect(settings.sealName).toBeUndefined();
  await settings.setDisplayName('x'.repeat(30));
  expect(settings.displayName).toHaveLength(24);
});

test('damaged settings read as their defaults', async () => {
  const { items, settings } = await openSettings();
  const damaged = { pillarDayPolicy: 'noon', skin: 'velvet', homeTimezone: ' ' };
  await items.setItemValues(
    'guest',
    Object.entries(damaged).map(([id, value]) => ({ kind: 'setting', id, payload: { value } })),
  );
  // `toString` is inherited by every plain object, so a bare lookup by name would find something
  // that is no font.
  await settings.preferences.set('tessavel_body_font', 'toString');
  expect([
    settings.dayPolicy,
    settings.skinKind,
    settings.storedHomeTimezone,
    settings.defaultMethod,
    settings.bodyFont,
  ]).toEqual(['civil_00', 'ink', undefined, 'time', 'inter']);
});

// With nothing stored, the right slot has `moon` and the full rotation. In the second row the
// default `slip` reads as `pentad`, and three stored names leave just `pentad` to rotate. In the
// third the repeated `page` stays once, in its first place, and the default `xiu` need not be in
// the rotation.
test.each([
  [{}, 'right', 'moon', ['tear', 'pentad', 'moon', 'page', 'xiu']],
  [{ default: 'slip', rotation: ['shichen', 'slip', 'lost'] }, 'right', 'pentad', ['pentad']],
  [{ default: 'xiu', rotation: ['page', 'tear', 'page'] }, 'left', 'xiu', ['page', 'tear']],
] as const)('widget forms %j', (stored, slot, defaultForm, rotation) => {
  const entries = Object.entries(stored).map(([key, value]) => [
    `widget.forms.${slot}.${key}`,
    value,
  ]);
  const choice = readWidgetFormChoice(memoryPreferences(Object.fromEntries(entries)), slot);
  expect(choice).toEqual({ defaultForm, rotateDaily: false, rotation });
});

test('what was begun in an account stays its own; a guest’s goes on with who signs in', async () => {
  const { settings } = await openSettings();
  const guests = settings.pageScope;
  settings.setCurrentScope('lin');
  expect(settings.goingOn(guests)).toBe('lin');
  const opened = settings.pageScope;
  // The session ends with pages left open: the scope is the guest's, while `pageScope` is still
  // `lin`.
  settings.setCurrentScope(undefined, { leavesPages: true });
  expect(settings.pageScope).toBe(opened);
  // Goes to `lin`, since only what a guest began moves on to the present scope; the guest's own
  // seal name stays empty.
  await settings.setSealName('霁', settings.goingOn(opened));
  expect(settings.sealName).toBeUndefined();
  // A change without `leavesPages` drops the former page scope, so the pages are now those of
  // `wu`.
  settings.setCurrentScope('wu');
  expect([settings.pageScope, settings.sealName]).toEqual(['wu', undefined]);
  settings.setCurrentScope('lin');
  expect(settings.sealName).toBe('霁');
});
