import {
  filledTextOf,
  type JsonObject,
  numberOf,
  objectIn,
  objectInText,
  textOf,
} from '#base/json.ts';
import { clamp } from '#base/numbers.ts';
import type { RegionFeatures } from '../region-features.ts';
import { type ChallengeSchedule, challengesIn } from './challenge-schedule.ts';
import type { LegalInfo } from './legal-info.ts';
import { type NoticeEntry, noticesIn } from './notices.ts';
import { type ReleaseEntry, releasesIn } from './release-feed.ts';

/** The newest version, the oldest that may go on, and where to get one. */
export interface OfferedVersions {
  readonly latest?: string | undefined;
  readonly minSupported?: string | undefined;
  readonly storeUrl?: string | undefined;
  readonly apkUrl?: string | undefined;
}

/** What the backend tells every installation. Whatever had a wrong type counts as absent. */
export interface AppManifest {
  readonly isForChina: boolean;
  readonly features: RegionFeatures;
  readonly legal: LegalInfo;
  readonly versions: OfferedVersions | undefined;
  readonly releases: readonly ReleaseEntry[];
  readonly notices: readonly NoticeEntry[];
  readonly challenges: ChallengeSchedule;
  /** By region, or "*" for the others: the share of installations that are asked for a review. */
  readonly reviewShares: ReadonlyMap<string, number>;
}

const knownSchema = 1;

const featuresIn = ({
  ask,
  googleSignIn,
  inAppReview,
  inAppUpdate,
}: JsonObject): RegionFeatures => ({
  ask: ask === true,
  googleSignIn: googleSignIn === true,
  inAppReview: inAppReview === true,
  inAppUpdate: inAppUpdate === true,
});

const legalIn = ({ operator, privacyUrl, termsUrl, icpFiling }: JsonObject): LegalInfo => ({
  operator: filledTextOf(operator),
  privacyUrl: filledTextOf(privacyUrl),
  termsUrl: filledTextOf(termsUrl),
  icpFiling: filledTextOf(icpFiling),
});

const versionsIn = ({ latest, minSupported, storeUrl, apkUrl }: JsonObject): OfferedVersions => ({
  latest: textOf(latest),
  minSupported: textOf(minSupported),
  storeUrl: textOf(storeUrl),
  apkUrl: textOf(apkUrl),
});

/** A manifest that is silent about reviews lets everybody be asked. */
function reviewSharesIn(value: unknown): ReadonlyMap<string, number> {
  if (value === undefined || value === null) return new Map([['*', 1]]);
  const { enabled, storefrontWeight } = objectIn(value) ?? {};
  if (enabled !== true) return new Map();
  const weights = Object.entries(objectIn(storefrontWeight) ?? {});
  return new Map(weights.map(([region, weight]) => [region, clamp(numberOf(weight) ?? 0, 0, 1)]));
}

/** Nothing for what is no manifest, or one of a kind that this app doesn't know. */
export function parseManifest(text: unknown): AppManifest | undefined {
  const manifest = objectInText(text);
  if (manifest?.schema !== knownSchema) return undefined;
  const versions = objectIn(objectIn(manifest.platforms)?.android);
  return {
    isForChina: manifest.zone === 'CN',
    features: featuresIn(objectIn(manifest.features) ?? {}),
    legal: legalIn(objectIn(manifest.legal) ?? {}),
    versions: versions && versionsIn(versions),
    releases: releasesIn(manifest.releases),
    notices: noticesIn(manifest.notices),
    challenges: challengesIn(manifest.challenges),
    reviewShares: reviewSharesIn(manifest.review),
  };
}
