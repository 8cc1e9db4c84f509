/*
 * Turns an address into a DeepLink, a plain value that names a place and leaves the going there to
 * others. parseDeepLink decides whether the address is ours, readAddress splits and decodes it,
 * and linkTo hands its words to the grammar found by the first of them, or to signLink. Whoever
 * can make no sense of the words answers undefined, and parseDeepLink turns that, like a failed
 * decoding, into the home link.
 */
import { urlIn } from '#base/url-in.ts';
import { dateInText, type GregorianDate, isRealDate } from '#calendar/gregorian.ts';

export const castMethods = [
  'time',
  'text',
  'dial',
  'daily',
  'coins',
  'observed',
  'numbers',
] as const;
const studyRings = ['hexagrams', 'terms', 'natal'] as const;
const termSections = ['pentads', 'daily', 'signs'] as const;

export type CastMethodName = (typeof castMethods)[number];
export type StudyRing = (typeof studyRings)[number];
export type TermSection = (typeof termSections)[number];

/** A place in the app, as a link, a notification or a message names it. */
export type DeepLink = Place & {
  /** The makers aren't told what of it is read. */
  readonly isPersonal?: boolean;
};

type Place =
  | { readonly kind: 'dial'; readonly method?: CastMethodName }
  | { readonly kind: 'study'; readonly ring?: StudyRing }
  | { readonly kind: 'solarTerm'; readonly number: number; readonly anchor?: TermSection }
  | { readonly kind: 'hexagram'; readonly number: number }
  | { readonly kind: 'challenge'; readonly number: number }
  | { readonly kind: 'birth' }
  | { readonly kind: 'inbox' }
  /** With `ask` the question panel opens, about the message `m` if there is one. */
  | { readonly kind: 'sign'; readonly sign: string; readonly ask: boolean; readonly m?: string }
  | { readonly kind: 'classic'; readonly anchor: string }
  /** Without a date it is today. */
  | { readonly kind: 'day'; readonly date?: GregorianDate };

export type DeepLinkKind = DeepLink['kind'];

/** Where every link leads that says nothing more exact. */
const homeLink: DeepLink = { kind: 'dial' };

const scheme = 'tessavel:';

interface Address {
  readonly segments: readonly string[];
  readonly query: ReadonlyMap<string, string>;
}

/**
 * The plus signs go first, so that an encoded one, "%2B", still comes out as a plus. Path segments
 * don't pass through here and keep theirs.
 */
const decoded = (text: string): string => decodeURIComponent(text.replaceAll('+', ' '));

/** Fails on a broken "%", which a browser's own reader lets pass. */
function readAddress(url: URL): Address {
  const host = url.protocol === scheme ? url.hostname : '';
  // Split before decoding, so an encoded slash stays inside its segment. Empty segments, as from a
  // doubled slash, fall away.
  const segments = [host, ...url.pathname.split('/')].filter(Boolean).map(decodeURIComponent);
  const fields = url.search.slice(1).split('&').filter(Boolean);
  const query = fields.map((field): [string, string] => {
    // Only the first "=" parts key from value: "a=b=c" gives "b=c" for "a".
    const [key = '', ...value] = field.split('=');
    return [decoded(key), decoded(value.join('='))];
  });
  return { segments, query: new Map(query) };
}

interface Words {
  /** What follows the first word. */
  readonly rest: readonly string[];
  readonly value: (key: string) => string | undefined;
}

type Grammar = (words: Words) => DeepLink | undefined;

const oneOf = <Name extends string>(names: readonly Name[], text: string | undefined) =>
  names.find((name) => name === text);

/**
 * Takes one or two digits, so "05" is 5, while "05x" and "005" fail. A result is never 0, which
 * lets callers test it for truth.
 */
function numberUpTo(limit: number, text = ''): number | undefined {
  const number = /^\d{1,2}$/.test(text) ? Number(text) : 0;
  return number >= 1 && number <= limit ? number : undefined;
}

const firstDay = '1900-01-31';
const lastDay = '2100-12-31';

function dateNamed(text: string): GregorianDate | undefined {
  // Dates of this fixed width sort as text just as they do in time, so the limits can be compared
  // as strings. Both limit days are allowed.
  if (!/^\d{4}-\d{2}-\d{2}$/.test(text) || text < firstDay || text > lastDay) return undefined;
  const date = dateInText(text);
  // "2024-02-30" has the right form and lies within the limits; only this check stops it.
  return isRealDate(date) ? date : undefined;
}

