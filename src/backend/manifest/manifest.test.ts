/*
 * Checks manifest handling in two stages. The first tests feed plain objects through parseManifest
 * and hand the result to the pure functions for status, releases, notices and challenges, mostly
 * with pieces of one shared fixture. The later ones run AppManifestService through device(), whose
 * preferences and backend outlive each single start, so that one test can play several launches in
 * a row. Between them stands a check of the manifest packaged with the app.
 */
import { beforeEach, expect, test } from 'vitest';
import { objectIn } from '#base/json.ts';
import { ValueNotifier } from '#base/notifier.ts';
import { type AppLanguage, appLanguages, appLanguageTag } from '#l10n/app-language.ts';
import { traditionalMessageOf } from '#l10n/build/traditional.ts';
import { contentLocaleCode } from '#l10n/request-language.ts';
import { appPackage } from '#platform/app-package.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import packaged from '../../../assets/touchpoints/manifest_fallback.json';
import { httpTo } from '../../../standin/ground/http-to.ts';
import { turnSwitch } from '../../../standin/ground/switch.ts';
import { testBackend } from '../../../standin/ground/test-backend.ts';
import { regionFeaturesFor } from '../region-features.ts';
import { parseManifest } from './app-manifest.ts';
import { AppManifestService } from './app-manifest-service.ts';
import { builtInSchedule, challengeIdText, challengeSchedule } from './challenge-schedule.ts';
import type { LegalInfo } from './legal-info.ts';
import { localizedNotices } from './notices.ts';
import { platformStatusOf } from './platform-status.ts';
import { localizedReleaseMessages, releasesOfFeed } from './release-feed.ts';
import { compareVersionTriples, parseVersionTriple } from './version-triple.ts';

const highlights = (title: string) => [
  { title, body: 'Words', art: 'seal', deepLink: 'tessavel://day' },
];
/**
 * The additions are spread last, so they may replace the defaults as well as extend them; without
 * any, the release carries no rollout or storefronts and so reaches everybody.
 */
const release = (version: string, more: object = {}) => ({
  version,
  date: '2026-12-31',
  highlights: { en: highlights(`News of ${version}`) },
  ...more,
});

/**
 * Holds odd but readable values on purpose: blanks around a name, empty links, a thirteenth month,
 * and releases listed from old to new although parsing sorts them the other way.
 */
const full = {
  schema: 1,
  zone: 'CN',
  features: { ask: true, inAppUpdate: true },
  legal: { operator: ' A company ', termsUrl: '' },
  platforms: {
    android: { latest: '2.4.0', minSupported: '2.0.0', storeUrl: 'https://a.example', apkUrl: '' },
  },
  releases: [release('2.3.0', { emphasis: 'featured', storefronts: ['DE'] }), release('2.4.0')],
  notices: [
    {
      id: 'n',
      kind: 'event',
      from: '2026-12-01',
      to: '2026-13-01',
      title: { zh: '告示' },
      body: {},
      deepLink: 'tessavel://day',
      important: true,
    },
  ],
  challenges: { ruleVersion: 1, disabled: ['2027-6'], items: [{ termYear: 2027, termIndex: 7 }] },
  review: { enabled: true, storefrontWeight: { de: 0.5, '*': 1 } },
};

const installation = { deviceId: 'device-1', region: 'de' };
/**
 * The non-null assertion holds as long as the given object brings no other schema, because its own
 * keys would override the 1.
 */
const parsed = (manifest: object) => parseManifest(JSON.stringify({ schema: 1, ...manifest }))!;
/**
 * The default version lies below both releases of the fixture, so each of them is on the way to
 * the newest.
 */
const statusOf = (manifest: object, version = '2.2.0') =>
  platformStatusOf({ manifest: parsed(manifest), version, installation, languageTag: 'en' });

