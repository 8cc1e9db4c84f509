/*
 * Sorts an error code, or an older stored error text, into the fault that people are told of. The
 * table is written by fault and turned round once, at load, into a map by code. A lookup asks this
 * map first, then the pattern for network exceptions, and ends with 'unknown'.
 */
import type { AskFault } from './vocabulary.ts';

/** The codes of the service, and our own, by what people are told. */
const faultCodes: Readonly<Partial<Record<AskFault, string>>> = {
  loginRequired: 'login_required unauthorized no_session',
  consentRequired: 'consent_required',
  fairUse: 'fair_use_daily',
  dailyCapacity: 'daily_capacity',
  quotaExhausted: 'quota_exhausted',
  headChanged: 'head_changed',
  regionUnavailable: 'region_unavailable',
  serviceUnavailable:
    'service_unavailable capability_disabled feature_unavailable policy_unavailable',
  network: 'offline timeout tls dns',
  busy: `busy rate_limited provider_timeout job_deadline_exceeded lease_expired reservation_expired
    provider_outcome_unknown`,
  tooLarge: `context_too_large context_capacity_exceeded image_capacity_exceeded body_too_large
    payload_too_large`,
  crisis: 'crisis_support_required',
  unverified: 'source_unverified',
  withheld: `source_unavailable source_withheld ai_authorization_revoked account_unavailable
    context_changed branch_changed provider_consent_mismatch`,
};

/**
 * Splitting at any run of white space lets a list go on over a line break.
 */
const faultByCode: ReadonlyMap<string, AskFault> = new Map(
  Object.entries(faultCodes).flatMap(([fault, codes]) =>
    codes.split(/\s+/).map((code) => [code, fault as AskFault] as const),
  ),
);

/** Older versions stored the whole text of what their network said. */
const networkException = /(Client|Socket|Handshake|Tls|Timeout)Exception/;

/**
 * Case is ignored for the map only: 'Offline' is found as 'offline', while 'SocketException:
 * closed' is no key and becomes 'network' by the pattern.
 */
export function faultOfCode(code: string): AskFault {
  const known = faultByCode.get(code.toLowerCase());
  return known ?? (networkException.test(code) ? 'network' : 'unknown');
}
