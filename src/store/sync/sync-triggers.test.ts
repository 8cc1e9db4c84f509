/*
 * Tests when a sync pass may run and what it leaves behind: the rests that `SyncBackoff` sets, the
 * sorting of refusals by whether a new try is worth it, and how the engine gathers requests into
 * passes. The backoff tests hand in their own times and need no fake timers; those of the engine
 * run a whole device from the fixture.
 */
import { expect, test, vi } from 'vitest';
import { ApiException } from '#backend/account/client/api-exception.ts';
import { castOn } from '../stores.fixture.ts';
import { SyncBackoff } from './sync-backoff.ts';
import { isPermanentSyncRejection, isTransientSyncError } from './sync-errors.ts';
import { syncedDevices } from './synced-devices.fixture.ts';

const second = 1000;

test('passes that fail come ever more rarely, and not before the server wants them', () => {
  const backoff = new SyncBackoff();
  // Scheduling at time 0 makes the result the rest itself. The backoff remembers earlier failures,
  // so the order of the calls below matters.
  const restAfter = (error?: unknown) => {
    backoff.schedule(0, error);
    return backoff.nextEligibleAt / second;
  };
  const down = new ApiException({ status: 503 });
  const busy = (seconds: number) =>
    new ApiException({ status: 429, retryAfterMs: seconds * second });
  expect([down, down, down, down, down].map(restAfter)).toEqual([15, 30, 60, 300, 300]);
  expect(restAfter(busy(7200))).toBe(3600);
  // A good pass also starts the steps anew: after it, a wish for 10 seconds still gives the first
  // step of 15, and one for 120 outweighs the second step of 30.
  expect(restAfter()).toBe(0);
  expect([busy(10), busy(120)].map(restAfter)).toEqual([15, 120]);
  backoff.lastActivityAt = -600 * second;
  expect(restAfter()).toBe(60);
});

test('a clock that is set back holds up nothing', () => {
  const backoff = new SyncBackoff();
  const nowMs = 86_400 * second;
  backoff.lastActivityAt = nowMs;
  backoff.schedule(nowMs, new ApiException({ status: 503 }));
  expect([0, 14, 15].map((later) => backoff.mayBegin(nowMs + later * second))).toEqual([
    false,
    false,
    true,
  ]);
  // Any time before the one at which the rest was set counts as a changed clock, even by a single
  // second, and ends the rest.
  for (const setBack of [86_400, 1800, 1])
    expect(backoff.mayBegin(nowMs - setBack * second)).toBe(true);
  // The last activity now lies a day ahead. It doesn't count as recent, so the longer rest of 60
  // seconds applies.
  backoff.schedule(0);
  expect(backoff.nextEligibleAt).toBe(60 * second);
});

// Where `retryable` is given it outweighs status and code; without it, status 429 outweighs the
// code `conflict`.
test.each([
  { status: 409, code: 'conflict', is: 'permanent' },
  { status: 429, code: 'conflict', is: 'transient' },
  { status: 409, code: 'conflict', retryable: true, is: 'transient' },
  { status: 503, code: 'unavailable', is: 'transient' },
  { status: 503, code: 'unavailable', retryable: false, is: 'permanent' },
  { status: 400, code: 'never_heard_of', is: 'neither' },
])('$status $code, retryable: $retryable, is $is', ({ is, ...refusal }) => {
  const error = new ApiException({ ...refusal, codeFromServer: true });
  const found = isPermanentSyncRejection(error)
    ? 'permanent'
    : isTransientSyncError(error)
      ? 'transient'
      : 'neither';
  expect(found).toBe(is);
});

test('whatever is asked for during a pass is served by one that follows', async () => {
  const { device } = syncedDevices();
  const phone = await device();
  await phone.signIn();
  const pulls = () => phone.asked.filter((call) => call === 'GET /api/v3/records/changes').length;
  const { engine } = phone;
  const polls = [engine.requestSync('resume'), engine.requestSync('poll')];
  // The two polls share one pass. The ten writes come while it runs, so it may have missed them,
  // and one more pass serves all ten.
  const writes = Array.from({ length: 10 }, () => engine.requestSync('write'));
  await Promise.all(polls);
  expect(pulls()).toBe(1);
  await Promise.all(writes);
  expect(pulls()).toBe(2);
  engine.stop();
  await engine.requestSync('manual');
  expect(pulls()).toBe(2);
});

test('a pass whose account has gone leaves no trace', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { device } = syncedDevices();
  const phone = await device();
  await phone.signIn();
  phone.engine.stop();
  await phone.readings.restoreSignEntry(castOn(1));
  await phone.signIn();
  const { scope } = phone.readings;
  // Not awaited, so that the sign-out falls into the running pass. The scope is read beforehand,
  // while the account is still there.
  const pass = phone.pass();
  await phone.account.signOut();
  await pass;
  const attempts = 'SELECT attempts, last_error, state FROM records_v3_outbox WHERE scope=?';
  expect(await phone.database.query(attempts, [scope])).toEqual([
    { attempts: 0, last_error: null, state: 'queued' },
  ]);
  expect(phone.engine.status.value.phase).toBe('disabled');
});
