import { integerOf, type JsonObject, textOf } from '#base/json.ts';
import type { FlowRole } from './flow-state.ts';
import { randomUrlSafeToken } from './random-token.ts';

/** By what the server knows a flow as ours, and what was shown to it so far: never kept anywhere. */
export class FlowCredentials {
  readonly secret = randomUrlSafeToken();
  flowId: string | undefined;
  readonly #proofs: Partial<Record<FlowRole, string>> = {};

  proof(role: FlowRole): string | undefined {
    return this.#proofs[role];
  }

  forget(role: FlowRole): void {
    delete this.#proofs[role];
  }

  take(answer: JsonObject): void {
    this.flowId = textOf(answer.flowId);
    this.#proofs.new = textOf(answer.newProof) ?? this.#proofs.new;
    this.#proofs.existing = textOf(answer.targetProof) ?? this.#proofs.existing;
  }

  /** The role that the server has seen a proof for, while there is none here. */
  lostRole(answer: JsonObject): FlowRole | undefined {
    if (integerOf(answer.newExpiresAt) !== undefined && !this.#proofs.new) return 'new';
    return answer.target && !this.#proofs.existing ? 'existing' : undefined;
  }
}
