import { logUsage, type UsageWord } from '#base/usage-log.ts';
import { classifyError } from '../telemetry/classify-error.ts';

/** Why content didn't load: an answer's status, something thrown, or a text that can't be read. */
export type LoadFailure =
  { readonly status: number } | { readonly error: unknown } | 'format_error';

function codeOf(failure: LoadFailure) {
  if (failure === 'format_error') return { domain: 'app', code: failure } as const;
  if ('status' in failure) return { domain: 'api', code: `HTTP_${failure.status}` } as const;
  return classifyError(failure.error);
}

export function logContentLoadFail(
  what: UsageWord<'content_load_fail', 'what'>,
  failure: LoadFailure,
): void {
  const { domain, code } = codeOf(failure);
  logUsage('content_load_fail', { what, error_domain: domain, error_code: code });
}
