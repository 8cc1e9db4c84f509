import { expect, test, vi } from 'vitest';
import type { AppManifestService } from '#backend/manifest/app-manifest-service.ts';
import { emptyStatus } from '#backend/manifest/platform-status.ts';
import type { TouchpointStats } from '#backend/telemetry/touchpoint-stats.ts';
import { ValueNotifier } from '#base/notifier.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { LifecycleState } from '#platform/lifecycle.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { AppUpdate } from './app-update.ts';
import { countSession, daysSinceFirstSeen, firstSeenMs } from './first-seen.ts';
import type { Refusal, TouchpointKind, TouchpointMoment } from './interruption-rules.ts';
import { ReviewPrompter } from './review-prompter.ts';
import { SeenVersionStore } from './seen-versions.ts';
import { TouchpointService } from './touchpoint-service.ts';

const noon = Date.UTC(2026, 2, 25, 12);

/** A phone on which the app has been used for ten days. */
function phone() {
  // Every service started from this phone shares these preferences, and so remembers what earlier
  // ones stored. What a service keeps only in its fields is lost with it.
  const preferences = memoryPreferences();
  const time = { nowMs: noon, version: '2.3.0' };
  const device = {
    clock: { now: () => time.nowMs },
    zone: { id: 'UTC', offsetMinutesAt: () => 0, abbreviationAt: () => '' },
  };
  // Ten days lie well past the first day of use, so that rule stays out of the way unless a test
  // turns the clock back.
  void preferences.set('tessavel_review_first_seen_at', noon - 10 * msPerDay);
  /** The app is closed and opened again. */
  const start = () =>
    new TouchpointService({
      preferences,
      device,
      version: time.version,
      stats: { countOutcome() {} } as unknown as TouchpointStats,
      // The first ten characters of the ISO form are the day in UTC, such as 2026-03-25 for noon,
      // which fits the zone given above.
      dayKeyAt: (instantMs) => new Date(instantMs).toISOString().slice(0, 10),
    });
  return { preferences, time, device, start };
}

type Step = (on: ReturnType<typeof phone>, service: TouchpointService) => void;

const later =
  (days: number): Step =>
  ({ time }) => {
    time.nowMs += days * msPerDay;
  };
/**
 * Appending .0 is enough for a new version, since counts and dismissals are kept by the exact
 * text: 2.3.0 becomes 2.3.0.0. The service sees it from the next start on.
 */
const update: Step = ({ time }) => {
  time.version = `${time.version}.0`;
};
const outcome =
  (kind: TouchpointKind, what: 'shown' | 'dismissed' | 'tapped'): Step =>
  (_, service) =>
    service.recordOutcome(kind, what);
/**
 * The result is dropped, because a claim may be refused, as on the first day. One that succeeds
 * uses up the day for other kinds too.
 */
const claim: Step = (_, service) => void service.tryClaimSlot('whatsNew', 'homeSettled');

// Each row gives a name, the kind and moment asked about, the refusal expected at the end, and the
// steps before it. The rows come in pairs around a limit: a nudge is refused after two days and
// allowed after three. Two dismissals at noon set a cooldown of thirty days, so day 29 is refused
// and day 30 is not. A tap between two dismissals resets the row to 0, so the second counts as 1
// and sets no cooldown.
test.each<[string, TouchpointKind, TouchpointMoment, Refusal | undefined, Step[]]>([
  ['nothing in the way', 'whatsNew', 'homeSettled', undefined, []],
  ['the first day', 'whatsNew', 'homeSettled', 'first day of use', [later(-10)]],
  ['a forced update on it', 'mustUpdate', 'homeSettled', undefined, [later(-10), claim]],
  [
    'a question while home settles',
    'reviewAsk',
    'homeSettled',
    'not while the home screen settles',
    [],
  ],
  ['a second one', 'reviewAsk', 'birthSaved', 'interrupted today', [claim]],
  ['one a day later', 'reviewAsk', 'birthSaved', undefined, [claim, later(1)]],
  [
    'news once a version',
    'whatsNew',
    'homeSettled',
    'shown often enough',
    [outcome('whatsNew', 'shown')],
  ],
  [
    'news of the next',
    'whatsNew',
    'homeSettled',
    undefined,
    [outcome('whatsNew', 'shown'), update],
  ],
  [
    'a third invitation',
    'notifyInvite',
    'sealLanded',
    'shown often enough',
    [outcome('notifyInvite', 'shown'), update, outcome('notifyInvite', 'shown'), update],
  ],
  [
    'a nudge two days later',
    'updateNudge',
    'fullSignClosed',
    'shown a few days ago',
    [outcome('updateNudge', 'shown'), later(2)],
  ],
  [
    'after three',
    'updateNudge',
    'fullSignClosed',
    undefined,
    [outcome('updateNudge', 'shown'), later(3)],
  ],
  [
    'a dismissed one',
    'reviewAsk',
    'birthSaved',
    'dismissed in this version',
    [outcome('reviewAsk', 'dismissed'), later(40)],
  ],
  [
    'dismissed twice',
    'reviewAsk',
    'birthSaved',
    'dismissed twice',
    [outcome('reviewAsk', 'dismissed'), outcome('reviewAsk', 'dismissed'), update, later(29)],
  ],
  [
    'a month after that',
    'reviewAsk',
    'birthSaved',
    undefined,
    [outcome('reviewAsk', 'dismissed'), outcome('reviewAsk', 'dismissed'), update, later(30)],
  ],
  [
    'with a tap in between',
    'reviewAsk',
    'birthSaved',
    undefined,
    [
      outcome('reviewAsk', 'dismissed'),
      outcome('reviewAsk', 'tapped'),
      outcome('reviewAsk', 'dismissed'),
      update,
    ],
  ],
  [
    'an invitation on the home screen',
    'whatsNew',
    'homeSettled',
    'invited on the home screen today',
    [(_, service) => service.markGuidanceDay()],
  ],
])('%s', (_, kind, moment, refusal, steps) => {
  const device = phone();
  // Each step gets a service of its own, as if the app had been opened again, so only stored
  // memory carries over. That is why a second interruption is refused for the day and not for the
  // session.
  for (const step of steps) step(device, device.start());
  expect(device.start().refusal(kind, moment)).toBe(refusal);
});