/** The same value with something else in one of its places. */
function* broken(value: unknown, other: unknown): Generator<unknown> {
  // The whole value is replaced first, then each part in turn by recursion, so every result
  // differs from the original in a single place. Both with() and the object spread copy, which
  // leaves the shared fixture as it was.
  yield other;
  if (Array.isArray(value))
    for (const [place, part] of value.entries())
      for (const each of broken(part, other)) yield value.with(place, each);
  else
    for (const [key, part] of Object.entries(objectIn(value) ?? {}))
      for (const each of broken(part, other)) yield { ...objectIn(value), [key]: each };
}

test('no value of a wrong type, wherever it stands, stops a manifest from being read', () => {
  for (const other of [null, 7, -0.5, 'text', true, [], [null], {}, { en: 3 }]) {
    for (const manifest of broken(full, other)) {
      const known = parseManifest(JSON.stringify(manifest));
      // None of the replacements equals 1, so a manifest that was hit at its root or its schema
      // gives undefined and has nothing more to test.
      if (!known) continue;
      // Nothing is expected of these results: the test fails if one of the calls throws.
      platformStatusOf({ manifest: known, version: '2.2.0', installation, languageTag: 'en' });
      localizedNotices(known.notices, 'en');
      for (const entry of known.releases) localizedReleaseMessages(entry, 'en');
    }
  }
  // The first notice falls away for its numeric date while the second stays, so one bad entry
  // doesn't take its neighbours along. Neither French nor English has a title, which leaves the
  // Chinese one, and month 13 of 2026 becomes January 2027.
  const notices = [{ ...full.notices[0], from: 5 }, full.notices[0]];
  expect(localizedNotices(parsed({ notices }).notices, 'fr')).toEqual([
    expect.objectContaining({ id: 'n', title: '告示', body: '', to: '2027-01-01' }),
  ]);
});

test.each([
  ['2.10.0', '2.9.9', 1],
  ['2.4.0-beta.1', ' 2.4.0+57', 0],
  ['1.2', '0.0.1', -1],
  ['1.2.3.4', '1.x.0', 0],
])('version %s beside %s', (a, b, order) => {
  // Stages and builds are cut off before comparing, hence the 0 for 2.4.0-beta.1 beside 2.4.0+57.
  // Texts that are no triple count as 0.0.0: "1.2" is therefore below 0.0.1, and two unreadable
  // ones are equal.
  expect(compareVersionTriples(a, b)).toBe(order);
  expect(parseVersionTriple('1.2.3.4')).toBeUndefined();
});

test('only the newest twelve releases are told, and of these the ones for this installation', () => {
  // Sorting by number puts 1.13.0 first, and the cut at twelve ends with 1.2.0. Only then are the
  // three US releases, 1.11.0 to 1.13.0, filtered out, so nine remain and 1.1.0 doesn't move up.
  const releases = Array.from({ length: 14 }, (_, minor) =>
    release(`1.${minor}.0`, minor > 10 ? { storefronts: ['US'] } : {}),
  );
  const feed = releasesOfFeed(parsed({ releases }).releases, installation);
  expect(feed.map(({ version }) => version)).toEqual(
    [10, 9, 8, 7, 6, 5, 4, 3, 2].map((minor) => `1.${minor}.0`),
  );
  // Counts how many of a hundred device ids hear of a single release. The region may be undefined
  // here because a release without storefronts is open to all.
  const share = (rolloutPercent: number) =>
    Array.from({ length: 100 }, (_, device) =>
      releasesOfFeed(parsed({ releases: [release('1.0.0', { rolloutPercent })] }).releases, {
        deviceId: `device-${device}`,
        region: undefined,
      }),
    ).flat().length;
  // Buckets run from 0 to 99 and must lie below the percentage: 0 lets nobody in, 100 everybody,
  // and 150 is clamped to 100.
  expect([share(0), share(100), share(150)]).toEqual([0, 100, 100]);
  // The hash depends on id and version alone, so the count is the same on each run; the wide
  // bounds allow for an uneven spread, not for chance.
  expect(share(50)).toBeGreaterThan(30);
  expect(share(50)).toBeLessThan(70);
});

