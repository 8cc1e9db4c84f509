import { compareVersionTriples } from '#backend/manifest/version-triple.ts';
import { numberIn, type PreferencesStore, textIn } from '#platform/preferences.ts';
import { sessionCount } from './first-seen.ts';

const lastVersionKey = 'tessavel_tp_last_version';
const newsVersionKey = 'tessavel_review_whatsnew_version';
const newsSessionKey = 'tessavel_review_whatsnew_session';
const formerKey = 'tessavel_guidance_notice_version_seen';

/** The last version that did not remember what its users had seen. */
const beforeRemembering = '1.9.2';

/** The newest version of which the user knows what it brought. */
export class SeenVersionStore {
  readonly #preferences: PreferencesStore;

  constructor(preferences: PreferencesStore) {
    this.#preferences = preferences;
  }

  get lastSeenVersion(): string | undefined {
    return textIn(this.#preferences, lastVersionKey);
  }

  /** Begins with what can be told of people who used the app before it remembered. */
  async prepare(
    version: string,
    { isKnownUser }: { readonly isKnownUser: boolean },
  ): Promise<void> {
    const preferences = this.#preferences;
    const formerKeys = preferences
      .keys()
      .filter((key) => key === formerKey || key.endsWith(`_${formerKey}`));
    if (this.lastSeenVersion === undefined) {
      const isOlder = compareVersionTriples(beforeRemembering, version) < 0;
      const hasNews = isOlder && (isKnownUser || formerKeys.length > 0);
      await preferences.set(lastVersionKey, hasNews ? beforeRemembering : version);
    }
    await Promise.all(formerKeys.map((key) => preferences.remove(key)));
  }

  async markVersionSeen(version: string): Promise<void> {
    const seen = this.lastSeenVersion;
    if (seen !== undefined && compareVersionTriples(version, seen) <= 0) return;
    const preferences = this.#preferences;
    await Promise.all([
      preferences.set(lastVersionKey, version),
      preferences.set(newsVersionKey, version),
      preferences.set(newsSessionKey, sessionCount(preferences)),
    ]);
  }

  /** Starts of the app since the news of this version were seen; nothing when they weren't. */
  sessionsSinceNewsOf(version: string): number | undefined {
    const seenIn = numberIn(this.#preferences, newsSessionKey);
    const isOfVersion = textIn(this.#preferences, newsVersionKey) === version;
    return isOfVersion && seenIn !== undefined
      ? sessionCount(this.#preferences) - seenIn
      : undefined;
  }
}
