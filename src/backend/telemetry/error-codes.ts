/*
 * Holds the codes that may be told by name, one set for each domain, and the checks that go with
 * them. A value is first tested for being a domain, then its code is looked up in the set of that
 * domain. A code that isn't known can still be counted under a key, which keeps it only if it is a
 * short run of word characters.
 */
import type { UsageWord } from '#base/usage-log.ts';

/**
 * Taken from the words of the usage log, so a domain added there doesn't compile until the record
 * below has a list for it.
 */
export type ErrorDomain = UsageWord<'sync_fail', 'error_domain'>;

/**
 * Splits at each single space: two spaces in a row, or a line break in a list, would put a wrong
 * entry into the set.
 */
const listOf = (text: string): ReadonlySet<string> => new Set(text.split(' '));

/** By which names failures may be told; any other is "other". */
export const errorCodes: Readonly<Record<ErrorDomain, ReadonlySet<string>>> = {
  api: listOf(
    'account_deleted account_unavailable ai_authorization_revoked ai_stopped asset_not_ready attachment_media_changed attachment_missing attachment_scope bad_request branch_changed conflict consent_required context_capacity_exceeded context_changed context_missing conversation_unavailable daily_capacity daily_limit entry_context_not_authorized expected_head_required fair_use_daily feature_unavailable head_changed history_cycle history_role history_scope image_capacity_exceeded invalid_assets invalid_citation invalid_device_id invalid_ensure invalid_id invalid_limit invalid_message invalid_path invalid_provider_result invalid_region invalid_source invalid_token media_integrity media_missing media_unavailable message_conflict not_an_answer not_found operation_conflict payload_too_large persisted_request_missing policy_unavailable provider_attempts_invalid provider_consent_mismatch provider_failed provider_identity_unconfigured provider_media_manifest_invalid provider_outcome_unknown provider_unconfigured provider_versions_missing quota_exhausted rate_limited region_unavailable scope_mismatch service_unavailable source_changed source_unavailable source_unverified source_withheld suggestions_limit suggestions_unavailable too_large turn_in_progress unauthorized unsupported_media_type verification_pending',
  ),
  auth: listOf(
    'cancelled provider_unavailable network attempts_exhausted proof_expired wrong_account account_conflict already_completed bad_request code_expired code_incorrect cooldown email_send_failed existing_not_found flow_changed flow_expired flow_unavailable invalid_challenge invalid_flow invalid_proof invalid_token invalid_transition method_unavailable not_found payload_too_large proof_replayed proof_required provider_occupied reauth_required session_revoked target_unavailable unsupported_platform unsupported_provider',
  ),
  net: listOf('timeout offline dns tls other'),
  app: listOf(
    'not_configured state_error missing_plugin media_file_missing record_unavailable non_advancing_cursor import_transaction_capacity request_cancelled type_error file_system database format_error other',
  ),
};

/**
 * Asks for own members only, so inherited names such as "toString" don't pass for domains.
 */
export const isErrorDomain = (value: unknown): value is ErrorDomain =>
  typeof value === 'string' && Object.hasOwn(errorCodes, value);

/**
 * Needs a real domain: for any other text the lookup finds no set. "other" is known in each
 * domain, even where the list doesn't have it, as in api and auth.
 */
export function isKnownCode(domain: ErrorDomain, code: string): boolean {
  if (code === 'other' || errorCodes[domain].has(code)) return true;
  // In the api domain HTTP_503 passes without being listed; HTTP_50 doesn't, and neither does
  // HTTP_503 under net.
  return domain === 'api' && /^HTTP_\d{3}$/.test(code);
}

/** How an unknown code is counted, and told to who mends the app. */
export const unknownCodeKey = (domain: ErrorDomain | undefined, code: string): string =>
  `${domain ?? 'none'}:${/^\w{1,80}$/.test(code) ? code : 'invalid'}`;
