import type { SignResult } from '../engine/sign-result.ts';

/** The question that a sign was cast with. */
export function entryPromptText({ input }: Pick<SignResult, 'input'>): string | undefined {
  const { rule, methodKind, question = '', text } = input;
  const asked =
    rule === 'now/1' ? question : rule === undefined && methodKind === 'text' ? text : '';
  return asked.trim() || undefined;
}