test('a hold is let go on every way out, and one start interrupts once', async () => {
  const { start, time } = phone();
  const service = start();
  // The failure must reach the caller, and the hold must be gone by then; a hold left behind would
  // make the later claim fail.
  await expect(
    service.withHold('ask_paper', () => Promise.reject(new Error('broken'))),
  ).rejects.toThrow('broken');
  // Holds are counted by key: two taken and one released leave one, so the claim below is refused.
  service.acquireHold('home_cast');
  service.acquireHold('home_cast');
  service.releaseHold('home_cast');
  expect(service.tryClaimSlot('whatsNew', 'homeSettled')).toBe(false);
  service.releaseHold('home_cast');
  // One release too many does no harm: the count doesn't go below zero, and a later hold would
  // still count.
  service.releaseHold('home_cast');
  expect(service.tryClaimSlot('whatsNew', 'homeSettled')).toBe(true);
  // The day has changed but the service hasn't been started again, so its session flag still
  // refuses.
  time.nowMs += 5 * msPerDay;
  expect(service.refusal('reviewAsk', 'birthSaved')).toBe('interrupted since the start');
});

test('a damaged memory is read as far as that goes', () => {
  const { preferences, start } = phone();
  // The count by version is sound and the time beside it isn't, so the count must still have its
  // effect. The 3 is no record at all, which leaves reviewAsk free.
  const kinds = { whatsNew: { shownByVersion: { '2.3.0': 1 }, lastShownAt: 'x' }, reviewAsk: 3 };
  void preferences.set('tessavel_tp_state', JSON.stringify({ guidanceDay: 5, kinds }));
  // Of these three only the middle one remains: the first isn't made of digits, and the last is
  // eight days old where friction counts for less than seven.
  void preferences.set('tessavel_tp_friction', ['x', `${noon - 1}`, `${noon - 8 * msPerDay}`]);
  expect(start().refusal('whatsNew', 'homeSettled')).toBe('shown often enough');
  expect(start().refusal('reviewAsk', 'birthSaved')).toBeUndefined();
  expect(start().recentFrictionTimes(noon)).toEqual([noon - 1]);
});

test('the first day was kept in seconds once', async () => {
  const { preferences, device } = phone();
  // Divided by 1000 the value is in seconds, and it must still come out as three days.
  await preferences.set('tessavel_review_first_seen_at', (noon - 3 * msPerDay) / 1000);
  expect(daysSinceFirstSeen(preferences, device)).toBe(3);
  await preferences.remove('tessavel_review_first_seen_at');
  // With nothing stored, counting a session also sets the first day.
  await countSession(preferences, noon);
  expect(firstSeenMs(preferences)).toBe(noon);
});

test.each([
  ['a new user', '2.4.0', false, '2.4.0'],
  ['somebody from before', '2.4.0', true, '1.9.2'],
  ['somebody with a version that is older still', '0.1.0', true, '0.1.0'],
])('%s begins with the news that are left', async (_, version, isKnownUser, seen) => {
  const preferences = memoryPreferences();
  // The former key stands here with a prefix before it, which prepare has to recognise by its
  // ending.
  await preferences.set('tessavel_u_7_tessavel_guidance_notice_version_seen', '1.0.0');
  await preferences.remove(isKnownUser ? '' : 'tessavel_u_7_tessavel_guidance_notice_version_seen');
  const versions = new SeenVersionStore(preferences);
  // 2.4.0 is newer than 1.9.2, so a known user starts from 1.9.2 and has news to see. 0.1.0 is
  // older than that, so it is taken as seen itself.
  await versions.prepare(version, { isKnownUser });
  expect(versions.lastSeenVersion).toBe(seen);
  // The former key must be gone, whichever version was stored.
  expect(preferences.keys()).toEqual(['tessavel_tp_last_version']);
  // An older version never replaces a newer one that was seen.
  await versions.markVersionSeen('0.0.9');
  expect(versions.lastSeenVersion).toBe(seen);
});

