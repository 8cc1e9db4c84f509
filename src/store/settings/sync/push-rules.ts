import { integerOf } from '#base/json.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import { instantInText } from '#calendar/instant-text.ts';
import type { ItemRecord } from '../../records/item-record.ts';
import type { ItemPayload } from '../../records/setting-items.ts';

const isName = (value: unknown): boolean =>
  typeof value === 'string' && value.length > 0 && value.length <= 100;

const hasCharacters = (text: string, limit: number): boolean =>
  text !== '' && [...text].length <= limit;

/** The settings that all devices of an account share, each with the values that it can have. */
const isValidValue: ReadonlyMap<string, (value: unknown) => boolean> = new Map([
  ['skin', isName],
  ['homeTimezone', (value) => value === null || isName(value)],
  ['pillarDayPolicy', (value) => value === 'civil_00' || value === 'zi_23'],
  ['defaultMethod', isName],
  ['defaultScene', isName],
  ['displayName', (value) => typeof value === 'string' && hasCharacters(value.trim(), 24)],
  ['sealName', (value) => typeof value === 'string' && hasCharacters(value, 2)],
  ['introSeenAt', (value) => value === null || instantInText(value) !== undefined],
]);

export const isSharedSetting = ({ kind, recordId }: Pick<ItemRecord, 'kind' | 'recordId'>) =>
  kind === 'setting' && isValidValue.has(recordId);

/** Whether the server can take a setting as it is. */
export function isPushableSetting(item: ItemRecord): boolean {
  if (!isSharedSetting(item)) return false;
  if (item.deleted) return true;
  const names = Object.keys(item.payload ?? {});
  return names.join() === 'value' && isValidValue.get(item.recordId)!(item.payload!.value);
}

/** One state of a setting: changed again, it is another one. */
export const settingItemKey = ({ kind, recordId, updatedAt }: ItemRecord): string =>
  `${kind}/${recordId}/${updatedAt}`;

/** What people write themselves may be taken another day. */
export const isDeferrable = ({ kind, recordId }: ItemRecord): boolean =>
  kind === 'setting' && ['displayName', 'sealName', 'introSeenAt'].includes(recordId);

export const deferralId = ({ recordId }: ItemRecord): string => `sync-deferred/setting/${recordId}`;

/** Whether the server has refused this very state within a day. */
export function isDeferredSetting(
  item: ItemRecord,
  deferral: ItemPayload | undefined,
  nowMs: number,
): boolean {
  const refusedAt = integerOf(deferral?.at);
  return (
    isDeferrable(item) &&
    deferral?.v === item.updatedAt &&
    refusedAt !== undefined &&
    nowMs - refusedAt < msPerDay
  );
}
