/*
 * Runs settings sync end to end between devices that share one backend from the fixture. `devices`
 * builds a `SettingsSync` around each device's stores, and `twoDevices` signs two of them in and
 * lets them settle first. `start` is never called here, so nothing is exchanged until a test runs
 * a pass, which makes the order of events the test's own. The last tests check the rules for
 * sendable values and the retry delays without any device.
 */
import { expect, test, vi } from 'vitest';
import { backendAddress } from '#backend/account/session/signed-phone.fixture.ts';
import { pause } from '#base/pause.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import { previewBackup } from '../../backup/preview-backup.ts';
import { restoreBackup } from '../../backup/restore-backup.ts';
import { natalEntry } from '../../birth/natal-entry.ts';
import { NatalStore } from '../../birth/natal-store.ts';
import type { ItemRecord } from '../../records/item-record.ts';
import { syncedDevices } from '../../sync/synced-devices.fixture.ts';
import { readSeedId } from '../seed-id.ts';
import { type SharedSettingName, sharedSettings } from '../shared-settings.ts';
import { isPushableSetting } from './push-rules.ts';
import { retryDelayMs, SettingsSync } from './settings-sync.ts';
import { SettingsSyncRemote } from './settings-sync-remote.ts';

/**
 * Keeps the output quiet, and holds the calls for the test that reads what was logged.
 */
const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});

function devices() {
  // Called once per test, so its devices share a backend while tests don't share one with each
  // other.
  const { backend, device } = syncedDevices();
  async function settingsDevice() {
    const own = await device();
    const { stores, account, http, platform } = own;
    const { settings, readings } = stores;
    const { clock } = platform;
    const natal = new NatalStore(settings, () => clock.now());
    const sync = new SettingsSync({
      settings,
      readings,
      natal,
      remote: new SettingsSyncRemote({ address: backendAddress, http, account }),
      // Asked anew on each call, because a test may sign in to another account later on.
      accountId: () => account.accountId,
      lifecycle: platform.lifecycle,
      network: platform.network,
    });
    return {
      clock,
      settings,
      readings,
      natal,
      asked: own.asked,
      pass: () => sync.schedulePush(),
      signIn: own.signIn,
      // A getter, as the seed can change with an exchange or a restored backup; a plain field
      // would keep the one from when the device was made.
      get seed() {
        return readSeedId(settings.preferences, settings.scope);
      },
      get pushes() {
        return own.asked.filter((call) => call === 'POST /api/v2/sync/push').length;
      },
    };
  }
  return { backend, device: settingsDevice };
}

async function twoDevices() {
  const { backend, device } = devices();
  const [a, b] = [await device(), await device()];
  // Each device signs in and finishes a pass before the next one does, so the second meets what
  // the first has already sent.
  for (const each of [a, b]) {
    await each.signIn();
    await each.pass();
  }
  // The first device goes twice: its first pass sends its changes, the second device then takes
  // them in and sends its own, and the last pass brings those back to the first.
  const exchange = async () => {
    for (const each of [a, b, a]) await each.pass();
  };
  return { a, b, backend, device, exchange };
}

/**
 * The second argument is the time of the change, which tests set by hand to small numbers such as
 * 7 and 8.
 */
const birth = (year: number, updatedAt: number) => natalEntry({ year, updatedAt });

test('skin, day, names, birth and seed are the same on both devices', async () => {
  const { a, b, exchange } = await twoDevices();
  expect(b.seed).toBe(a.seed);
  // Read before the changes, to show later that taking settings in from the server raises the
  // revision as well.
  const revision = b.settings.settingsRevision.value;
  await a.settings.setSkin('jade');
  await a.settings.putSetting('pillarDayPolicy', 'zi_23');
  await a.settings.setSealName('霁');
  await a.natal.setEntry(birth(1984, 7));
  await exchange();
  expect([b.settings.skinKind, b.settings.dayPolicy, b.settings.sealName]).toEqual([
    'jade',
    'zi_23',
    '霁',
  ]);
  expect(b.settings.settingsRevision.value).toBeGreaterThan(revision);
  expect(b.natal.entry).toMatchObject({ year: 1984, sync: true });

  // Deletions travel like changes do: one pass of the sender and one of the receiver are enough.
  await b.natal.clear();
  await b.settings.setSealName(undefined);
  await b.pass();
  await a.pass();
  expect([a.natal.entry, a.settings.sealName]).toEqual([undefined, undefined]);
  // With both devices level, a further exchange must not push anything, or they would go on
  // sending each other the same records.
  const { pushes } = a;
  await exchange();
  expect(a.pushes).toBe(pushes);
});

