import { classifyError } from '#backend/telemetry/classify-error.ts';
import { logUsage, type UsageEvents } from '#base/usage-log.ts';
import { faultOfCode } from './ask-faults.ts';
import { type AskIntent, flowIdOf } from './ask-intent.ts';

type AskStep = UsageEvents['ask_step'];

/** Tells how far a question has come, and how long that took since it began to wait. */
export function logAskStep(
  { clientMessageId, queuedAt, createdAt }: Partial<AskIntent>,
  step: NonNullable<AskStep['step']>,
  nowMs: number,
  fields: AskStep = {},
): void {
  const since = queuedAt ?? createdAt;
  const ms = since === undefined ? undefined : Math.max(0, Math.floor(nowMs) - since);
  logUsage('ask_step', { step, flow_id: flowIdOf(clientMessageId), ms, ...fields });
}

export function errorFields(error: unknown): AskStep {
  const { domain, code, status } = classifyError(error);
  return { error_domain: domain, error_code: code, http_status: status };
}

/** The same for a failure of which only the code is left. */
export const codeFields = (code: string): AskStep =>
  faultOfCode(code) === 'network'
    ? { error_domain: 'net', error_code: 'offline' }
    : errorFields(new Error(code));

export const logAskResult = (
  { clientMessageId }: Pick<AskIntent, 'clientMessageId'>,
  outcome: 'success' | 'failed' | 'cancelled',
): void => logUsage('ask_result', { outcome, flow_id: flowIdOf(clientMessageId) });
