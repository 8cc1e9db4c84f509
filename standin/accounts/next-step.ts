import type { FlowStep } from '../../src/backend/account/flow/flow-state.ts';

/** How far somebody is with signing in, or with adding a method to their account. */
export interface Situation {
  readonly intent: 'login' | 'bind';
  readonly isDone: boolean;
  /** They have shown that a method is theirs. */
  readonly hasMethod: boolean;
  /** The account that this method leads to already. */
  readonly ownerId: string | undefined;
  /** The account that they have shown to be theirs. */
  readonly targetId: string | undefined;
  readonly wantsExisting: boolean;
  /** Accounts with the same address as the method. */
  readonly candidateCount: number;
}

export function nextStep(situation: Situation): FlowStep {
  const { intent, isDone, hasMethod, ownerId, targetId, wantsExisting } = situation;
  const isOthers = ownerId !== undefined && targetId !== undefined && ownerId !== targetId;
  if (isDone) return 'complete';
  if (intent === 'bind') {
    if (targetId === undefined) return 'reauthenticate';
    if (!hasMethod) return 'verify_new';
    return isOthers ? 'conflict' : 'confirm';
  }
  if (!hasMethod) return 'verify_new';
  if (isOthers) return 'provider_occupied';
  if (ownerId !== undefined) return 'login_ready';
  if (targetId !== undefined) return 'confirm';
  if (wantsExisting) return 'choose_existing';
  return situation.candidateCount === 1 ? 'link_required' : 'choose';
}
