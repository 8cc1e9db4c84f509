import { utf8Bytes } from '#base/utf8-bytes.ts';
export const guestScope = 'guest';

/** The preference key of a scope: the guest's is the bare key, an account's carries its id. */
export function scopedKeyFor(scope: string, key: string): string {
  return scope === guestScope ? key : `tessavel_u_${scope}_${key}`;
}

export const insightLabPrefix = 'tessavel.insight.lab.v1.';

/** Under which older versions kept a scope's conversations; what belongs to them follows a point. */
export function insightLabKey(scope: string): string {
  const bytes = String.fromCharCode(...utf8Bytes(scope));
  return `${insightLabPrefix}${btoa(bytes).replaceAll('+', '-').replaceAll('/', '_')}`;
}
