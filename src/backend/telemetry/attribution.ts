/*
 * Reads the utm parameters of an address into words of a fixed vocabulary and logs them once for
 * each installation. A value outside the vocabulary is logged as 'other', so free text from the
 * address doesn't get into the event. A mark in the preferences prevents a second report and is
 * set only after the event has been logged.
 */
import { urlIn } from '#base/url-in.ts';
import type { UsageWord } from '#base/usage-log.ts';
import { flagIn, type PreferencesStore } from '#platform/preferences.ts';
import type { TelemetryLogger } from './telemetry-logger.ts';
import { textFields } from './usage-vocabulary.ts';

type Name = 'utm_source' | 'utm_medium' | 'utm_campaign';
type Attribution = { readonly [Key in Name]: UsageWord<'install_attribution', Key> };

const aliases: Readonly<Record<string, string>> = {
  xhs: 'xiaohongshu',
  rednote: 'xiaohongshu',
  twitter: 'x',
  ig: 'instagram',
  yt: 'youtube',
  fb: 'facebook',
  web: 'site',
  tessavel: 'site',
  appstore: 'store',
  play: 'store',
  'google-play': 'store',
  mail: 'email',
  newsletter: 'email',
};

const hostOf = (site = ''): string => urlIn(site)?.hostname ?? '';

const none = { utm_source: 'none', utm_medium: 'none', utm_campaign: 'none' } as const;

/** How people came to the app, as its first address has it. */
export function attributionIn(
  query: URLSearchParams,
  { site }: Pick<typeof __MAKER__, 'site'> = __MAKER__,
): Attribution {
  // The site's own host counts as a source too. Spread last, it would win over an alias of the
  // same name.
  const sources = { ...aliases, [hostOf(site)]: 'site' };
  // If a name occurs twice, in whatever case, its last value counts.
  const given = new Map([...query].map(([name, value]) => [name.toLowerCase(), value]));
  const wordOf = <Key extends Name>(key: Key): Attribution[Key] => {
    const value = given.get(key)?.trim().toLowerCase() ?? '';
    if (value === '') return none[key];
    // Aliases are for the source alone: 'XHS' becomes 'xhs' and then 'xiaohongshu', while medium
    // and campaign are looked up as given.
    const word = (key === 'utm_source' && sources[value]) || value;
    const known: readonly string[] = textFields[key];
    return (known.includes(word) ? word : 'other') as Attribution[Key];
  };
  return {
    utm_source: wordOf('utm_source'),
    utm_medium: wordOf('utm_medium'),
    utm_campaign: wordOf('utm_campaign'),
  };
}

const reportedKey = 'tessavel.telemetry.install_attribution.v1';

/** Tells once of each installation where it came from. */
export async function reportAttribution(
  preferences: PreferencesStore,
  logger: TelemetryLogger,
  firstAddress: URL,
): Promise<void> {
  if (!logger.tellsUsage || flagIn(preferences, reportedKey)) return;
  const { searchParams } = firstAddress;
  // One name with the prefix is enough, even if it is none of the three that are read; those then
  // come out as 'none'.
  const isReady = [...searchParams.keys()].some((name) => /^utm_/i.test(name));
  logger.log('install_attribution', {
    ...(isReady ? attributionIn(searchParams) : none),
    outcome: isReady ? 'ready' : 'unavailable',
  });
  await logger.applyCollectionSettings();
  // Asked again because the setting may have changed during the wait. Without the mark, a later
  // call reports once more.
  if (logger.tellsUsage) await preferences.set(reportedKey, true);
}
