/*
 * Keeps setting items as JSON texts, one preference entry for each scope, kind and id. A write
 * first sorts out the changes that would alter nothing, then stores the rest side by side, and
 * tells the listeners only once all of them were stored. Reads go straight to the preferences; the
 * only state held here is the set of listeners.
 */
import { type PreferencesStore, textIn } from '#platform/preferences.ts';
import type { ItemChange, ItemPayload, SettingItems } from './setting-items.ts';

type Listener = Parameters<SettingItems['listenStored']>[0];

const keyOf = (scope: string, kind: string, id: string) => `item/${scope}/${kind}/${id}`;

/** Setting items as JSON texts among the preferences. */
export function preferenceItems(preferences: PreferencesStore): SettingItems {
  const listeners = new Set<Listener>();

  return {
    findLive(scope, kind, id) {
      const text = textIn(preferences, keyOf(scope, kind, id));
      return text === undefined ? undefined : (JSON.parse(text) as ItemPayload);
    },

    async setItemValues(scope, changes) {
      // Texts are compared, so the same members in another order count as a change. Removing an
      // entry that isn't there doesn't.
      const changed = changes.filter(
        ({ kind, id, payload }) =>
          textIn(preferences, keyOf(scope, kind, id)) !== (payload && JSON.stringify(payload)),
      );
      const write = ({ kind, id, payload }: ItemChange) =>
        payload
          ? preferences.set(keyOf(scope, kind, id), JSON.stringify(payload))
          : preferences.remove(keyOf(scope, kind, id));
      const stored = await Promise.all(changed.map(write));
      if (stored.includes(false)) throw new Error('The settings could not be stored');
      // Goes over a copy, so a listener added during the round doesn't hear of this change.
      if (changed.length > 0) for (const listener of [...listeners]) listener(scope, changed);
    },

    listenStored(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}
