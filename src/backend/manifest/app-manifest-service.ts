import { fnv1aUtf8 } from '#base/fnv1a.ts';
import { ValueNotifier } from '#base/notifier.ts';
import type { Clock } from '#platform/clock.ts';
import type { Http } from '#platform/http.ts';
import { numberIn, type PreferencesStore, textIn } from '#platform/preferences.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import type { RegionFeatures } from '../region-features.ts';
import { toBackend } from '../to-backend.ts';
import { type AppManifest, parseManifest } from './app-manifest.ts';
import { challengeSchedule } from './challenge-schedule.ts';
import type { LegalInfo } from './legal-info.ts';
import { localizedNotices, type ManifestNotice } from './notices.ts';
import { emptyStatus, type PlatformStatus, platformStatusOf } from './platform-status.ts';
import {
  localizedReleaseMessages,
  type ReleaseEntry,
  type ReleaseNotice,
  releasesOfFeed,
} from './release-feed.ts';
import { compareVersionTriples } from './version-triple.ts';

interface ManifestParts {
  readonly address: string;
  readonly http: Http;
  readonly preferences: PreferencesStore;
  readonly clock: Clock;
  readonly zone: ServiceZone;
  /** The version that runs. */
  readonly version: string;
  readonly deviceId: string;
  /** In small letters. */
  readonly region: () => string | undefined;
  /** The language in which the app asks for content. */
  readonly languageTag: () => string;
  /** The manifest that came with the app. */
  readonly readFallback: () => Promise<string>;
  readonly regionFeatures: ValueNotifier<RegionFeatures>;
  readonly legalInfo: ValueNotifier<LegalInfo>;
}

const manifestKey = 'tessavel_tp_manifest';
const tagKey = 'tessavel_tp_manifest_etag';
const behindKey = 'tessavel_tp_behind_since';
const answerMs = 10_000;

const noFeatures: RegionFeatures = {
  ask: false,
  googleSignIn: false,
  inAppReview: false,
  inAppUpdate: false,
};

/** What came with the app can't know of a newer version of it. */
function withoutNewer(manifest: AppManifest, version: string): AppManifest {
  if (!manifest.versions) return manifest;
  const atMost = (other: string | undefined) =>
    other !== undefined && compareVersionTriples(other, version) > 0 ? version : other;
  const { latest, minSupported } = manifest.versions;
  return {
    ...manifest,
    versions: {
      ...manifest.versions,
      latest: atMost(latest),
      minSupported: atMost(minSupported),
    },
  };
}

/** Keeps the last good manifest, asks for a newer one, and tells everybody what it says. */
export class AppManifestService {
  /** What the rest is read from; tells whenever there is another. */
  readonly current = new ValueNotifier<AppManifest | undefined>(undefined);
  readonly platformStatus = new ValueNotifier<PlatformStatus>(emptyStatus);
  /** Whether the backend has confirmed the manifest since the app was started. */
  readonly fetched = new ValueNotifier(false);
  readonly #parts: ManifestParts;
  #fetching: Promise<void> | undefined;

  constructor(parts: ManifestParts) {
    this.#parts = parts;
  }