test('a highlight comes in a language that has any, with a picture by a plain name', () => {
  const highlight = { title: 'T', body: 'B', art: '../../secret' };
  // The Japanese list has no usable highlight, so its tag is dropped while parsing and the lookup
  // goes on to English. Had an empty list been kept, it would have hidden the English one.
  const [entry] = parsed({
    releases: [release('1.0.0', { highlights: { ja: [{ title: 1 }], en: [highlight] } })],
  }).releases;
  expect(localizedReleaseMessages(entry!, 'ja')).toEqual([{ title: 'T', body: 'B' }]);
});

test('the offered version is the newest that this installation may have', () => {
  // 2.4.0 is the target, but emphasis and headline come from 2.3.0, since featured outweighs the
  // normal emphasis of the newer release.
  expect(statusOf(full)).toMatchObject({
    updateAvailable: true,
    mustUpdate: false,
    targetVersion: '2.4.0',
    emphasis: 'featured',
    headline: 'News of 2.3.0',
  });
  // With a rollout of 0 the newest is withheld, and the next release that applies is 2.2.0. That
  // is the installed version, so there is a target but no update.
  const heldBack = [release('2.4.0', { rolloutPercent: 0 }), release('2.2.0')];
  expect(statusOf({ ...full, releases: heldBack })).toMatchObject({
    updateAvailable: false,
    targetVersion: '2.2.0',
  });
  // A minimum version is judged even where the latest one is unreadable. "2.5" is no full triple
  // and so forces nobody.
  const tooOld = { platforms: { android: { latest: 7, minSupported: '2.5.0' } } };
  expect(statusOf(tooOld)).toMatchObject({ mustUpdate: true, updateAvailable: false });
  expect(statusOf({ platforms: { android: { minSupported: '2.5' } } }).mustUpdate).toBe(false);
});

// The last two columns are differences from the built-in schedule, first of the active challenges,
// then of all. Switching one off changes only the first, because its seals stay.
test.each([
  ['rules of another time', { ruleVersion: 2, disabled: ['2027-6'] }, '', ''],
  ['one switched off by name', { disabled: [' 2027-6 '] }, '-2027-6', ''],
  [
    'one switched off as an item',
    { items: [{ termYear: 2027, termIndex: 6, disabled: true }] },
    '-2027-6',
    '',
  ],
  ['one more', { challenges: { items: [{ termYear: 2028, termIndex: 0 }] } }, '+2028-0', '+2028-0'],
  ['one of other rules', { items: [{ termYear: 2028, termIndex: 0, goal: 12 }] }, '', ''],
])('challenges: %s', (_, challenges, active, all) => {
  // Writes removed ids with a minus, then added ones with a plus; an empty text means that nothing
  // changed.
  const changed = (list: typeof builtInSchedule.all) => {
    const ids = list.map(challengeIdText);
    const before = builtInSchedule.all.map(challengeIdText);
    const gone = before.filter((id) => !ids.includes(id)).map((id) => `-${id}`);
    return [...gone, ...ids.filter((id) => !before.includes(id)).map((id) => `+${id}`)].join();
  };
  const schedule = parsed({ challenges }).challenges;
  expect([changed(schedule.active), changed(schedule.all)]).toEqual([active, all]);
});

test('what comes with the app has news of this very version in every language, each with a link', () => {
  const [newest] = parseManifest(JSON.stringify(packaged))!.releases;
  // Raising the package version without writing news for it fails here.
  expect(newest!.version).toBe(appPackage.version);
  const highlightsIn = (language: AppLanguage) =>
    newest!.highlights[contentLocaleCode(appLanguageTag(language))];
  const linksIn = (language: AppLanguage) =>
    highlightsIn(language)
      ?.map(({ deepLink }) => deepLink)
      .join(' ');
  // A highlight without a link would join as an empty text and leave a stray blank, which the
  // pattern refuses.
  expect(linksIn('en')).toMatch(/^tessavel:\S+( tessavel:\S+)*$/);
  // A language without highlights gives undefined and so counts as lacking too, as does one whose
  // links differ or stand in another order.
  const lacking = appLanguages.filter((language) => linksIn(language) !== linksIn('en'));
  expect(lacking).toEqual([]);
  expect(highlightsIn('zhHant')).toEqual(
    highlightsIn('zhHans')!.map(({ title, body, ...more }) => ({
      ...more,
      title: traditionalMessageOf(title),
      body: traditionalMessageOf(body),
    })),
  );
});

