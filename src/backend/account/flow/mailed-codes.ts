import { Notifier } from '#base/notifier.ts';
import type { EmailChallenge, FlowRole } from './flow-state.ts';
import type { ServerTime } from './server-time.ts';

const codePattern = /^\d{6}$/;

/** Where codes are mailed to, which one is expected, and what was typed of it so far. */
export class MailedCodes extends Notifier {
  readonly #time: ServerTime;
  readonly #emails: Record<FlowRole, string> = { new: '', existing: '' };
  #role: FlowRole = 'new';
  #challenge: EmailChallenge | undefined;
  #code = '';

  constructor(time: ServerTime) {
    super();
    this.#time = time;
  }

  /** For whom they are, as each has an address. */
  get role(): FlowRole {
    return this.#role;
  }

  get email(): string {
    return this.#emails[this.#role];
  }

  get challenge(): EmailChallenge | undefined {
    return this.#challenge;
  }

  get code(): string {
    return this.#code;
  }

  get isWhole(): boolean {
    return codePattern.test(this.#code);
  }

  get isExpired(): boolean {
    const expiresAtMs = this.#challenge?.expiresAtMs;
    return expiresAtMs !== undefined && this.#time.nowMs >= expiresAtMs;
  }

  /** Until another one can be had. */
  get retryAfterSeconds(): number {
    return this.#time.retryAfterSeconds;
  }

  setEmail(email: string): void {
    this.#emails[this.#role] = email;
    this.notify();
  }

  setCode(code: string): void {
    this.#code = code;
    this.notify();
  }

  turnTo(role: FlowRole): void {
    this.#role = role;
  }

  expect(challenge: EmailChallenge | undefined): void {
    this.#challenge = challenge;
    this.#time.retryAtMs = challenge?.retryAtMs;
  }

  /** The challenge stays: another code can be typed. */
  clearCode(): void {
    this.#code = '';
  }

  drop(): void {
    this.#challenge = undefined;
    this.#code = '';
  }

  forgetEmails(): void {
    Object.assign(this.#emails, { new: '', existing: '' });
  }
}