  /** Applies what was stored last. Without that, the one that came with the app will do. */
  loadStored(): void {
    const stored = parseManifest(textIn(this.#parts.preferences, manifestKey));
    if (!stored) return;
    this.#applyRegion(stored);
    this.#apply(stored);
  }

  async loadFallback(): Promise<void> {
    if (this.current.value) return;
    const packaged = parseManifest(await this.#parts.readFallback().catch(() => ''));
    if (packaged && !this.current.value) this.#apply(withoutNewer(packaged, this.#parts.version));
  }

  /** One question at a time; whoever asks meanwhile waits for the same answer. Never fails. */
  fetchOnce(): Promise<void> {
    this.#fetching ??= this.#fetch()
      .catch(() => {})
      .finally(() => {
        this.#fetching = undefined;
      });
    return this.#fetching;
  }

  /** The releases that this installation hears of, the newest first. */
  get releases(): readonly ReleaseEntry[] {
    return releasesOfFeed(this.current.value?.releases ?? [], this.#installation);
  }

  /** The same as people read them. */
  get releaseNotices(): readonly ReleaseNotice[] {
    return this.releases.map((release) => ({
      version: release.version,
      date: release.date,
      highlights: localizedReleaseMessages(release, this.#parts.languageTag()),
    }));
  }

  get notices(): readonly ManifestNotice[] {
    return localizedNotices(this.current.value?.notices ?? [], this.#parts.languageTag());
  }

  /** In which all of it is read. */
  get languageTag(): string {
    return this.#parts.languageTag();
  }

  /** Whether this installation is among those that may be asked for a review of this version. */
  get isReviewEnabled(): boolean {
    const { deviceId, version, region } = this.#parts;
    const shares = this.current.value?.reviewShares;
    const share = shares?.get(region() ?? '*') ?? shares?.get('*') ?? 0;
    const bucket = fnv1aUtf8(`${deviceId}:review:${version}`) % 1000;
    return bucket < Math.round(share * 1000);
  }

  /** After a change of the language, which the headline follows. */
  refreshStatus(): void {
    this.platformStatus.value = this.#statusNow();
  }

  get #installation() {
    return { deviceId: this.#parts.deviceId, region: this.#parts.region() };
  }

  async #fetch(): Promise<void> {
    const { address, http, preferences } = this.#parts;
    const tag = textIn(preferences, tagKey);
    const hasStored = parseManifest(textIn(preferences, manifestKey)) !== undefined;
    const request = {
      path: '/api/v2/app/manifest',
      headers: { Accept: 'application/json', ...(hasStored && tag && { 'If-None-Match': tag }) },
      timeoutMs: answerMs,
    };
    const answer = await http.send(toBackend(address, request));
    if (answer.status === 304) this.fetched.value = true;
    if (answer.status !== 200) return;
    const text = new TextDecoder('utf-8', { fatal: true }).decode(answer.body);
    const manifest = parseManifest(text);
    if (!manifest) return;
    this.#applyRegion(manifest);
    this.#apply(manifest);
    this.fetched.value = true;
    const newTag = answer.header('etag');
    // A tag without its manifest would have the next answer be "not modified".
    const isKept = await preferences.set(manifestKey, text);
    if (isKept && newTag) await preferences.set(tagKey, newTag);
    else await preferences.remove(tagKey);
  }

  /** Only in the China zone does a manifest say what may be offered, and by whom. */
  #applyRegion(manifest: AppManifest): void {
    const { zone, regionFeatures, legalInfo } = this.#parts;
    if (zone !== 'cn') return;
    regionFeatures.value = manifest.isForChina ? manifest.features : noFeatures;
    if (manifest.isForChina) legalInfo.value = manifest.legal;
  }

  #apply(manifest: AppManifest): void {
    this.current.value = manifest;
    challengeSchedule.value = manifest.challenges;
    this.refreshStatus();
  }

  #statusNow(): PlatformStatus {
    const { zone, version, preferences, clock, regionFeatures, languageTag } = this.#parts;
    const manifest = this.current.value;
    if (!manifest || (zone === 'cn' && !regionFeatures.value.inAppUpdate)) return emptyStatus;
    const status = platformStatusOf({
      manifest,
      version,
      installation: this.#installation,
      languageTag: languageTag(),
    });
    if (!status.updateAvailable) {
      if (status.targetVersion !== undefined) void preferences.remove(behindKey);
      return status;
    }
    let behindSinceMs = numberIn(preferences, behindKey);
    if (behindSinceMs === undefined) {
      behindSinceMs = clock.now();
      void preferences.set(behindKey, behindSinceMs);
    }
    return { ...status, behindSinceMs };
  }
}
