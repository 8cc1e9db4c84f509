/*
 * Translates the preferences of the first versions into items for the older table. A table of
 * readers, one for each key, turns a stored value into new items with kind, id and payload; the
 * function at the end looks up the values of one scope, runs the readers and adds time, device and
 * sync state. Readers skip what they can't make sense of, so one damaged element doesn't cost the
 * others. Times that were never stored are made up from the place in the list, which keeps the
 * order.
 */
import {
  filledTextOf,
  type JsonObject,
  objectIn,
  objectInText,
  textOf,
  valueInText,
} from '#base/json.ts';
import { wrapDegrees } from '#calendar/angles.ts';
import { instantText } from '#calendar/instant-text.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { flagKind, readingsTouched } from '../readings/sample-signs.ts';
import type { ItemRecord } from '../records/item-record.ts';
import { guestScope, scopedKeyFor } from '../records/user-scope.ts';
import type { LegacyKey, LegacyValues } from './legacy-keys.ts';
import { dayPolicyIn, photoIn, readingMarksIn, skinNumbered, tickIn } from './stored-forms.ts';

interface ItemStamp {
  readonly deviceId: string;
  readonly nowMs: number;
  readonly deviceZone: DeviceZone;
}

interface NewItem {
  readonly kind: string;
  readonly id: string;
  readonly payload: JsonObject;
  /** Now, unless it says otherwise. */
  readonly at?: number;
}

/**
 * Gives an empty list where there is nothing to take over.
 */
type ReadKey = (value: unknown, stamp: ItemStamp) => readonly NewItem[];

const setting =
  (id: string, read: (value: unknown) => unknown): ReadKey =>
  (stored) => {
    const value = read(stored);
    return value === undefined ? [] : [{ kind: 'setting', id, payload: { value } }];
  };

/**
 * Hands back the value as it was stored; the check only decides whether it counts.
 */
const filledText = (value: unknown) => (filledTextOf(value) === undefined ? undefined : value);

/** The texts of a list, each with a time that keeps their order and lies before now. */
function datedTexts(value: unknown, { nowMs }: ItemStamp) {
  const list = Array.isArray(value) ? value.map(String) : [];
  // With now at 1000 and three texts the times are 997, 998 and 999: the last in the list is the
  // newest.
  return list.map((text, place) => ({ text, at: nowMs + place - list.length }));
}

const membersIn = (value: unknown) => Object.entries(objectInText(value) ?? {});

function metaItems([id, value]: [string, unknown]): readonly NewItem[] {
  const { title, heading, seen } = objectIn(value) ?? {};
  // Only a filled title and a finite heading get in. If neither does, no `sign_meta` item is made,
  // though `seen` can still give an item of its own.
  const payload = {
    ...(filledTextOf(title) !== undefined && { title }),
    ...(Number.isFinite(heading) && { heading: wrapDegrees(heading as number) }),
  };
  return [
    ...(Object.keys(payload).length > 0 ? [{ kind: 'sign_meta', id, payload }] : []),
    ...(seen === true ? [{ kind: 'local.seen', id, payload: {} }] : []),
  ];
}

function photoPayload(value: unknown): JsonObject | undefined {
  const photo = photoIn(value);
  if (!photo) return undefined;
  const { photoId, storedPath, ...sizes } = photo;
  // Without a photo id only the stored path is known, and it is passed on alone, without the
  // sizes.
  if (photoId === undefined) return { legacy: storedPath };
  const known = Object.entries(sizes).filter(([, size]) => size !== undefined);
  return { sha256: photoId, ...Object.fromEntries(known) };
}

/** The first versions kept no more of one sign. */
const mostPhotos = 3;

function photoItems([signId, list]: [string, unknown]): readonly NewItem[] {
  // Unreadable photos are dropped before the positions are given, so these have no gaps: of one
  // unreadable and four good ones, the first three good ones become `#0`, `#1` and `#2`.
  const photos = (Array.isArray(list) ? list : [])
    .map(photoPayload)
    .filter((photo) => photo !== undefined);
  return photos.slice(0, mostPhotos).map((photo, position) => ({
    kind: 'photo',
    id: `${signId}#${position}`,
    payload: { signId, ...photo, position },
  }));
}

