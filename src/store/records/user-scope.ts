export const guestScope = 'guest';

/** The preference key of a scope: the guest's is the bare key, an account's carries its id. */
export function scopedKeyFor(scope: string, key: string): string {
  return scope === guestScope ? key : `tessavel_u_${scope}_${key}`;
}
