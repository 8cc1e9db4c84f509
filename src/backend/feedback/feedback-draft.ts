/*
 * Keeps unfinished feedback in one preferences entry, with at most one draft per writer after each
 * save. Saving and dropping both read the whole list, take out that writer's draft and store the
 * rest again, so other people's drafts survive. A guest's draft goes under a null account.
 */
import { objectInText, objectsIn, textOf } from '#base/json.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';

/** What somebody is writing to the makers. */
export interface FeedbackDraft {
  /** Who was signed in; nothing for a guest. */
  readonly accountId: string | null;
  readonly text: string;
  readonly contact: string;
}

type Writer = FeedbackDraft['accountId'];

const draftKey = 'tessavel_feedback_draft';

/** One for each writer. Earlier versions kept a single one, that of whoever wrote last. */
function draftsIn(preferences: PreferencesStore): readonly FeedbackDraft[] {
  const stored = objectInText(textIn(preferences, draftKey));
  // A stored object without `drafts` is read as a single draft. If nothing is stored, the empty
  // object has no text and is filtered out below.
  const drafts = stored?.drafts ? objectsIn(stored.drafts) : [stored ?? {}];
  return drafts.flatMap(({ accountId, text, contact }) => {
    if (typeof text !== 'string') return [];
    return [{ accountId: textOf(accountId) ?? null, text, contact: textOf(contact) ?? '' }];
  });
}

function putDrafts(
  preferences: PreferencesStore,
  drafts: readonly FeedbackDraft[],
): Promise<boolean> {
  // When the last draft goes, the entry itself is removed instead of storing an empty list.
  return drafts.length > 0
    ? preferences.set(draftKey, JSON.stringify({ drafts }))
    : preferences.remove(draftKey);
}

const draftsOfOthers = (preferences: PreferencesStore, writer: Writer) =>
  draftsIn(preferences).filter(({ accountId }) => accountId !== writer);

export const readFeedbackDraft = (
  preferences: PreferencesStore,
  writer: Writer,
): FeedbackDraft | undefined => draftsIn(preferences).find(({ accountId }) => accountId === writer);

export const keepFeedbackDraft = (
  preferences: PreferencesStore,
  { accountId, text, contact }: FeedbackDraft,
): Promise<boolean> =>
  putDrafts(preferences, [...draftsOfOthers(preferences, accountId), { accountId, text, contact }]);

export const dropFeedbackDraft = (
  preferences: PreferencesStore,
  writer: Writer,
): Promise<boolean> => putDrafts(preferences, draftsOfOthers(preferences, writer));