const alone =
  (kind: 'birth' | 'inbox'): Grammar =>
  ({ rest }) =>
    rest.length === 0 ? { kind } : undefined;

const grammars: ReadonlyMap<string, Grammar> = new Map<string, Grammar>([
  [
    'dial',
    ({ rest, value }) => {
      const method = oneOf(castMethods, value('method'));
      return rest.length === 0 && method ? { kind: 'dial', method } : undefined;
    },
  ],
  [
    'study',
    ({ rest, value }) => {
      const wanted = value('ring');
      const ring = oneOf(studyRings, wanted);
      // A missing ring is fine, but an unknown one spoils the whole link instead of being ignored.
      if (rest.length > 0 || (wanted !== undefined && !ring)) return undefined;
      return ring ? { kind: 'study', ring } : { kind: 'study' };
    },
  ],
  [
    'atlas',
    ({ rest: [subject, text, ...more], value }) => {
      if (more.length > 0) return undefined;
      if (subject === 'hexagram') {
        const number = numberUpTo(64, text);
        return number ? { kind: 'hexagram', number } : undefined;
      }
      const number = subject === 'term' ? numberUpTo(24, text) : undefined;
      const section = value('section');
      const anchor = oneOf(termSections, section);
      if (!number || (section !== undefined && !anchor)) return undefined;
      return anchor ? { kind: 'solarTerm', number, anchor } : { kind: 'solarTerm', number };
    },
  ],
  [
    'challenge',
    ({ rest: [subject, text, ...more] }) => {
      const number = subject === 'term' && more.length === 0 ? numberUpTo(24, text) : undefined;
      return number ? { kind: 'challenge', number } : undefined;
    },
  ],
  [
    'day',
    ({ rest: [text, ...more] }) => {
      if (text === undefined) return { kind: 'day' };
      const date = more.length === 0 ? dateNamed(text) : undefined;
      return date && { kind: 'day', date };
    },
  ],
  ['birth', alone('birth')],
  ['inbox', alone('inbox')],
  [
    'classic',
    ({ rest: [anchor = '', ...more] }) => {
      // One to eight parts joined by single dots, so "shiji..1" fails. Capitals are already
      // lowered here.
      const isName = anchor.length <= 120 && /^[a-z0-9]+(\.[a-z0-9]+){0,7}$/.test(anchor);
      return isName && more.length === 0 ? { kind: 'classic', anchor } : undefined;
    },
  ],
]);

const idPattern = /^[A-Za-z0-9_.:-]{1,80}$/;

/** Ids keep their capitals, unlike everything else in a link. */
function signLink({ segments, query }: Address, ask: boolean): DeepLink | undefined {
  const [, sign = '', ...more] = segments;
  if (!idPattern.test(sign) || more.length > 0) return undefined;
  const m = query.get('m')?.trim();
  // An unfit "m" costs only itself: the sign still opens, with its question panel if asked for.
  return ask && m && idPattern.test(m)
    ? { kind: 'sign', sign, ask, m }
    : { kind: 'sign', sign, ask };
}

function linkTo(address: Address): DeepLink | undefined {
  // Grammars see keys and values trimmed and in lower case. signLink gets the untouched address
  // instead, because lowering would change an id.
  const values = new Map(
    [...address.query].map(([key, value]) => [key.toLowerCase(), value.trim().toLowerCase()]),
  );
  const [first = '', ...rest] = address.segments.map((segment) => segment.toLowerCase());
  if (first === 'sign') return signLink(address, values.get('ask') === '1');
  return grammars.get(first)?.({ rest, value: (key) => values.get(key) });
}

/**
 * Reads an address of the app's own scheme, or one under the web address where the app lives.
 * Another address gives nothing; what is ours but makes no sense leads home.
 */
export function parseDeepLink(address: string, origin?: string): DeepLink | undefined {
  const url = urlIn(address);
  // Without an origin only the app's own scheme passes, since a URL's origin is always a string.
  if (!url || (url.protocol !== scheme && url.origin !== origin)) return undefined;
  try {
    return linkTo(readAddress(url)) ?? homeLink;
  } catch {
    return homeLink;
  }
}

/** What the usage log calls the place that a link leads to. */
export const linkTargetName = ({ kind }: DeepLink) => (kind === 'solarTerm' ? 'term' : kind);