/** Lets a device exchange as an earlier version of the app did, which lacked a setting. */
async function withoutSetting(name: SharedSettingName, work: () => Promise<void>): Promise<void> {
  // The same object as `sharedSettings`, not a copy, so deleting a key here takes the setting away
  // from all code that reads the table while `work` runs.
  const known: Partial<Record<SharedSettingName, unknown>> = sharedSettings;
  const setting = known[name];
  delete known[name];
  // Put back even when `work` fails, as later tests use the same table.
  await work().finally(() => {
    known[name] = setting;
  });
}

test('a device that is updated has the settings that its earlier version passed over', async () => {
  const { a, b, exchange } = await twoDevices();
  await a.settings.setSealName('霁');
  await a.natal.setEntry(birth(1984, 7));
  await a.pass();
  await withoutSetting('sealName', b.pass);
  // The birth arrived in the same pass that passed over the name, so that pass did get through,
  // and the next one still has to find the name.
  expect([b.settings.sealName, b.natal.entry?.year]).toEqual([undefined, 1984]);
  await b.pass();
  expect(b.settings.sealName).toBe('霁');

  // Once the device has caught up it asks for one page and pushes nothing, so the fetching of what
  // was passed over isn't repeated with each pass.
  const asked = b.asked.length;
  await exchange();
  expect(b.asked.slice(asked)).toEqual(['GET /api/v2/sync/pull']);
});

test('of two choices made offline the later one holds', async () => {
  const { a, b, exchange } = await twoDevices();
  await a.settings.setSkin('jade');
  // Several changes of one setting on the same device leave only the last, "azure", to compete
  // with "jade".
  for (const skin of ['ink', 'paper', 'azure'] as const) await b.settings.setSkin(skin);
  await exchange();
  expect([a.settings.skinKind, b.settings.skinKind]).toEqual(['azure', 'azure']);
});

test('a birth that changes while it is being sent is sent again', async () => {
  const { a, b, exchange } = await twoDevices();
  await a.natal.setEntry(birth(1984, 7));
  // Not awaited, so that the birth can change under way. The set-up made one push, so the loop
  // ends as soon as the count is 2, when the push with 1984 has been asked for but the pass isn't
  // over.
  const passing = a.pass();
  while (a.pushes === 1) await pause();
  await a.natal.setEntry(birth(1985, 8));
  await passing;
  await exchange();
  expect([a.natal.entry?.year, b.natal.entry?.year]).toEqual([1985, 1985]);
});

test('a birth of a backup, and one after a deletion, outlast what a clock ahead had said', async () => {
  const { a, b, exchange } = await twoDevices();
  await b.natal.setEntry(birth(1984, 7));
  await exchange();
  // The backup's birth bears the time 1, older than the 7 that both devices hold, and must win all
  // the same because the user chose it.
  const preview = await previewBackup(a, JSON.stringify({ natal: { year: 1990, updatedAt: 1 } }));
  if (preview.reason) throw new Error(preview.reason);
  await restoreBackup(a, preview.backup, { seed: 'local', natal: 'backup' });
  await exchange();
  expect([a.natal.entry?.year, b.natal.entry?.year]).toEqual([1990, 1990]);

  // The deletion is now stamped with a time in 2030. The birth entered next has the time 8, far
  // behind that, and still has to hold on both devices.
  b.clock.now = () => Date.UTC(2030, 0, 1);
  await b.natal.clear();
  await exchange();
  await a.natal.setEntry(birth(1991, 8));
  await exchange();
  expect([a.natal.entry?.year, b.natal.entry?.year]).toEqual([1991, 1991]);
});

test('the first account takes over what the guest chose, and no other one does', async () => {
  const { device } = devices();
  const [a, b] = [await device(), await device()];
  await a.settings.setSkin('cinnabar');
  await a.natal.setEntry(birth(1990, 3));
  // Holds what a listener finds at the moment it is told. Exactly one "cinnabar" means that it was
  // told once, and that the guest's choices had been carried over by then.
  const told: unknown[] = [];
  a.settings.scopeListeners.listen(() => told.push(a.settings.settingValue('skin')));
  await a.signIn('lin');
  expect(told).toEqual(['cinnabar']);
  expect(a.natal.entry?.year).toBe(1990);
  await a.pass();
  // This guest also chose a skin, but after sign-in it is merely carried over and unchanged, so
  // the skin that the account already has replaces it.
  await b.settings.setSkin('paper');
  await b.signIn('lin');
  await b.pass();
  expect([b.settings.skinKind, b.natal.entry?.year]).toEqual(['cinnabar', 1990]);

  // The guest's choices went to the first account, so a second one on the same device starts
  // without skin and birth, and with a seed of its own.
  await a.signIn('somebody-else');
  await a.pass();
  expect([a.settings.settingValue('skin'), a.natal.entry]).toEqual([undefined, undefined]);
  expect(a.seed).not.toBe(b.seed);
});

