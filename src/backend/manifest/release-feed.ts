import { fnv1aUtf8 } from '#base/fnv1a.ts';
import { type JsonObject, numberOf, objectIn, textOf, textsOf } from '#base/json.ts';
import { clamp } from '#base/numbers.ts';
import { inLanguage, type Localized, localizedIn } from './localized.ts';
import { compareVersionTriples, parseVersionTriple } from './version-triple.ts';

export type ReleaseEmphasis = 'none' | 'normal' | 'featured';

/** One thing that a release brought. */
export interface ReleaseHighlight {
  readonly title: string;
  readonly body: string;
  /** The name of a picture that comes with the app. */
  readonly art?: string | undefined;
  /** Leads to its place in the app. */
  readonly deepLink?: string | undefined;
}

export interface ReleaseEntry {
  readonly version: string;
  readonly date: string;
  readonly emphasis: ReleaseEmphasis;
  /** The share of installations that hear of it. */
  readonly rolloutPercent: number;
  /** Regions in small letters; "*" is every one. */
  readonly storefronts: readonly string[];
  readonly highlights: Localized<readonly ReleaseHighlight[]>;
}

/** A release as its reader sees it. */
export interface ReleaseNotice {
  readonly version: string;
  readonly date: string;
  readonly highlights: readonly ReleaseHighlight[];
}

/** By what a release may choose its readers. */
export interface Installation {
  readonly deviceId: string;
  /** In small letters. */
  readonly region: string | undefined;
}

const mostHighlights = 3;
const mostReleases = 12;

/** The name becomes part of an address, so nothing but a plain one is taken. */
function artOf(value: unknown): string | undefined {
  const name = textOf(value);
  return name && /^[\w-]+$/.test(name) ? name : undefined;
}

function highlightOf(value: unknown): ReleaseHighlight | undefined {
  const { title, body, art, deepLink } = objectIn(value) ?? {};
  if (typeof title !== 'string' || typeof body !== 'string') return undefined;
  return { title, body, art: artOf(art), deepLink: textOf(deepLink) || undefined };
}

function highlightsOf(value: unknown): readonly ReleaseHighlight[] | undefined {
  if (!Array.isArray(value)) return undefined;
  const highlights = value.flatMap((each) => highlightOf(each) ?? []);
  return highlights.length > 0 ? highlights.slice(0, mostHighlights) : undefined;
}

export function parseReleaseEntry(release: JsonObject): ReleaseEntry | undefined {
  const version = textOf(release.version);
  if (version === undefined || !parseVersionTriple(version)) return undefined;
  const { emphasis, storefronts } = release;
  return {
    version,
    date: textOf(release.date) ?? '',
    emphasis: emphasis === 'none' || emphasis === 'featured' ? emphasis : 'normal',
    rolloutPercent: clamp(Math.trunc(numberOf(release.rolloutPercent) ?? 100), 0, 100),
    storefronts: Array.isArray(storefronts)
      ? textsOf(storefronts).map((region) => region.toLowerCase())
      : ['*'],
    highlights: localizedIn(release.highlights, highlightsOf),
  };
}

/** The newest first. */
export function releasesIn(value: unknown): readonly ReleaseEntry[] {
  if (!Array.isArray(value)) return [];
  return value
    .flatMap((each) => parseReleaseEntry(objectIn(each) ?? {}) ?? [])
    .sort((a, b) => compareVersionTriples(b.version, a.version));
}

export function releaseApplies(
  { version, rolloutPercent, storefronts }: ReleaseEntry,
  { deviceId, region }: Installation,
): boolean {
  if (fnv1aUtf8(`${deviceId}:${version}`) % 100 >= rolloutPercent) return false;
  return storefronts.includes('*') || (region !== undefined && storefronts.includes(region));
}

/** Of the newest releases those that this installation hears of. */
export const releasesOfFeed = (
  releases: readonly ReleaseEntry[],
  installation: Installation,
): readonly ReleaseEntry[] =>
  releases.slice(0, mostReleases).filter((release) => releaseApplies(release, installation));

export const localizedReleaseMessages = (
  { highlights }: ReleaseEntry,
  languageTag: string,
): readonly ReleaseHighlight[] => inLanguage(highlights, languageTag) ?? [];
