/*
 * Serves the app's manifest, composed anew for each request from three switches: what it tells of
 * versions and challenges, which notices it has, and whether some features are on. The versions
 * are reckoned from the app's own package.json, so the tales stay newer or older than the build
 * that asks. Texts, releases and notices are made once, as the module loads; a request just picks
 * among them. The answer carries an ETag, so an app that has the same text already gets an empty
 * 304.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { parseVersionTriple } from '../src/backend/manifest/version-triple.ts';
import { fnv1aUtf8 } from '../src/base/fnv1a.ts';
import type { ApiService } from './ground/api-service.ts';
import { switchOf } from './ground/switch.ts';

/**
 * Paths start at the folder above this one, wherever the process was started.
 */
const fileOf = (path: string) =>
  JSON.parse(readFileSync(join(import.meta.dirname, '..', path), 'utf8'));

/** The one that this build of the app has. */
const { version } = fileOf('package.json');
/**
 * Needs a version that can be parsed; with nothing to destructure, loading the module would fail.
 */
const [major, minor, patch] = parseVersionTriple(version)!;
/**
 * From 1.4.2 this makes 1.5.0, and the line below makes 1.3.9.
 */
const newer = `${major}.${minor + 1}.0`;
const older = minor > 0 ? `${major}.${minor - 1}.${patch + 7}` : `0.0.${patch + 7}`;

/** The release that came with the app, by which others are made. */
const [packagedRelease] = fileOf('assets/touchpoints/manifest_fallback.json').releases;

const highlight = (title: string, body: string, art: string, deepLink?: string) => [
  { title, body, art, deepLink },
];

/** In all languages, so that the release notes look as they would. */
const daybookWords = {
  en: ['A Daybook for your cards', 'All you have cast, day by day.'],
  zh: ['签架', '所得之签，按日收好。'],
  zh_Hant: ['籤架', '所得之籤，按日收好。'],
  ja: ['日箋', 'ひらいた箋を、日ごとに。'],
  it: ['Uno Scaffale per i foglietti', 'Tutti quelli che hai aperto, giorno per giorno.'],
  nl: ['Een Strokenrek', 'Alles wat je hebt geopend, dag na dag.'],
  ru: ['Подставка для свитков', 'Всё, что вы раскрыли, день за днём.'],
  tr: ['Şeritler için askılık', 'Açtığınız her şerit, gün gün.'],
  id: ['Rak untuk carik', 'Semua yang sudah dibuka, hari demi hari.'],
  th: ['ราวแผ่นป้าย', 'ทุกแผ่นที่เปิดไว้ เรียงตามวัน'],
  hi: ['पर्चियों की पत्र-पट्टिका', 'खोली हुई हर पर्ची, दिन के क्रम से।'],
  ar: ['حامل للأوراق', 'كل ما فتحته، يوما بعد يوم.'],
  ko: ['패걸이', '열어 본 패를 날마다 걸어 둔다.'],
  fr: ['Tous vos feuillets', 'Ce que vous avez ouvert, jour après jour.'],
  es: ['Un bastidor para tus hojas', 'Todo lo que has abierto, día a día.'],
  'pt-BR': ['Uma estante para as folhas', 'Tudo o que você abriu, dia a dia.'],
  vi: ['Giá thẻ', 'Mọi thẻ đã khởi, theo từng ngày.'],
  de: ['Ein Gestell für die Streifen', 'Alle, die Sie entfaltet haben, Tag für Tag.'],
} as const;

/**
 * Turns each pair of title and body into a list with one highlight, under the same language tag.
 */
const olderRelease = {
  version: older,
  date: '2026-10-08',
  highlights: Object.fromEntries(
    Object.entries(daybookWords).map(([tag, [title, body]]) => [
      tag,
      highlight(title, body, 'card'),
    ]),
  ),
};

/**
 * Has words in two languages, unlike the older release.
 */
const newerRelease = {
  version: newer,
  date: '2027-01-20',
  highlights: {
    en: highlight('A seal for every term', 'Earn one in the weeks of a solar term.', 'seal'),
    zh: highlight('节气纪念印', '一节之中，集齐即得。', 'seal'),
  },
};

const switchedOff = { ruleVersion: 1, disabled: ['2026-21'] };
const oneMore = { ruleVersion: 1, items: [{ termYear: 2026, termIndex: 22 }] };

/**
 * The day in UTC, cut from the ISO text: 0 is today, -1 yesterday. As the notices call this while
 * the module loads, their days stay the same until the process starts anew.
 */
const dayAfterDays = (days: number): string =>
  new Date(Date.now() + days * 24 * 60 * 60 * 1000).toISOString().slice(0, 10);

