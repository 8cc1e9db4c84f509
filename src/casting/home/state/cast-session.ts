import { logUsage } from '#base/usage-log.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import type { CastMethod } from '#signs/engine/casting-request.ts';

export type CastStep = 'open' | 'fallback' | 'blocked' | 'abandon' | 'fail';

export type CastStepReason =
  | 'location_denied'
  | 'already_cast'
  | 'heading_unavailable'
  | 'polar_disabled'
  | 'no_accelerometer'
  | 'compute_error'
  | 'out_of_range'
  | 'other';

/** Follows one method in the usage log, from its opening to its sign. Retries belong to it. */
export class CastSession {
  #method: CastMethod | undefined;
  #flowId: string | undefined;
  #isDone = false;
  readonly #loggedFallbacks = new Set<CastStepReason>();

  get method(): CastMethod | undefined {
    return this.#method;
  }

  get flowId(): string | undefined {
    return this.#flowId;
  }

  /** Keeps a session of the same method; with `restart` only one that has given no sign yet. */
  start(method: CastMethod, { restart }: { readonly restart: boolean }): void {
    const goesOn = this.#method === method && this.#flowId !== undefined;
    if (goesOn && !(restart && this.#isDone)) return;
    this.#reset();
    this.#method = method;
    this.#flowId = randomUuidV4().replaceAll('-', '').slice(0, 16);
    this.log('open', 0);
  }

  log(action: CastStep, progress: number, reason?: CastStepReason): void {
    if (this.#method === undefined || this.#flowId === undefined || this.#isDone) return;
    if (action === 'fallback') {
      reason ??= 'other';
      if (this.#loggedFallbacks.has(reason)) return;
      this.#loggedFallbacks.add(reason);
    }
    logUsage('cast_step', {
      cast_method: this.#method,
      action,
      progress,
      flow_id: this.#flowId,
      ...(reason && { reason }),
    });
  }

  /** Its sign was drawn: whatever follows is no longer a step to it. */
  markDone(): void {
    this.#isDone = true;
  }

  end(progress: number): void {
    if (progress > 0) this.log('abandon', progress);
    this.#reset();
  }

  #reset(): void {
    this.#method = undefined;
    this.#flowId = undefined;
    this.#isDone = false;
    this.#loggedFallbacks.clear();
  }
}
