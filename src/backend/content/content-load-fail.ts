import { logUsage } from '#base/usage-log.ts';

/** Why content didn't load: an answer's status, something thrown, or a text that can't be read. */
export type LoadFailure =
  { readonly status: number } | { readonly error: unknown } | 'format_error';

const codesByErrorName: Readonly<Record<string, readonly [domain: string, code: string]>> = {
  TimeoutError: ['net', 'timeout'],
  // Browsers tell no more of a failed request than this.
  TypeError: ['net', 'offline'],
  SyntaxError: ['app', 'format_error'],
  StoreError: ['app', 'file_system'],
  DOMException: ['app', 'file_system'],
};

function codeOf(failure: LoadFailure): readonly [domain: string, code: string] {
  if (failure === 'format_error') return ['app', 'format_error'];
  if ('status' in failure) return ['api', `HTTP_${failure.status}`];
  const name = failure.error instanceof Error ? failure.error.name : '';
  return codesByErrorName[name] ?? ['app', 'other'];
}

export function logContentLoadFail(what: string, failure: LoadFailure): void {
  const [error_domain, error_code] = codeOf(failure);
  logUsage('content_load_fail', { what, error_domain, error_code });
}
