export interface DeviceLocale {
  /** The tags of the languages that the user reads, the best liked first. */
  languageTags(): readonly string[];
  /** Calls whenever others are chosen on the device. */
  onOtherLanguages(call: () => void): () => void;
  /** The IANA id of the zone that the device's clock is set to. */
  timeZoneId(): Promise<string | undefined>;
}

interface Temporal {
  readonly Now: { timeZoneId(): string };
}

const { Temporal }: { readonly Temporal?: Temporal } = globalThis as object;

export const browserLocale: DeviceLocale = {
  languageTags: () => navigator.languages,
  onOtherLanguages(call) {
    addEventListener('languagechange', call);
    return () => removeEventListener('languagechange', call);
  },
  // The first formatter of a page takes long to make, and this asks for nothing else of it.
  timeZoneId: async () =>
    Temporal?.Now.timeZoneId() ?? new Intl.DateTimeFormat().resolvedOptions().timeZone,
};
