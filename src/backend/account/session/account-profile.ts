/*
 * Turns account data of unknown shape into a typed profile, and a profile back into JSON. Reading
 * is all or nothing: one bad member gives undefined instead of a profile with gaps. The moment of
 * creation is a number of milliseconds inside and ISO text outside.
 */
import { filledTextOf, type JsonObject, objectIn, textOf } from '#base/json.ts';

/**
 * Must stay in lower case, since names are lowered before they are compared with these.
 */
const authProviders = ['apple', 'google', 'email', 'wechat'] as const;
export type AuthProvider = (typeof authProviders)[number];

export interface AccountProfile {
  readonly id: string;
  readonly displayName: string | undefined;
  readonly email: string | undefined;
  /** The address only passes mail on, and means nothing to its owner. */
  readonly emailIsRelay: boolean;
  readonly providers: readonly AuthProvider[];
  readonly createdAtMs: number;
}

export function parseAuthProvider(name: unknown): AuthProvider | undefined {
  const wanted = textOf(name)?.toLowerCase();
  return authProviders.find((provider) => provider === wanted);
}

/** All of them, or nothing when one is unknown or there twice. */
export function parseAuthProviders(names: unknown): readonly AuthProvider[] | undefined {
  if (!Array.isArray(names) || names.length === 0) return undefined;
  const providers = names.map(parseAuthProvider).filter((provider) => provider !== undefined);
  // Unknown names were filtered out and the set merges repeated ones, so either makes the count
  // fall short: "email" and "Email" give 1 against 2.
  return new Set(providers).size === names.length ? providers : undefined;
}

function instantMsIn(value: unknown): number | undefined {
  const text = textOf(value)?.trim() ?? '';
  // Date.parse alone would also take looser forms, such as a bare year, so the text must begin
  // with a full date.
  const instantMs = /^\d{4}-\d\d-\d\d/.test(text) ? Date.parse(text) : Number.NaN;
  return Number.isNaN(instantMs) ? undefined : instantMs;
}

/** Nothing, unless every member is as it should be. */
export function parseAccountProfile(value: unknown): AccountProfile | undefined {
  const account = objectIn(value);
  if (!account) return undefined;
  const { emailIsRelay } = account;
  const id = filledTextOf(account.id);
  const displayName = filledTextOf(account.displayName);
  const email = filledTextOf(account.email);
  const providers = parseAuthProviders(account.providers);
  const createdAtMs = instantMsIn(account.createdAt);
  // Absent or null is allowed, but a value that was given and yielded no text spoils the whole
  // profile.
  const isBlank = (kept: string | undefined, given: unknown) =>
    kept === undefined && given !== undefined && given !== null;
  if (isBlank(displayName, account.displayName) || isBlank(email, account.email)) return undefined;
  if (!id || typeof emailIsRelay !== 'boolean' || !providers || createdAtMs === undefined)
    return undefined;
  return { id, displayName, email, emailIsRelay, providers, createdAtMs };
}

/**
 * Missing texts become null because JSON.stringify would drop undefined members.
 */
export const accountJson = (profile: AccountProfile): JsonObject => ({
  id: profile.id,
  displayName: profile.displayName ?? null,
  email: profile.email ?? null,
  emailIsRelay: profile.emailIsRelay,
  providers: profile.providers,
  createdAt: new Date(profile.createdAtMs).toISOString(),
});