/** What the maker tells everybody, about today. */
const noticeTexts = {
  outage: {
    kind: 'system',
    from: dayAfterDays(0),
    title: { en: 'The backend rests tonight', zh: '今夜维护' },
    body: {
      en: 'Between two and three, records aren’t synced. They follow by themselves.',
      zh: '两点到三点之间暂停同步，之后自动补上。',
    },
    deepLink: 'tessavel://day',
  },
  event: {
    kind: 'event',
    from: dayAfterDays(-1),
    title: { en: 'A challenge for the winter', zh: '冬日挑战' },
    body: { en: 'Collect the seals of this term.', zh: '集齐本节气的印记。' },
    deepLink: 'tessavel://dial?method=coins',
  },
  soon: {
    kind: 'event',
    from: dayAfterDays(2),
    title: { en: 'Nine days of counting', zh: '数九' },
    body: { en: 'A card for each of them.', zh: '每天一支签。' },
  },
  past: {
    kind: 'event',
    from: dayAfterDays(-24),
    title: { en: 'New books in the Library', zh: '书阁上新' },
    body: { en: 'Three classics have joined the shelf.', zh: '书架添了三部古籍。' },
  },
} as const;

/**
 * Every notice ends thirty days from today, the past one too; they differ in when they begin.
 */
const noticesNamed = (...ids: readonly (keyof typeof noticeTexts)[]) =>
  ids.map((id) => ({ id: `standin-${id}`, to: dayAfterDays(30), ...noticeTexts[id] }));

const noticeSets = {
  none: noticesNamed(),
  system: noticesNamed('outage'),
  several: noticesNamed('outage', 'event', 'past'),
  coming: noticesNamed('soon'),
};

/** Each tells the app something else of its own version. */
const tales = {
  same: {},
  newer: { latest: newer },
  'newer and featured': { latest: newer, emphasis: 'featured' },
  'too old to go on': { latest: newer, minSupported: newer },
  'a wrong type': { latest: 7 },
  'schema 2': { latest: newer, schema: 2 },
  'one challenge more': { challenges: oneMore },
  'one switched off': { challenges: switchedOff },
} as const;

type Tale = keyof typeof tales;

/**
 * Wider than the tales themselves, so that compose can ask for fields that some of them lack.
 * "latest" is unknown because one tale sends a number on purpose.
 */
interface Told {
  readonly schema?: number;
  readonly latest?: unknown;
  readonly minSupported?: string;
  readonly emphasis?: string;
  readonly challenges?: object;
}

/** Tells the app of its newest version, what each one brought, and the challenges. */
export function manifest(): ApiService {
  // The keys are the options on the page, and the first one holds at the start, so "same" has to
  // stay on top.
  const tale = switchOf<Tale>(...(Object.keys(tales) as [Tale, ...Tale[]]));
  const notices = switchOf<keyof typeof noticeSets>('none', 'system', 'several', 'coming');
  const chinaFeatures = switchOf('off', 'on');

  function compose() {
    const told: Told = tales[tale.value];
    // The defaults step in where a tale is silent: "same" gives schema 1 and the app's own
    // version. What stays undefined, such as minSupported, is dropped when the answer becomes
    // JSON.
    const { schema = 1, latest = version, minSupported, emphasis, challenges } = told;
    // While this is false, the spread below adds no "features" key at all.
    const isOn = chinaFeatures.value === 'on';
    return {
      schema,
      zone: process.env.SERVICE_ZONE === 'cn' ? 'CN' : 'US',
      ...(isOn && {
        features: { ask: true, googleSignIn: true, inAppReview: true, inAppUpdate: true },
      }),
      platforms: { android: { latest, minSupported } },
      releases: [
        ...(latest === newer ? [{ ...newerRelease, emphasis }] : []),
        { ...packagedRelease, version },
        olderRelease,
      ],
      challenges,
      notices: noticeSets[notices.value],
    };
  }

  return {
    name: 'manifest',
    switches: { manifestTells: tale, notices, chinaFeatures },
    openRoutes: {
      'GET /api/v2/app/manifest'({ headers }) {
        // The tag is a hash of the very text that is sent, so turning a switch that changes the
        // text changes the tag, and the app gets the new manifest with its next request.
        const text = JSON.stringify(compose());
        const etag = `"${fnv1aUtf8(text).toString(16)}"`;
        const isKnown = headers.get('if-none-match') === etag;
        // A 304 must have a null body; Response throws if it is given text.
        return new Response(isKnown ? null : text, {
          status: isKnown ? 304 : 200,
          headers: { etag, 'content-type': 'application/json' },
        });
      },
    },
  };
}