/**
 * Seven days of use and five active days are just enough, as the rules refuse only what lies below
 * them. Each option moves one signal to the other side.
 */
function reviewer({ first = 7, active = 5, isRunning = false } = {}) {
  // Only the timers advance in these tests; the clock given to the prompter and the service stays
  // at noon.
  vi.useFakeTimers({ now: noon });
  const { preferences, device, start } = phone();
  void preferences.set('tessavel_review_first_seen_at', noon - first * msPerDay);
  const request = vi.fn(async () => {});
  const state = new ValueNotifier<LifecycleState>('resumed');
  const service = start();
  const reviews = new ReviewPrompter({
    preferences,
    clock: device.clock,
    lifecycle: { state, restart() {} },
    version: '2.3.0',
    service,
    manifest: { isReviewEnabled: true } as AppManifestService,
    seenVersions: new SeenVersionStore(preferences),
    reviews: { isAvailable: async () => true, request },
    isBlocked: () => false,
    activity: {
      days: () => ({ lately: active, ever: active }),
      isChallengeRunning: () => isRunning,
    },
  });
  return { reviews, request, state, service, preferences };
}

test.each([
  ['after a week', {}, 1],
  ['after six days', { first: 6 }, 0],
  ['with four active days', { active: 4 }, 0],
  ['while a seal is to be earned', { isRunning: true }, 0],
])('a saved birth asks for a review once: %s', async (_, options, times) => {
  // The first call would fire after 3260 ms. The second comes at 2000 and starts the delay again,
  // so nothing has been asked at 5000 and the question follows at 5260.
  const { reviews, request } = reviewer(options);
  reviews.scheduleAfterBirthSaved();
  await vi.advanceTimersByTimeAsync(2000);
  reviews.scheduleAfterBirthSaved();
  await vi.advanceTimersByTimeAsync(3000);
  expect(request).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(10_000);
  // The asking has been noted by now, so this call meets the cooldown and the count stays at one.
  reviews.scheduleAfterBirthSaved();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(request).toHaveBeenCalledTimes(times);
  vi.useRealTimers();
});

test('who leaves the app in between is not asked, nor who had trouble', async () => {
  const { reviews, request, state, service } = reviewer();
  reviews.scheduleAfterBirthSaved();
  // Pausing cancels the timer, and resuming doesn't bring it back.
  state.value = 'paused';
  state.value = 'resumed';
  await vi.advanceTimersByTimeAsync(10_000);
  expect(request).not.toHaveBeenCalled();
  // Nothing was asked before, so no cooldown hides the friction, which is checked after it.
  service.recordFriction();
  expect(reviews.decide('termSealLanded')).toBe('friction');
  vi.useRealTimers();
});

/**
 * What the update does is written to done in order, so the tests can check both that a step
 * happened and when.
 */
function updating({ isOnline = true, hasWorker = true } = {}) {
  const done: string[] = [];
  const holds = { free: () => {} };
  const update = new AppUpdate({
    store: { channel: 'web' },
    offlineWorker: {
      serves: () => false,
      start: async () => hasWorker,
      keepAll: async () => void done.push('kept'),
    },
    locales: () => [],
    isBlocked: () => false,
    isServerThere: () => (isOnline ? Promise.resolve(true) : Promise.reject(new Error('offline'))),
    restart: () => done.push('restarted'),
    // Stays open until the test calls free, which shows that the restart waits. Until whenFree is
    // called, free does nothing, so complete has to get there without a pause.
    whenFree: () =>
      new Promise((resolve) => {
        holds.free = resolve;
      }),
  });
  return { update, done, holds };
}

test('the newest build comes first, and starts when nothing is in the way', async () => {
  const { update, done, holds } = updating();
  // Two starts at once must share one download: both succeed, yet 'kept' is noted a single time.
  const starts = [update.start(emptyStatus), update.start(emptyStatus)];
  expect(update.stage.value).toBe('downloading');
  expect(await Promise.all(starts)).toEqual([true, true]);
  expect([update.stage.value, ...done]).toEqual(['downloaded', 'kept']);
  const restart = update.complete();
  // A second call while the first still waits must not lead to a second restart.
  void update.complete();
  expect(done).toEqual(['kept']);
  holds.free();
  await restart;
  expect(done).toEqual(['kept', 'restarted']);
});

test('without a network no update begins, and the page stays', async () => {
  const { update, done } = updating({ isOnline: false, hasWorker: false });
  // Even an immediate update gives way here: start answers false instead of throwing, the stage is
  // idle again, and nothing was kept or restarted.
  expect(await update.start(emptyStatus, { immediate: true })).toBe(false);
  expect([update.stage.value, ...done]).toEqual(['idle']);
});
