import { integerOf, type JsonObject, objectIn, textOf } from '#base/json.ts';
import { instantInText } from '#calendar/instant-text.ts';
import type { DayPolicy } from '#calendar/pillars.ts';
import { type SkinType, skinTypes } from '#ui/skin/skins.ts';
import { isPhotoId, photoRefFromPath, type SignPhotoRef } from '../photos/photo-ref.ts';

/**
 * What the first versions wrote in their preferences, and every version writes in backups. Each
 * gives nothing for what it can't read.
 */
export const skinNumbered = (value: unknown): SkinType | undefined =>
  skinTypes[integerOf(value) ?? -1];

/** Whether days begin at midnight, or with the hour of the Rat. */
export function dayPolicyIn(civilMidnight: unknown): DayPolicy | undefined {
  if (typeof civilMidnight !== 'boolean') return undefined;
  return civilMidnight ? 'civil_00' : 'zi_23';
}

export interface Tick {
  readonly signId: string;
  readonly actionId: string;
}

/** "sign:action", where the sign's id may have colons of its own. */
export function tickIn(text: string): Tick | undefined {
  const end = text.lastIndexOf(':');
  const tick = { signId: text.slice(0, end), actionId: text.slice(end + 1) };
  return end > 0 && tick.actionId !== '' ? tick : undefined;
}

const wholeNumber = (value: unknown): number | undefined =>
  Number.isFinite(value) ? Math.trunc(value as number) : undefined;

/** A photo may be named by a path; it only ever says which photo is meant. */
export function photoIn(value: unknown): SignPhotoRef | undefined {
  if (typeof value === 'string') return value === '' ? undefined : photoRefFromPath(value);
  const { sha256, width, height, bytes, created_at, createdAt } = objectIn(value) ?? {};
  if (!isPhotoId(sha256)) return undefined;
  return {
    photoId: sha256,
    width: wholeNumber(width),
    height: wholeNumber(height),
    bytes: wholeNumber(bytes),
    createdAt: wholeNumber(created_at ?? createdAt),
  };
}

/** An empty id is none, and only a text tells a time. */
export const readingMarksIn = ({ id, savedAt }: JsonObject) => ({
  id: textOf(id) || undefined,
  savedAtMs: instantInText(savedAt),
});
