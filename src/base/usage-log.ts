export type UsageFields = Readonly<Record<string, string | number | boolean>>;
export type UsageSink = (event: string, fields: UsageFields) => void;

const sinks = new Set<UsageSink>();

/** Notes what happened in the app, for whoever listens; without a sink it is forgotten. */
export function logUsage(event: string, fields: UsageFields = {}): void {
  for (const sink of sinks) sink(event, fields);
}

/** Notes a change the user made, once it is stored. */
export function logSettingChange(key: string, value: string): void {
  logUsage('setting_change', { key, value });
}

/** Notes that a part of the app was looked at or handled. */
export function logFeatureUse(feature: string, action: string): void {
  logUsage('feature_use', { feature, action });
}

export function addUsageSink(sink: UsageSink): () => void {
  sinks.add(sink);
  return () => {
    sinks.delete(sink);
  };
}
