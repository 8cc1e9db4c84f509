import { logUsage, type UsageEvents, type UsageWord } from '#base/usage-log.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import type { AuthProvider } from '../session/account-profile.ts';

type Method = AuthProvider | undefined;

/** Notes how far people come with signing in, attempt by attempt. */
export class FlowLog {
  #attempt: { readonly id: string; isCancelled: boolean } | undefined;

  begin(method: Method): void {
    const id = randomUuidV4().replaceAll('-', '').slice(0, 16);
    this.#attempt = { id, isCancelled: false };
    this.step('entry', method);
  }

  step(
    step: UsageWord<'login_step', 'step'>,
    method: Method,
    fields: UsageEvents['login_step'] = {},
  ): void {
    const attempt = this.#attempt && { flow_id: this.#attempt.id };
    logUsage('login_step', { method: method ?? 'unknown', step, ...attempt, ...fields });
  }

  /** Somebody has left before the end; it is noted once. */
  cancel(method: Method): void {
    if (!this.#attempt || this.#attempt.isCancelled) return;
    this.#attempt.isCancelled = true;
    this.step('cancel', method, { outcome: 'cancelled' });
  }
}
