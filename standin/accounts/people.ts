/*
 * Keeps accounts and their sessions in one kept value and changes them through its change method.
 * Starting a session gives a token pair; a token shown later is digested and looked up, which
 * yields the session or the reason why it no longer counts. Ended sessions stay in the list with
 * their reason, because the lookups need it to tell a deleted account from a revoked session.
 */
import { createHash, randomBytes } from 'node:crypto';
import type { AuthProvider } from '../../src/backend/account/session/account-profile.ts';
import type { TokenPair } from '../../src/backend/account/session/auth-api.ts';
import type { DeviceInfo } from '../../src/backend/account/session/device-info.ts';
import { randomUuidV4 } from '../../src/base/uuid.ts';
import type { Clock } from '../../src/platform/clock.ts';
import type { KeptValue } from '../ground/kept-value.ts';

const accessLifetimeMs = 15 * 60_000;
/**
 * Counted from seenAtMs, which each new pair of tokens moves forward, so a device in use stays
 * signed in beyond 90 days.
 */
const refreshLifetimeMs = 90 * 24 * 60 * 60_000;

/** One way into an account. */
export interface SignInMethod {
  readonly provider: AuthProvider;
  /** Who it is over there: for mail, the address. */
  readonly subject: string;
  /**
   * What byEmail compares. It lets a Google method and a mail method with one address be found
   * together, though their subjects differ.
   */
  readonly email?: string;
}

export interface Person {
  readonly id: string;
  displayName?: string;
  methods: SignInMethod[];
  readonly createdAtMs: number;
}

/** One device on which somebody is signed in. Of tokens only their digests are kept. */
export interface Session {
  readonly id: string;
  readonly personId: string;
  readonly device: DeviceInfo;
  readonly startedAtMs: number;
  seenAtMs: number;
  refresh: string;
  /** Still taken: the answer with its successor may have been lost. */
  formerRefresh?: string;
  /**
   * Several can be good at once, as a renewal adds one and leaves the earlier ones to run out.
   */
  access: readonly { readonly digest: string; readonly expiresAtMs: number }[];
  end?: 'signedOut' | 'revoked' | 'deleted';
}

export interface PeopleData {
  readonly people: Person[];
  readonly sessions: Session[];
}

export const noPeople = (): PeopleData => ({ people: [], sessions: [] });

export const randomToken = (): string => randomBytes(32).toString('base64url');
/**
 * The same token has to give the same digest each time, as sessions are found by it; hence no
 * salt.
 */
export const digestOf = (token: string): string => createHash('sha256').update(token).digest('hex');

/**
 * The email is left out on purpose of the comparison: provider and subject alone make a method the
 * same.
 */
export const isMethod = (one: SignInMethod, other: SignInMethod): boolean =>
  one.provider === other.provider && one.subject === other.subject;

export type SessionFault = 'session_revoked' | 'session_expired' | 'invalid_token' | 'deleted';

/** Who has an account, and where they are signed in. */
export class People {
  readonly #kept: KeptValue<PeopleData>;
  readonly #clock: Clock;
  readonly #onDeleted: (personId: string) => void;

  constructor(
    kept: KeptValue<PeopleData>,
    clock: Clock,
    onDeleted: (personId: string) => void = () => {},
  ) {
    this.#kept = kept;
    this.#clock = clock;
    this.#onDeleted = onDeleted;
  }

  get all(): readonly Person[] {
    return this.#kept.value.people;
  }

  byId(id: string | undefined): Person | undefined {
    return this.all.find((person) => person.id === id);
  }

  byMethod(method: SignInMethod): Person | undefined {
    return this.all.find(({ methods }) => methods.some((own) => isMethod(own, method)));
  }

  byEmail(email: string | undefined): readonly Person[] {
    // Without this, undefined would match each method that has no email.
    if (email === undefined) return [];
    return this.all.filter(({ methods }) => methods.some((method) => method.email === email));
  }

  create(method: SignInMethod, displayName?: string): Person {
    const person = {
      id: randomUuidV4(),
      ...(displayName !== undefined && { displayName }),
      methods: [method],
      createdAtMs: this.#clock.now(),
    };
    this.#kept.change(({ people }) => people.push(person));
    return person;
  }

  addMethod(person: Person, method: SignInMethod): void {
    // Changes the object it is given, so that has to be the one in the list and not a copy.
    this.#kept.change(() => person.methods.push(method));
  }

