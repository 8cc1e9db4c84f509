/*
 * Drives a real TelemetryLogger and EventUploader against a fake backend that notes each request
 * and answers with a status the test picks. Events pass from the logger through the fanout to the
 * uploader, which queues them in preferences and posts them when the fake clock has moved far
 * enough. Tests change the account or the status in the shared state object, and model a restart
 * by building a second phone on the first one's preferences.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { objectIn } from '#base/json.ts';
import type { Http, HttpRequest } from '#platform/http.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import { EventUploader } from './event-uploader.ts';
import { TelemetryLogger } from './telemetry-logger.ts';
import { noVendorSink, telemetryFanout } from './telemetry-sink.ts';

// The fake clock is set before a phone is built, because Date.now and the uploader's timers both
// have to follow it.
beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2026, 2, 25, 8) });
});
afterEach(() => {
  vi.useRealTimers();
});

interface Sent {
  readonly token: string | undefined;
  readonly names: readonly string[];
}

/** A phone that reports to a backend which answers as the test says. */
function phone({ preferences = memoryPreferences() as PreferencesStore } = {}) {
  const sent: Sent[] = [];
  // An offset of 480 minutes makes the starting 08:00 UTC 16:00 on the device, so the few minutes
  // that a test lets pass don't cross into another local day.
  const state = { accountId: undefined as string | undefined, status: 204, offsetMinutes: 480 };
  const http: Http = {
    async send({ body, headers }: HttpRequest) {
      const { events } = objectIn(JSON.parse(String(body)))!;
      const names = (events as { name: string }[]).map(({ name }) => name);
      sent.push({ token: headers?.Authorization, names });
      return { status: state.status, header: () => undefined, body: new Uint8Array() };
    },
    open: () => Promise.reject(new Error('no streams')),
  };
  // The zone has this one method; the cast hides that from the compiler, so code that reads
  // anything else of it finds undefined.
  const device = {
    clock: { now: () => Date.now() },
    zone: { offsetMinutesAt: () => state.offsetMinutes } as never,
  };
  const uploader = new EventUploader({
    address: 'https://api.example/',
    http,
    preferences,
    device,
    app: { version: '1.2.3', buildNumber: 45 },
    install: { build: 45, osMajor: 14, installSource: 'browser', gms: false },
    installId: 'device-1',
    locale: () => 'en',
    accountId: () => state.accountId,
    // Without an account this would give "token of undefined"; the tests expect no Authorization
    // header then, so it shows at once if the uploader asks anyway.
    accessToken: async () => `token of ${state.accountId}`,
  });
  const sink = telemetryFanout([noVendorSink, uploader]);
  const logger = new TelemetryLogger({ preferences, device, sink, isAllowed: true });
  // The async form also runs the promises that wait between timers, which the logger's turns and
  // the uploader's requests depend on.
  const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
  return { preferences, sent, state, uploader, logger, pass };
}

const queueKey = 'tessavel.telemetry.events.queue.v1';

test('events wait for the settings, and go out in order, each once, under their own account', async () => {
  const { logger, sent, state, pass, uploader } = phone();
  // Left unawaited on purpose of the test: the events below are logged while the sink isn't ready
  // and have to wait in turn behind this call.
  void logger.applyCollectionSettings();
  logger.log('app_session', { cold: true });
  logger.log('screen_open', { screen: 'home' });
  // The repeat is admitted by nobody: the expected names hold screen_open once.
  logger.log('screen_open', { screen: 'home' });
  // Lets the waiting turns finish, so the first two events reach the uploader before the account
  // changes.
  await pass(0);
  state.accountId = 'lin';
  uploader.onAccountChanged();
  logger.log('draw_sign', { entry: 'home', cast_method: 'time', first: true });
  await pass(60_000);
  expect(sent).toEqual([
    { token: undefined, names: ['app_session', 'screen_open'] },
    { token: 'Bearer token of lin', names: ['draw_sign'] },
  ]);
});

test('what waits of an account is never sent once somebody else is there', async () => {
  const { logger, sent, state, pass, uploader } = phone();
  await logger.applyCollectionSettings();
  state.accountId = 'lin';
  uploader.onAccountChanged();
  logger.log('birth_set', { first: true });
  // Long enough for the event to be queued, but short of the five seconds after which a first
  // request goes out.
  await pass(200);
  state.accountId = 'maria';
  uploader.onAccountChanged();
  await pass(60_000);
  expect(sent).toEqual([]);
});

test('an unhappy backend is asked ever more rarely, and a restart loses nothing', async () => {
  const first = phone();
  first.state.status = 503;
  await first.logger.applyCollectionSettings();
  first.logger.log('birth_set', { first: true });
  // The first request comes after 5 s, then the waits double: 60, 120 and 240 s. That makes four
  // requests, with one second to spare.
  await first.pass(5000 + 60_000 + 120_000 + 240_000 + 1000);
  expect(first.sent).toHaveLength(4);
  // Stops the first uploader, so that only the second one works on the shared preferences from
  // here on.
  first.uploader.dispose();

  const second = phone({ preferences: first.preferences });
  await second.logger.applyCollectionSettings();
  await second.pass(6000);
  expect(second.sent).toEqual([{ token: undefined, names: ['birth_set'] }]);
  await second.pass(1000);
  expect(second.preferences.get(queueKey)).toBeUndefined();
});

test('switched off, nothing of what waited is ever sent, and new events come when it is on again', async () => {
  const { logger, sent, pass, preferences } = phone();
  await logger.applyCollectionSettings();
  logger.log('birth_set', { first: true });
  await pass(200);
  expect(preferences.get(queueKey)).toContain('birth_set');
  expect(await logger.setAnalyticsEnabled(false)).toBe(true);
  // The awaited switch has already emptied the store: the queue goes with the switch, not with the
  // next upload.
  expect(preferences.get(queueKey)).toBeUndefined();
  // Dropped in log itself, since tellsUsage is false; only the share logged after switching on
  // again may arrive.
  logger.log('share', { kind: 'sign' });
  await logger.setAnalyticsEnabled(true);
  logger.log('share', { kind: 'birth' });
  await pass(60_000);
  expect(sent).toEqual([{ token: undefined, names: ['share'] }]);
});

test('the last error codes stay on the device; unknown ones are told as other', async () => {
  const { logger, pass } = phone();
  // Codes are noted before log looks at tellsUsage, so the device keeps them although nothing is
  // told.
  await logger.setAnalyticsEnabled(false);
  for (const error_code of ['timeout', 'no such code', 'offline', 'dns', 'tls', 'other'])
    logger.log('sync_fail', { error_domain: 'net', error_code });
  await pass(0);
  // Six codes go in and the newest five come out, oldest first: timeout has dropped off, and "no
  // such code" has become other.
  expect(logger.recentErrors.read().map(({ code }) => code)).toEqual([
    'other',
    'offline',
    'dns',
    'tls',
    'other',
  ]);
});