test.each(['seed', 'birth', 'name'] as const)(
  'a %s that is refused is left out, and the others go',
  async (refused) => {
    const { backend, device } = devices();
    const a = await device();
    // Set before the first push, so that the record in question is refused the first time it is
    // sent.
    backend.switches.refuseNext!.value = refused;
    await a.signIn();
    await a.settings.setSealName('霁');
    await a.settings.setSkin('jade');
    await a.natal.setEntry(birth(1984, 7));
    await a.pass();
    // The refused record is still unsent, but a second pass with nothing new must not offer it
    // again.
    const pushes = a.pushes;
    await a.pass();
    expect(a.pushes).toBe(pushes);
    const b = await device();
    await b.signIn();
    await b.pass();
    expect({
      skin: b.settings.skinKind,
      name: b.settings.sealName,
      year: b.natal.entry?.year,
      hasSameSeed: b.seed === a.seed,
    }).toEqual({
      skin: 'jade',
      name: refused === 'name' ? undefined : '霁',
      year: refused === 'birth' ? undefined : 1984,
      hasSameSeed: refused !== 'seed',
    });
    // A refusal holds for what was sent, not for the setting: a new name goes out and arrives,
    // even where the earlier name was the one refused.
    await a.settings.setSealName('川');
    await a.pass();
    await b.pass();
    expect(b.settings.sealName).toBe('川');
  },
);

test('the log names a setting that was refused, and not what it says', async () => {
  const { backend, device } = devices();
  const a = await device();
  backend.switches.refuseNext!.value = 'name';
  await a.signIn();
  await a.settings.setSealName('霁');
  await a.pass();
  // The second argument describes the record by key, time, device and flags. The pattern is
  // anchored at both ends, so a payload in the text would fail it.
  const [line, item] = warn.mock.lastCall!;
  expect(line).toBe('SettingsSync: server rejected setting/sealName');
  expect(item).toMatch(
    /^LocalRecord\(setting\/sealName, t=\d+, dev=[\w-]+, del=false, dirty=true, seq=null\)$/,
  );
});

test('a seed that a backup brought goes to the other devices', async () => {
  const { a, b, exchange } = await twoDevices();
  // Made here, so that neither device can have it already and both must have got it from the
  // backup.
  const seedId = randomUuidV4();
  const preview = await previewBackup(a, JSON.stringify({ settings: { seedId } }));
  if (preview.reason) throw new Error(preview.reason);
  await restoreBackup(a, preview.backup, { seed: 'backup', natal: 'local' });
  await exchange();
  expect([a.seed, b.seed]).toEqual([seedId, seedId]);
});

const setting = (recordId: string, payload: ItemRecord['payload'], deleted = false) =>
  ({ kind: 'setting', recordId, payload, deleted }) as ItemRecord;

// Names are measured in characters after trimming: 24 emoji between two spaces pass, though they
// are 48 UTF-16 units, and 25 letters don't. A time zone may be `null` but not empty.
// "constructor" is there because every plain object inherits a property of that name, which a
// careless lookup would take for a setting.
test.each([
  ['pillarDayPolicy', 'solar', false],
  ['pillarDayPolicy', 'zi_23', true],
  ['displayName', 'x'.repeat(25), false],
  ['displayName', ` ${'😀'.repeat(24)} `, true],
  ['sealName', '三个字', false],
  ['homeTimezone', null, true],
  ['homeTimezone', '', false],
  ['homeTimezone', 'x'.repeat(101), false],
  ['introSeenAt', '2026-01-01T00:00:00Z', true],
  ['introSeenAt', 'yesterday', false],
  ['constructor', 'x', false],
])('%s may be sent as %j: %j', (id, value, expected) => {
  expect(isPushableSetting(setting(id, { value }))).toBe(expected);
  // A further field beside `value` makes even an allowed value unfit to send.
  expect(isPushableSetting(setting(id, { value, more: 1 }))).toBe(false);
});

test('after failures the next try is later each time, or when the server says', () => {
  // The delay doubles from 15 seconds. Six failures would give 15 × 64 = 960, which the limit cuts
  // to 900. A time the server asks for replaces the doubling, so 45 seconds hold after three
  // failures, but it is cut in the same way.
  const delays = [0, 1, 2, 3, 5, 6, 9].map((failures) => retryDelayMs(failures) / 1000);
  expect(delays).toEqual([15, 30, 60, 120, 480, 900, 900]);
  expect([45_000, 5_000_000].map((asked) => retryDelayMs(3, asked))).toEqual([45_000, 900_000]);
});