function savedReadings(value: unknown, { nowMs, deviceZone }: ItemStamp): readonly NewItem[] {
  if (filledTextOf(value) === undefined) return [];
  // Goes along with any filled text, even an empty or unreadable list, and so records that the
  // readings had been touched although none may be left.
  const touched = { kind: flagKind, id: readingsTouched, payload: {} };
  const list = valueInText(value);
  const readings = (Array.isArray(list) ? list : []).flatMap((element, place): NewItem[] => {
    const input = objectIn(objectIn(element)?.input);
    if (!input) return [];
    try {
      const request = SignEngine.fromJson(input, deviceZone);
      // The id is computed from the request only where the element has none; a stored id is kept,
      // since notes, favorites and photos refer to it.
      const { id = SignEngine.compute(request).id, savedAtMs } = readingMarksIn(element);
      // This list runs from new to old, unlike the favorites: with now at 1000, the first two
      // readings without a time get 999 and 998.
      const at = savedAtMs ?? nowMs - place - 1;
      const savedAt = textOf(element.savedAt) ?? instantText(at);
      return [{ kind: 'reading', id, payload: { input: SignEngine.toJson(request), savedAt }, at }];
    } catch {
      // A reading the engine refuses is left out, and the rest of the list goes on.
      return [];
    }
  });
  return [touched, ...readings];
}

const readKey: Readonly<Record<LegacyKey, ReadKey>> = {
  tessavel_skin: setting('skin', skinNumbered),
  tessavel_home_timezone: setting('homeTimezone', filledText),
  tessavel_default_method: setting('defaultMethod', filledText),
  tessavel_default_scene: setting('defaultScene', filledText),
  tessavel_display_name: setting('displayName', filledText),
  tessavel_seal_name: setting('sealName', filledText),
  tessavel_civil_midnight: setting('pillarDayPolicy', dayPolicyIn),
  tessavel_favorites: (value, stamp) =>
    datedTexts(value, stamp)
      .filter(({ text }) => text !== '')
      .map(({ text, at }) => ({ kind: 'favorite', id: text, payload: {}, at })),
  // The whole text stays the id of the item, while the payload holds the sign and the action read
  // from it. A text that can't be split that way is skipped.
  tessavel_checkins: (value, stamp) =>
    datedTexts(value, stamp).flatMap(({ text, at }) => {
      const tick = tickIn(text);
      if (!tick) return [];
      const payload = { snapshotId: tick.signId, actionId: tick.actionId };
      return [{ kind: 'checkin', id: text, payload, at }];
    }),
  tessavel_reflections: (value) =>
    membersIn(value)
      .filter(([, text]) => typeof text === 'string' && text !== '')
      .map(([id, text]) => ({ kind: 'note', id, payload: { snapshotId: id, text } })),
  tessavel_sign_meta: (value) => membersIn(value).flatMap(metaItems),
  tessavel_reading_photos: (value) => membersIn(value).flatMap(photoItems),
  tessavel_saved_readings: savedReadings,
};

/** What the first versions kept of a scope, as items. What can't be read is left out. */
export function legacyItemsFromPrefs(
  values: LegacyValues,
  scope: string,
  stamp: ItemStamp,
): readonly ItemRecord[] {
  // Keyed by kind and id, so that no two items of a scope share a name.
  const items = new Map<string, ItemRecord>();
  for (const [key, read] of Object.entries(readKey))
    for (const { kind, id, payload, at = stamp.nowMs } of read(
      values[scopedKeyFor(scope, key)],
      stamp,
    )) {
      const name = `${kind}/${id}`;
      // Of two that are called the same, the newer one stands first in its list.
      if (kind === 'reading' && items.has(name)) continue;
      // Apart from readings, the later of two replaces the earlier: a favorite listed first and
      // last among three, with now at 1000, keeps the time 999 and not 997. Items of the guest and
      // those that concern only this device are never marked as waiting for the server.
      items.set(name, {
        kind,
        recordId: id,
        payload,
        updatedAt: at,
        deviceId: stamp.deviceId,
        deleted: false,
        dirty: scope !== guestScope && !kind.startsWith('local.'),
        serverSeq: undefined,
      });
    }
  return [...items.values()];
}
