import type { Listenable } from '#base/notifier.ts';

export type PreferenceValue = boolean | number | string | readonly string[];

/**
 * A key-value store that is read at once and written in the background: a read after a write sees
 * the new value, and the promise of the write tells whether it was stored.
 */
export interface PreferencesStore {
  /** Tells of each new value as soon as it can be read. */
  readonly changes: Listenable;
  keys(): readonly string[];
  get(key: string): PreferenceValue | undefined;
  set(key: string, value: PreferenceValue): Promise<boolean>;
  remove(key: string): Promise<boolean>;
}

/** False when the value could not be stored; then the former one is read again. */
export async function setOrRestore(
  store: PreferencesStore,
  key: string,
  value: PreferenceValue | undefined,
): Promise<boolean> {
  const write = (next: PreferenceValue | undefined) =>
    next === undefined ? store.remove(key) : store.set(key, next);
  const before = store.get(key);
  const isStored = await write(value);
  if (!isStored && store.get(key) === value) void write(before);
  return isStored;
}

/** These give nothing for a value of another type, so that a damaged entry reads as unset. */
export function flagIn(store: PreferencesStore, key: string): boolean | undefined {
  const value = store.get(key);
  return typeof value === 'boolean' ? value : undefined;
}

export function numberIn(store: PreferencesStore, key: string): number | undefined {
  const value = store.get(key);
  return typeof value === 'number' ? value : undefined;
}

export function textIn(store: PreferencesStore, key: string): string | undefined {
  const value = store.get(key);
  return typeof value === 'string' ? value : undefined;
}

export function textsIn(store: PreferencesStore, key: string): readonly string[] | undefined {
  const value = store.get(key);
  return Array.isArray(value) ? value : undefined;
}
