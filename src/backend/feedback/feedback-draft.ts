import { objectInText, textOf } from '#base/json.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';

/** What somebody is writing to the makers. */
export interface FeedbackDraft {
  /** Who was signed in; nothing for a guest. */
  readonly accountId: string | null;
  readonly text: string;
  readonly contact: string;
}

const draftKey = 'tessavel_feedback_draft';

export function readFeedbackDraft(preferences: PreferencesStore): FeedbackDraft | undefined {
  const draft = objectInText(textIn(preferences, draftKey));
  const text = textOf(draft?.text);
  if (text === undefined) return undefined;
  return {
    accountId: textOf(draft?.accountId) ?? null,
    text,
    contact: textOf(draft?.contact) ?? '',
  };
}

export const keepFeedbackDraft = (
  preferences: PreferencesStore,
  { accountId, text, contact }: FeedbackDraft,
): Promise<boolean> =>
  preferences.set(draftKey, JSON.stringify({ accountId, text, contact } satisfies FeedbackDraft));

export const dropFeedbackDraft = (preferences: PreferencesStore): Promise<boolean> =>
  preferences.remove(draftKey);
