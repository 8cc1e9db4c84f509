/*
 * Makes six-digit codes for mail addresses and judges what is typed in. The caller keeps the
 * challenge that send returns and hands it back: to send for the cooldown, to check for the
 * verdict. Wrong tries are counted down on that same object.
 */
import { randomInt, randomUUID } from 'node:crypto';
import type { Clock } from '../../src/platform/clock.ts';
import { Refusal } from '../ground/api-service.ts';

const lifetimeMs = 10 * 60_000;
const resendAfterMs = 60_000;
const tries = 5;

/** A code that somebody has to find in their mail. */
export interface Challenge {
  readonly id: string;
  readonly email: string;
  readonly code: string;
  readonly expiresAtMs: number;
  readonly retryAtMs: number;
  triesLeft: number;
}

const isAddress = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);

/** The mail that would be sent; here it is read on /standin and in the terminal. */
export class MailedCodes {
  readonly sent: Challenge[] = [];
  readonly #clock: Clock;
  readonly #tell: (line: string) => void;

  constructor(clock: Clock, tell: (line: string) => void) {
    this.#clock = clock;
    this.#tell = tell;
  }

  send(email: string, former: Challenge | undefined): Challenge {
    const nowMs = this.#clock.now();
    if (!isAddress(email)) throw new Refusal(400, 'invalid_email');
    // Only the same address has to wait, so a mistyped one can be corrected at once.
    if (former && former.email === email && nowMs < former.retryAtMs)
      throw new Refusal(429, 'resend_cooldown', { retryAt: former.retryAtMs, serverTime: nowMs });
    // The padding keeps small numbers at six digits: 42 becomes 000042.
    const challenge = {
      id: randomUUID(),
      email,
      code: String(randomInt(1_000_000)).padStart(6, '0'),
      expiresAtMs: nowMs + lifetimeMs,
      retryAtMs: nowMs + resendAfterMs,
      triesLeft: tries,
    };
    // Newest first, since the panel shows the first ten.
    this.sent.unshift(challenge);
    this.#tell(`Code for ${email}: ${challenge.code}`);
    return challenge;
  }

  check(challenge: Challenge | undefined, id: unknown, code: unknown): void {
    if (!challenge || challenge.id !== id) throw new Refusal(400, 'invalid_challenge');
    // Comes before the code is compared, so the right code no longer helps once the tries are used
    // up.
    if (challenge.triesLeft === 0) throw new Refusal(400, 'attempts_exhausted');
    if (this.#clock.now() >= challenge.expiresAtMs) throw new Refusal(400, 'code_expired');
    if (challenge.code === code) return;
    // The fifth wrong code takes this from 1 to 0 and is itself answered with attempts_exhausted.
    challenge.triesLeft -= 1;
    throw new Refusal(400, challenge.triesLeft ? 'code_incorrect' : 'attempts_exhausted');
  }
}
