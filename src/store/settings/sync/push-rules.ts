import { integerOf } from '#base/json.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { ItemRecord } from '../../records/item-record.ts';
import type { ItemPayload } from '../../records/setting-items.ts';
import { sharedSettingNamed } from '../shared-settings.ts';

type NamedItem = Pick<ItemRecord, 'kind' | 'recordId'>;

const settingOf = ({ kind, recordId }: NamedItem) =>
  kind === 'setting' ? sharedSettingNamed(recordId) : undefined;

export const isSharedSetting = (item: NamedItem): boolean => settingOf(item) !== undefined;

/** Whether the server can take a setting as it is. */
export function isPushableSetting(item: ItemRecord): boolean {
  const setting = settingOf(item);
  if (!setting || item.deleted) return setting !== undefined;
  const names = Object.keys(item.payload ?? {});
  return names.join() === 'value' && setting.isValid(item.payload!.value);
}

/** One state of a setting: changed again, it is another one. */
export const settingItemKey = ({ kind, recordId, updatedAt }: ItemRecord): string =>
  `${kind}/${recordId}/${updatedAt}`;

export const isDeferrable = (item: ItemRecord): boolean => settingOf(item)?.isDeferrable === true;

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
