import type { AppManifest } from './app-manifest.ts';
import {
  type Installation,
  localizedReleaseMessages,
  type ReleaseEmphasis,
  releaseApplies,
  releasesOfFeed,
} from './release-feed.ts';
import { compareVersionTriples, parseVersionTriple } from './version-triple.ts';

/** How this version stands to the newest one. */
export interface PlatformStatus {
  /** Too old to go on. */
  readonly mustUpdate: boolean;
  readonly updateAvailable: boolean;
  readonly targetVersion?: string | undefined;
  /** The strongest among the releases on the way to it. */
  readonly emphasis: ReleaseEmphasis;
  /** Since when the app has known that it is behind. */
  readonly behindSinceMs?: number | undefined;
  /** What that release brings first. */
  readonly headline?: string | undefined;
  readonly storeUrl?: string | undefined;
  readonly apkUrl?: string | undefined;
}

export const emptyStatus: PlatformStatus = {
  mustUpdate: false,
  updateAvailable: false,
  emphasis: 'none',
};

const strength: Readonly<Record<ReleaseEmphasis, number>> = { none: 0, normal: 1, featured: 2 };

const isAbove = (version: string, other: string) => compareVersionTriples(version, other) > 0;

interface StatusQuestion {
  readonly manifest: AppManifest;
  readonly version: string;
  readonly installation: Installation;
  readonly languageTag: string;
}

/** The version that this installation is to have: the newest, unless that is still held back. */
function targetOf({ manifest, version, installation }: StatusQuestion, latest: string): string {
  const isWithheld = manifest.releases.some(
    (release) =>
      compareVersionTriples(release.version, latest) === 0 &&
      !releaseApplies(release, installation),
  );
  if (!isWithheld) return latest;
  const offered = releasesOfFeed(manifest.releases, installation);
  return offered.find((release) => isAbove(latest, release.version))?.version ?? version;
}

/** Without the time since when, which only the device knows. */
export function platformStatusOf(question: StatusQuestion): PlatformStatus {
  const { manifest, version, installation, languageTag } = question;
  if (!manifest.versions) return emptyStatus;
  const { latest, minSupported, storeUrl, apkUrl } = manifest.versions;
  const mustUpdate =
    minSupported !== undefined &&
    parseVersionTriple(minSupported) !== undefined &&
    isAbove(minSupported, version);
  const status = { ...emptyStatus, mustUpdate, storeUrl, apkUrl };
  if (latest === undefined || !parseVersionTriple(latest)) return status;
  const targetVersion = targetOf(question, latest);
  if (!isAbove(targetVersion, version)) return { ...status, targetVersion };
  const [strongest] = releasesOfFeed(manifest.releases, installation)
    .filter(
      (release) => isAbove(release.version, version) && !isAbove(release.version, targetVersion),
    )
    .toSorted((a, b) => strength[b.emphasis] - strength[a.emphasis]);
  return {
    ...status,
    updateAvailable: true,
    targetVersion,
    emphasis: strongest?.emphasis ?? 'none',
    headline: strongest && localizedReleaseMessages(strongest, languageTag)[0]?.title,
  };
}
