/** What may be told. Each app has its own words, and adds them where its use is counted. */
// biome-ignore lint/suspicious/noEmptyInterface: filled in there
export interface UsageVocabulary {}

/** The fields of each event. */
export type UsageEvents = UsageVocabulary['events'];
export type UsageEvent = keyof UsageEvents;

/** What one field of an event may say. */
export type UsageWord<
  Event extends UsageEvent,
  Name extends keyof UsageEvents[Event],
> = NonNullable<UsageEvents[Event][Name]>;

export type UsageFields = Readonly<Record<string, string | number | boolean | undefined>>;
export type UsageSink = (event: UsageEvent, fields: UsageFields) => void;

const sinks = new Set<UsageSink>();

/** Notes what happened in the app, for whoever listens; without a sink it is forgotten. */
export function logUsage<Event extends UsageEvent>(event: Event, fields: UsageEvents[Event]): void {
  for (const sink of sinks) sink(event, fields as UsageFields);
}

type Settings = UsageVocabulary['settings'];

/** Notes a change the user made, once it is stored. */
export function logSettingChange<Key extends keyof Settings>(
  key: Key,
  value: Settings[Key][number],
): void {
  logUsage('setting_change', { key, value });
}

type Features = UsageVocabulary['features'];

/** Notes that a part of the app was looked at or handled. */
export function logFeatureUse<Feature extends keyof Features>(
  feature: Feature,
  action: Features[Feature][number],
): void {
  logUsage('feature_use', { feature, action });
}

export function addUsageSink(sink: UsageSink): () => void {
  sinks.add(sink);
  return () => {
    sinks.delete(sink);
  };
}
