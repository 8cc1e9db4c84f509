import type { ServerCapabilities } from '#backend/account/client/server-capabilities.ts';
import type { AccessBlock } from './failures.ts';

/** What stops somebody from asking. */
export type AskGate = 'none' | 'loginRequired' | 'consentRequired' | 'unavailable';

/** Whether and how one may ask at present. */
export interface AccessSnapshot {
  readonly gate: AskGate;
  /** Cleared while a limit is used up. */
  readonly isAllowed: boolean;
  /** Why asking is unavailable, in the service's word for it. */
  readonly reason: string | undefined;
  readonly allowsImages: boolean;
  readonly limit: AskLimit | undefined;
}

export interface AskLimit {
  readonly code: string;
  /** When one can ask again; where the service doesn't say it, its next answer does. */
  readonly resetAtMs: number | undefined;
}

export interface AccessFacts {
  readonly isGuest: boolean;
  readonly hasConsent: boolean;
  /** Missing until the service has been asked; then nothing speaks against asking. */
  readonly capabilities: ServerCapabilities | undefined;
  readonly block: AccessBlock | undefined;
}

function gateOf({ isGuest, hasConsent }: AccessFacts, reason: string | undefined): AskGate {
  if (isGuest) return 'loginRequired';
  if (reason !== undefined) return 'unavailable';
  return hasConsent ? 'none' : 'consentRequired';
}

export function accessSnapshot(facts: AccessFacts, nowMs: number): AccessSnapshot {
  const { capabilities, block } = facts;
  const isOff = capabilities?.features.ask === false;
  const reason =
    (block?.isLimit === false ? block.code : undefined) ??
    capabilities?.aiUnavailableReason ??
    (isOff ? 'capability_disabled' : undefined);
  const isUsedUp = block?.isLimit === true && nowMs < (block.resetAtMs ?? Number.POSITIVE_INFINITY);
  const gate = gateOf(facts, reason);
  return {
    gate,
    isAllowed: gate === 'none' && !isUsedUp,
    reason: gate === 'unavailable' ? reason : undefined,
    allowsImages: capabilities?.features.images !== false,
    limit: isUsedUp ? { code: block.code, resetAtMs: block.resetAtMs } : undefined,
  };
}

/**
 * What still holds once the service is known to be there: a limit with an end does until then,
 * whatever it says or takes meanwhile.
 */
export const lastingBlock = (block: AccessBlock | undefined): AccessBlock | undefined =>
  block?.resetAtMs === undefined ? undefined : block;
