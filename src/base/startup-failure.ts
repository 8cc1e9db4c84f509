/** What the start-up report tells of an error: never its message, which may hold the user's data. */
export interface StartupFailure {
  readonly type: string;
  /** Of errors that the device raised. */
  readonly code?: string;
}

const reportedCodes: ReadonlySet<string> = new Set([
  'error',
  'Exception',
  'channel-error',
  'read_error',
  'write_error',
  'delete_error',
  'storage_unavailable',
  'database_error',
  'database_closed',
  'open_failed',
  'not_available',
  'not_found',
  'permission_denied',
  'invalid_argument',
  'invalid-argument',
  'unavailable',
  'io_error',
  'network_error',
  'sign_in_failed',
  'sign_in_canceled',
  'invalid-credential',
  'configuration_error',
  // The store's own.
  'in_use',
  'full',
  'closed',
  'read_only',
  'deleted',
  'damaged',
  'failed',
]);

export function startupFailureSummary(error: unknown): StartupFailure {
  const { name, code } = (error ?? {}) as { readonly name?: unknown; readonly code?: unknown };
  const type = typeof name === 'string' && /^[A-Za-z_]\w{0,63}$/.test(name) ? name : 'Error';
  if (typeof code !== 'string') return { type };
  return { type, code: reportedCodes.has(code) ? code : 'redacted' };
}
