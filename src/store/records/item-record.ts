import { type JsonObject, numberOf, objectInText, textOf } from '#base/json.ts';
import type { Row } from '#platform/database.ts';

/** A row of the older table: settings, and small marks that never leave the device. */
export interface ItemRecord {
  readonly kind: string;
  readonly recordId: string;
  /** Missing for a deleted item. */
  readonly payload: JsonObject | undefined;
  readonly updatedAt: number;
  readonly deviceId: string;
  readonly deleted: boolean;
  /** Changed here and not yet told to the server. */
  readonly dirty: boolean;
  readonly serverSeq: number | undefined;
}

/** As logs name an item; its value stays out of them. */
export function loggedItem(item: ItemRecord): string {
  const { kind, recordId, updatedAt, deviceId, deleted, dirty, serverSeq = null } = item;
  const marks = `t=${updatedAt}, dev=${deviceId}, del=${deleted}, dirty=${dirty}, seq=${serverSeq}`;
  return `LocalRecord(${kind}/${recordId}, ${marks})`;
}

interface NewItem {
  readonly kind: string;
  readonly recordId: string;
  readonly payload: JsonObject | undefined;
}

interface ItemStamp {
  readonly scope: string;
  readonly deviceId: string;
  readonly nowMs: number;
  /** What stood there before, also when it was deleted. */
  readonly existing: ItemRecord | undefined;
}

export function makeItemRecord(item: NewItem, stamp: ItemStamp): ItemRecord {
  const { scope, deviceId, nowMs, existing } = stamp;
  return {
    ...item,
    // Two devices settle by time, so a change is always later than what it replaces.
    updatedAt: Math.max(nowMs, (existing?.updatedAt ?? 0) + 1),
    deviceId,
    deleted: item.payload === undefined,
    dirty: scope !== 'guest' && item.kind === 'setting',
    serverSeq: existing?.serverSeq,
  };
}

export function itemToRow(scope: string, item: ItemRecord): Row {
  return {
    scope,
    kind: item.kind,
    record_id: item.recordId,
    payload: item.deleted || !item.payload ? null : JSON.stringify(item.payload),
    updated_at: item.updatedAt,
    device_id: item.deviceId,
    deleted: item.deleted ? 1 : 0,
    dirty: item.dirty ? 1 : 0,
    server_seq: item.serverSeq ?? null,
  };
}

export function parseItemRow(row: Row): ItemRecord {
  return {
    kind: String(row.kind),
    recordId: String(row.record_id),
    payload: objectInText(row.payload),
    updatedAt: numberOf(row.updated_at) ?? 0,
    deviceId: textOf(row.device_id) ?? '',
    deleted: row.deleted === 1,
    dirty: row.dirty === 1,
    serverSeq: numberOf(row.server_seq),
  };
}