// The schedule is one notifier for the whole module, so a value set in one test would reach the
// next. The hook runs before the tests above it as well.
beforeEach(() => {
  challengeSchedule.value = builtInSchedule;
});

/** Starts the app over the same preferences, with the stand-in backend behind it. */
function device({ zone = 'global' as ServiceZone } = {}) {
  const backend = testBackend();
  const preferences = memoryPreferences();
  const regionFeatures = regionFeaturesFor(zone);
  const sent: number[] = [];
  const http = httpTo(backend);
  const start = () => {
    const manifest = new AppManifestService({
      address: 'https://api.example/',
      http: {
        ...http,
        // Notes the status of each answer on its way through, which lets a test count the requests
        // that were really answered.
        async send(request) {
          const answer = await http.send(request);
          sent.push(answer.status);
          return answer;
        },
      },
      preferences,
      clock: { now: () => 1000 },
      zone,
      version: appPackage.version,
      deviceId: 'device-1',
      region: () => 'de',
      languageTag: () => 'en',
      // Claims a far newer version than the app's own, so that a fallback taken at its word would
      // show up as an update.
      readFallback: async () =>
        JSON.stringify({ ...packaged, platforms: { android: { latest: '99.0.0' } } }),
      regionFeatures,
      legalInfo: new ValueNotifier<LegalInfo>({}),
    });
    // Stored state is read before anything is fetched, so a second start begins with what the
    // first one kept.
    manifest.loadStored();
    return manifest;
  };
  const tell = (tale: string) => turnSwitch(backend.switches.manifestTells!, tale);
  return { start, tell, sent, backend };
}

test('a wrong type is no harm to later starts, and an unknown schema changes nothing', async () => {
  const { start, tell } = device();
  tell('a wrong type');
  await start().fetchOnce();
  await start().fetchOnce();
  tell('newer');
  const manifest = start();
  await manifest.fetchOnce();
  // The time is that of the fixed clock.
  expect(manifest.platformStatus.value).toMatchObject({
    updateAvailable: true,
    behindSinceMs: 1000,
  });
  tell('schema 2');
  // This start still knows of the update from the preferences; the refused answer neither counts
  // as fetched nor wipes that out.
  const next = start();
  await next.fetchOnce();
  expect(next.fetched.value).toBe(false);
  expect(next.platformStatus.value.updateAvailable).toBe(true);
});

test('the same manifest is confirmed without coming again', async () => {
  const { start, sent, tell } = device();
  tell('too old to go on');
  const first = start();
  // Two calls at once must share one request: the list of statuses has a single 200 for this
  // start.
  await Promise.all([first.fetchOnce(), first.fetchOnce()]);
  const second = start();
  // The stored manifest already forces the update, before this start has asked the backend.
  expect([second.platformStatus.value.mustUpdate, second.fetched.value]).toEqual([true, false]);
  await second.fetchOnce();
  expect(second.fetched.value).toBe(true);
  expect(sent).toEqual([200, 304]);
});

test('what came with the app tells its own news, and never of a newer version', async () => {
  const manifest = device().start();
  await manifest.loadFallback();
  expect(manifest.releaseNotices[0]?.version).toBe(appPackage.version);
  expect(manifest.platformStatus.value.updateAvailable).toBe(false);
});

test('in the China zone nothing is offered by a manifest that isn’t meant for it', async () => {
  const { start, tell } = device({ zone: 'cn' });
  tell('newer');
  const manifest = start();
  await manifest.fetchOnce();
  // Rules out a failed request as the reason why nothing is offered.
  expect(manifest.fetched.value).toBe(true);
  expect(manifest.platformStatus.value.updateAvailable).toBe(false);
});
