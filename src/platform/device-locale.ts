export interface DeviceLocale {
  /** The tags of the languages that the user reads, the best liked first. */
  languageTags(): readonly string[];
  /** The IANA id of the zone that the device's clock is set to. */
  timeZoneId(): Promise<string | undefined>;
}

export const browserLocale: DeviceLocale = {
  languageTags: () => navigator.languages,
  timeZoneId: async () => new Intl.DateTimeFormat().resolvedOptions().timeZone,
};
