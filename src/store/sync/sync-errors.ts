import { ApiTimeoutError } from '#backend/account/client/api-client.ts';
import { ApiException } from '#backend/account/client/api-exception.ts';
import { ScopeClosedException } from '#backend/account/client/request-scope.ts';
import { RequestCancelledException } from '#backend/account/scope/session-scope.ts';
import { isTimeout } from '#platform/http.ts';

/** Something that is kept here doesn't allow what was to be done; another attempt would end alike. */
export class SyncStateError extends Error {
  override readonly name = 'SyncStateError';

  override toString(): string {
    return this.message;
  }
}

/** An asset has a file neither here nor at the server. */
export class MediaUnavailableError extends Error {
  override readonly name = 'MediaUnavailableError';

  constructor() {
    super('media_file_missing');
  }
}

/** Nobody was reached, or somebody who isn't the backend. */
export class ConnectionError extends Error {
  override readonly name = 'ConnectionError';
}

/** The page of some hotel's network, or of a firewall, is no answer. */
export class UnreadableAnswer extends ConnectionError {
  constructor() {
    super('The answer can not be read');
  }
}

/** A pass took longer than any may. */
export const passTimeout = () => new DOMException('sync pass', 'TimeoutError');

/** What the server says of requests that it will never take. */
const permanentCodes: ReadonlySet<string> = new Set(
  `
  account_deleted account_unavailable ai_authorization_revoked asset_not_ready asset_purged
  attachment_conflict attachment_media_changed attachment_missing attachment_scope
  audio_duration_unverified audio_too_long bad_request base_revision_required branch_changed
  circular_merge conflict consent_required context_capacity_exceeded duplicate_entity
  entity_deleted entity_purged entity_too_large_or_invalid entry_context_not_authorized
  expected_head_required file_hash_mismatch hash_mismatch history_cycle history_role history_scope
  image_capacity_exceeded import_content_conflict import_forbidden_kind import_owner_field
  import_parent_mismatch import_tombstone invalid_ai_policy invalid_archive invalid_assets
  invalid_audio invalid_audio_container invalid_audio_format invalid_body_hash invalid_candidate
  invalid_content_part invalid_cursor invalid_device_id invalid_due_at invalid_field
  invalid_fingerprint invalid_id invalid_image invalid_image_dimensions invalid_insight_sign
  invalid_kind invalid_lifecycle_kind invalid_limit invalid_locale invalid_memory_scope
  invalid_memory_status invalid_message invalid_origin invalid_part invalid_part_manifest
  invalid_path invalid_payload invalid_region invalid_role invalid_snapshot invalid_source
  invalid_sources invalid_upload legacy_ambiguous_sign legacy_entry_unavailable
  legacy_parent_missing legacy_parts_hash_mismatch location_metadata_not_allowed
  manifest_hash_mismatch media_integrity media_missing memory_not_verbatim merge_changed
  merge_exists message_conflict not_an_answer not_found operation_conflict operation_not_found
  part_conflict part_hash_mismatch part_manifest_mismatch part_size_mismatch payload_too_large
  provider_consent_mismatch quota_exceeded restore_expired sample_not_importable size_mismatch
  snapshot_exists snapshot_hash_mismatch snapshot_identity_mismatch snapshot_immutable
  snapshot_sign_mismatch source_changed source_unavailable source_unverified source_withheld
  stable_identity_mismatch target_changed transaction_capacity unknown_command
  unsupported_media_type upload_expired wrong_parent
`
    .trim()
    .split(/\s+/),
);

/** Refusals that another attempt, or a new access token, may well cure. */
const passingStatuses: ReadonlySet<number> = new Set([401, 408, 425, 429]);

function isPermanentApiRejection(error: ApiException): boolean {
  const { status, code, codeFromServer, retryable } = error;
  if (retryable !== undefined) return !retryable;
  const isRefusal = status >= 400 && status <= 499 && !passingStatuses.has(status);
  return codeFromServer && isRefusal && permanentCodes.has(code);
}

export function isPermanentSyncRejection(error: unknown): boolean {
  if (error instanceof ApiException) return isPermanentApiRejection(error);
  return (
    error instanceof SyncStateError ||
    error instanceof MediaUnavailableError ||
    error instanceof SyntaxError
  );
}

export function isTransientSyncError(error: unknown): boolean {
  if (error instanceof ApiException) {
    const { status, retryable } = error;
    if (isPermanentApiRejection(error)) return false;
    return retryable === true || status === 0 || status >= 500 || passingStatuses.has(status);
  }
  return (
    isNetworkFailure(error) ||
    error instanceof RequestCancelledException ||
    error instanceof ScopeClosedException
  );
}

/** Without a network no new access token can be had, and the account says so in its own way. */
const isTokenOutOfReach = (error: unknown): boolean =>
  error instanceof ApiException &&
  !error.codeFromServer &&
  (error.code === 'offline' || error.code === 'unavailable');

export function isNetworkFailure(error: unknown): boolean {
  return (
    error instanceof ApiTimeoutError ||
    isTimeout(error) ||
    error instanceof ConnectionError ||
    isTokenOutOfReach(error)
  );
}

export function syncErrorCode(error: unknown): string {
  if (error instanceof ApiException) return error.code;
  return isTimeout(error) ? 'timeout' : String(error);
}