  delete(person: Person): void {
    this.#kept.change(({ people, sessions }) => {
      // Found by identity, so the person has to come from this list.
      people.splice(people.indexOf(person), 1);
      for (const session of sessions) if (session.personId === person.id) session.end = 'deleted';
    });
    // Called after the change, when the account can no longer be found and its sessions are
    // marked.
    this.#onDeleted(person.id);
  }

  sessionsOf(personId: string): readonly Session[] {
    const { sessions } = this.#kept.value;
    return sessions.filter((session) => session.personId === personId && !session.end);
  }

  /** A device has one session at a time. */
  startSession(personId: string, device: DeviceInfo): { session: Session; tokens: TokenPair } {
    const nowMs = this.#clock.now();
    const session: Session = {
      id: randomUuidV4(),
      personId,
      device,
      startedAtMs: nowMs,
      seenAtMs: nowMs,
      refresh: '',
      access: [],
    };
    return this.#kept.change(({ sessions }) => {
      // Has to run before the push, or the new session would end itself, having the same device
      // id. It doesn't look at the person: somebody else's session on this device ends too.
      for (const former of sessions)
        if (former.device.id === device.id && !former.end) former.end = 'signedOut';
      sessions.push(session);
      return { session, tokens: this.#giveTokens(session) };
    });
  }

  endSession(id: string, end: 'signedOut' | 'revoked'): void {
    this.#kept.change(({ sessions }) => {
      const session = sessions.find((one) => one.id === id);
      // The first reason stays: a session that ended as deleted doesn't become signedOut. An
      // unknown id changes nothing.
      if (session) session.end ??= end;
    });
  }

  byRefreshToken(token: string): Session | SessionFault {
    const digest = digestOf(token);
    const session = this.#kept.value.sessions.find(
      ({ refresh, formerRefresh }) => refresh === digest || formerRefresh === digest,
    );
    // No session has this digest, neither as its current nor as its former one, for instance
    // because two renewals have gone by since.
    if (!session) return 'session_revoked';
    // Age is judged before the end, so an old session answers session_expired even if it was
    // revoked.
    const isOld = this.#clock.now() > session.seenAtMs + refreshLifetimeMs;
    return isOld ? 'session_expired' : living(session);
  }

  byAccessToken(token: string): Session | SessionFault {
    const digest = digestOf(token);
    const isIt = (access: Session['access'][number]) => access.digest === digest;
    const session = this.#kept.value.sessions.find(({ access }) => access.some(isIt));
    const expiresAtMs = session?.access.find(isIt)?.expiresAtMs ?? 0;
    if (!session) return 'invalid_token';
    // An ended session tells its reason even when the access token has run out. While the session
    // lives, a token that has run out is merely invalid and the refresh token can still bring a
    // new one.
    return session.end || this.#clock.now() < expiresAtMs ? living(session) : 'invalid_token';
  }

  /** The token that was shown stays good until the one given now is used. */
  renewTokens(session: Session, shown: string): TokenPair {
    return this.#kept.change(() => {
      // Keeps the token that was shown, not the one last given. Say R1 is shown and R2 is given,
      // but the answer is lost: R1 comes again, stays the former one, and R3 replaces R2. Once R3
      // is shown, R3 becomes the former one and R1 stops working.
      session.formerRefresh = digestOf(shown);
      return this.#giveTokens(session);
    });
  }

  /** Once more, for a device that didn't hear of its first ones. */
  repeatTokens(session: Session): TokenPair {
    // Leaves formerRefresh alone, so the refresh token given before this one stops working, while
    // earlier access tokens last out their time.
    return this.#kept.change(() => this.#giveTokens(session));
  }

  /**
   * Has to be called within a change, since it writes to the session. The tokens themselves exist
   * only in what it returns.
   */
  #giveTokens(session: Session): TokenPair {
    const nowMs = this.#clock.now();
    const [accessToken, refreshToken] = [randomToken(), randomToken()];
    const access = { digest: digestOf(accessToken), expiresAtMs: nowMs + accessLifetimeMs };
    session.seenAtMs = nowMs;
    session.refresh = digestOf(refreshToken);
    // Drops what has run out, so that the list doesn't grow with each renewal.
    session.access = [...session.access.filter(({ expiresAtMs }) => nowMs < expiresAtMs), access];
    return { accessToken, refreshToken, accessLifetimeSeconds: accessLifetimeMs / 1000 };
  }
}

/**
 * Turns a session that was found into itself or the reason of its end; signedOut and revoked give
 * the same answer.
 */
function living(session: Session): Session | SessionFault {
  if (session.end === 'deleted') return 'deleted';
  return session.end ? 'session_revoked' : session;
}

/** Tokens as the backend hands them out. */
export const tokenJson = (tokens: TokenPair) => ({
  accessToken: tokens.accessToken,
  accessExpiresIn: tokens.accessLifetimeSeconds,
  refreshToken: tokens.refreshToken,
  refreshExpiresIn: refreshLifetimeMs / 1000,
});
