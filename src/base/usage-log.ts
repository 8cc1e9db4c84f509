import type { featureActions, settingValues, UsageEvent, UsageEvents } from './usage-vocabulary.ts';

export type UsageFields = Readonly<Record<string, string | number | boolean | undefined>>;
export type UsageSink = (event: UsageEvent, fields: UsageFields) => void;

const sinks = new Set<UsageSink>();

/** Notes what happened in the app, for whoever listens; without a sink it is forgotten. */
export function logUsage<Event extends UsageEvent>(event: Event, fields: UsageEvents[Event]): void {
  for (const sink of sinks) sink(event, fields as UsageFields);
}

type Settings = typeof settingValues;

/** Notes a change the user made, once it is stored. */
export function logSettingChange<Key extends keyof Settings>(
  key: Key,
  value: Settings[Key][number],
): void {
  logUsage('setting_change', { key, value });
}

type Features = typeof featureActions;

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
