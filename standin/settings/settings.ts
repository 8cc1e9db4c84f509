/*
 * Keeps each person's settings, seed and birth, and exchanges them with devices by push and pull.
 * A push turns loose JSON into items and checks them; a single bad one refuses the whole batch
 * before anything is stored. Each new or newer item then gets a serverSeq one above the person's
 * highest. A pull hands out what lies above the caller's number, in that order, so the number
 * serves as the cursor.
 */
import { integerOf, objectIn, textOf } from '../../src/base/json.ts';
import { isUuidV4 } from '../../src/base/uuid.ts';
import { ensureTimeZoneDatabase } from '../../src/calendar/time-zones.ts';
import { computeNatalChart } from '../../src/store/birth/natal-chart.ts';
import { natalEntryFromPayload } from '../../src/store/birth/natal-entry.ts';
import type { ItemRecord } from '../../src/store/records/item-record.ts';
import { isNewerRevision, isSameRevision } from '../../src/store/settings/sync/newer-revision.ts';
import { isPushableSetting } from '../../src/store/settings/sync/push-rules.ts';
import type { ApiService, BackendGround } from '../ground/api-service.ts';
import { Refusal } from '../ground/api-service.ts';
import { escaped } from '../ground/standin-page.ts';
import { switchOf } from '../ground/switch.ts';

// A birth with a day is checked by the clocks of its place.
await ensureTimeZoneDatabase();

type KeptItem = ItemRecord & { readonly serverSeq: number };
/** Of each person what stands under "kind/recordId"; the last change has the highest number. */
type KeptItems = Record<string, Record<string, KeptItem>>;

const pageLimit = 500;
const keyOf = ({ kind, recordId }: Pick<ItemRecord, 'kind' | 'recordId'>) => `${kind}/${recordId}`;

/** What a switch refuses once. */
const refusable: Readonly<Record<string, readonly string[]>> = {
  seed: ['setting/seedId'],
  birth: ['natal/self'],
  name: ['setting/displayName', 'setting/sealName'],
};

/**
 * The key decides the check: a seed must be a version 4 UUID, a birth must yield a chart, and the
 * rest is left to isPushableSetting.
 */
function isValid(item: ItemRecord): boolean {
  if (keyOf(item) === 'setting/seedId') return isUuidV4(String(item.payload?.value));
  if (keyOf(item) !== 'natal/self') return isPushableSetting(item);
  // A deleted birth has nothing to compute, so its payload isn't looked at.
  if (item.deleted) return true;
  const entry = item.payload && natalEntryFromPayload(item.payload, item.updatedAt);
  try {
    return entry !== undefined && computeNatalChart(entry) !== undefined;
  } catch {
    // A birth whose chart can't be computed is an invalid record, which the push reports by its
    // index, not a failure of the service.
    return false;
  }
}

/**
 * Fields that are missing or of a wrong type get defaults instead of throwing, so that isValid
 * decides and the push can name the index. What the sender wrote as dirty, serverSeq or its own
 * deviceId within a record is ignored.
 */
function itemIn(json: unknown, deviceId: string): ItemRecord {
  const { kind, recordId, updatedAt, deleted, payload } = objectIn(json) ?? {};
  return {
    kind: textOf(kind) ?? '',
    recordId: textOf(recordId) ?? '',
    payload: objectIn(payload),
    updatedAt: integerOf(updatedAt) ?? 0,
    deviceId,
    deleted: deleted === true,
    dirty: false,
    serverSeq: undefined,
  };
}

/** Settings, seed and birth, which are the same on all devices of a person. */
export function settings(ground: BackendGround): ApiService {
  const kept = ground.keep<KeptItems>('settings', {});
  const refuseNext = switchOf('nothing', 'seed', 'birth', 'name');
  const settingsQuota = switchOf('free', 'full');

  // Sorting is needed because an item that is replaced keeps its old place among the keys while
  // its number rises.
  const itemsOf = (personId: string): readonly KeptItem[] =>
    Object.values(kept.value[personId] ?? {}).sort((a, b) => a.serverSeq - b.serverSeq);

  /** Those that differ from what is refused next. */
  function isRefusedOnce(item: ItemRecord): boolean {
    // There is no entry for 'nothing', so nothing is refused then.
    if (!refusable[refuseNext.value]?.includes(keyOf(item))) return false;
    // Set back at the first match, so the same push passes when it is sent again.
    refuseNext.value = 'nothing';
    return true;
  }

  // An older item leaves the kept one as it is and learns its number. The same revision is
  // accepted under its former number, so a repeated push doesn't show up as a change. Anything
  // else moves to the end: if the highest number is 7 and the item stood at 3, it now gets 8.
  function put(personId: string, item: ItemRecord) {
    const { kind, recordId } = item;
    const former = kept.value[personId]?.[keyOf(item)];
    const isSame = former && isSameRevision(item, former);
    if (former && !isSame && !isNewerRevision(item, former))
      return { kind, recordId, status: 'superseded', serverSeq: former.serverSeq };
    const last = itemsOf(personId).at(-1)?.serverSeq ?? 0;
    const serverSeq = isSame ? former.serverSeq : last + 1;
    kept.change((people) => {
      // The number comes after the spread, as the item brings a serverSeq of undefined that would
      // otherwise win.
      people[personId] = { ...people[personId], [keyOf(item)]: { ...item, serverSeq } };
    });
    return { kind, recordId, status: 'accepted', serverSeq };
  }

  return {
    name: 'settings',
    switches: { refuseNext, settingsQuota },
    forget: (personId) =>
      kept.change((people) => {
        delete people[personId];
      }),
    routes: {
      'POST /api/v2/sync/push'(person, { body }) {
        const { deviceId, records } = body;
        if (typeof deviceId !== 'string' || !Array.isArray(records))
          throw new Refusal(400, 'bad_request');
        if (settingsQuota.value === 'full') throw new Refusal(413, 'quota_exceeded');
        const items = records.map((json) => itemIn(json, deviceId));
        // The order matters: an invalid item is found before the switch is asked, so it doesn't
        // use up the refusal. The search ends at the first bad item.
        const index = items.findIndex((item) => !isValid(item) || isRefusedOnce(item));
        if (index >= 0) throw new Refusal(400, 'invalid_record', { index });
        // Stored in the order they were sent, so of two items with one key the second is compared
        // with the first.
        return { results: items.map((item) => put(person.id, item)) };
      },
      'GET /api/v2/sync/pull'(person, { url }) {
        const since = Number(url.searchParams.get('since') ?? 0);
        const limit = Math.min(Number(url.searchParams.get('limit')) || pageLimit, pageLimit);
        const later = itemsOf(person.id).filter(({ serverSeq }) => serverSeq > since);
        const records = later.slice(0, limit);
        // An empty page gives the caller's own number back, so the cursor stays where it was. With
        // 600 items after it, the first page has 500, next is the number of the last of these, and
        // hasMore is true.
        const next = records.at(-1)?.serverSeq ?? since;
        return { records, next, hasMore: later.length > records.length };
      },
    },
    panel: () => {
      const lines = ground.people.all.flatMap(({ id, displayName }) =>
        itemsOf(id).map((item) => {
          const value = item.deleted ? 'deleted' : JSON.stringify(item.payload);
          const line = `${displayName ?? id.slice(0, 8)}: ${keyOf(item)} ${value}`;
          return `<li>${escaped(line)}</li>`;
        }),
      );
      return `<h2>Settings and births</h2><ul>${lines.join('')}</ul>`;
    },
  };
}
