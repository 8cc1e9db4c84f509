/*
 * Holds what is entered in the feedback form and keeps it when the sheet goes. Each change passes
 * through one function that updates React state, a map shared by all forms, and the stored draft.
 * A new form starts from that map, which is filled from the preferences when a writer is first
 * looked up. Sending takes the entry out of the map first and puts it back if it wasn't accepted,
 * unless another message was begun meanwhile. Pictures are prepared one by one and dropped if the
 * sheet has gone or was cancelled.
 */
import { useRef, useState } from 'react';
import {
  dropFeedbackDraft,
  type FeedbackDraft,
  keepFeedbackDraft,
  readFeedbackDraft,
} from '#backend/feedback/feedback-draft.ts';
import { longestFeedback, mostFeedbackImages } from '#backend/feedback/feedback-service.ts';
import type { Text } from '#l10n/text.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import { tellFeedbackSent } from '#services/feedback-sheet.ts';
import type { AppServices } from '#services/services.ts';
import { useServices } from '#services/use-services.ts';
import { withPhotoPreparer } from '#store/photos/photo-preparer.ts';
import { keepFailureText } from '#store/readings/failure-text.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { useIsThere } from '#ui/use-is-there.ts';

type Image = Uint8Array<ArrayBuffer>;

/**
 * A draft read from the preferences gets no images and has diagnostics on, as nothingAdded is laid
 * over it.
 */
interface Entry extends FeedbackDraft {
  readonly images: readonly Image[];
  readonly includeDiagnostics: boolean;
}

type ErrorText = (text: Text) => string;

/**
 * What was begun when the sheet was waved away, or the phone's Back came in between, by writer. None
 * is here before it was looked for among what an earlier start has left.
 */
const leftOver = new Map<Entry['accountId'], Entry | undefined>();

const nothingAdded = { images: [], includeDiagnostics: true };

function begunBy(writer: Entry['accountId'], preferences: PreferencesStore): Entry | undefined {
  // Asks has, not get: a stored undefined means that there is nothing, and the preferences aren't
  // read again.
  if (!leftOver.has(writer)) {
    const draft = readFeedbackDraft(preferences, writer);
    leftOver.set(writer, draft && { ...draft, ...nothingAdded });
  }
  return leftOver.get(writer);
}

function leaveOver(begun: Entry, preferences: PreferencesStore): void {
  leftOver.set(begun.accountId, begun);
  void keepFeedbackDraft(preferences, begun);
}

function forget(writer: Entry['accountId'], preferences: PreferencesStore): void {
  // Sets undefined rather than deleting the key. Otherwise the next begunBy would read the
  // preferences, where the draft may still be while the drop is under way.
  leftOver.set(writer, undefined);
  void dropFeedbackDraft(preferences, writer);
}

function entryOf({ account, settings }: AppServices): Entry {
  const preferences = settings.erasable;
  const { accountId = null } = account;
  // A writer's own draft wins over a guest's. For a guest both lookups use null, so the takeover
  // below happens only with an account.
  const own = begunBy(accountId, preferences);
  if (own) return own;
  // What a guest was writing goes on with whoever signs in.
  const guests = begunBy(null, preferences);
  if (guests) {
    const taken = { ...guests, accountId };
    leaveOver(taken, preferences);
    forget(null, preferences);
    return taken;
  }
  // A relay address isn't filled in as contact; the field starts empty, as it does without a
  // profile.
  const { email, emailIsRelay } = account.state.profile ?? {};
  return { accountId, text: '', contact: emailIsRelay ? '' : (email ?? ''), ...nothingAdded };
}

const refusals: Readonly<Record<'rateLimited' | 'rejected', ErrorText>> = {
  rateLimited: (text) => text('feedbackDailyLimit'),
  rejected: (text) => text('feedbackSendFailed'),
};

/** Everything that is entered, and what becomes of it. */
export function useFeedbackForm(onSent: () => void) {
  const services = useServices();
  const { feedback, platform, settings, touchpointStats } = services;
  const preferences = settings.erasable;
  // Passed as a function so that it runs for the first render only: it can move a guest's draft to
  // the account.
  const [entry, setEntry] = useState(() => entryOf(services));
  const [isSending, setSending] = useState(false);
  const [isLoading, setLoading] = useState(false);
  const [error, setError] = useState<ErrorText>();
  const isThere = useIsThere();
  /** A sheet stays for a moment after it was cancelled: no picture that comes then brings it back. */
  const cancels = useRef(0);

  // Works on the newest state, not on the entry of some render, so pictures added one after
  // another don't overwrite each other or words typed meanwhile.
  const change = (changes: (now: Entry) => Partial<Entry>) =>
    setEntry((now) => {
      const next = { ...now, ...changes(now) };
      leaveOver(next, preferences);
      return next;
    });
  // The wrapper is needed because React would call a bare function as an updater instead of
  // storing it.
  const tell = (words: ErrorText) => setError(() => words);
  /** Also to who has waved the sheet away since. */
  const report = (words: ErrorText) => (isThere.current ? tell(words) : void showToast(words));

  async function addImages(): Promise<void> {
    const room = mostFeedbackImages - entry.images.length;
    const unreadable = () => tell((text) => text('feedbackImageUnreadable'));
    // A count rather than a flag: a cancel stops the additions begun before it, not those begun
    // later.
    const cancelsBefore = cancels.current;
    try {
      const chosen = await platform.pictures.choose({ from: 'album', several: room > 1 });
      if (chosen.length === 0) return;
      setLoading(true);
      setError(undefined);
      await withPhotoPreparer(async (preparer) => {
        // Cuts off what exceeds the room, should more be chosen: with 2 places left, the first 2
        // of 5 are prepared.
        for (const picture of chosen.slice(0, room)) {
          // One unreadable picture sets the error, and the loop goes on with the next.
          const image = await preparer.prepareForFeedback(picture).catch(() => undefined);
          if (!isThere.current || cancels.current > cancelsBefore) return;
          if (image) change(({ images }) => ({ images: [...images, image] }));
          else unreadable();
        }
      });
    } catch (failure) {
      console.warn(`No picture could be chosen: ${failure}`);
      unreadable();
    } finally {
      setLoading(false);
    }
  }

  const canSend = entry.text.trim() !== '' && !isSending && !isLoading;

  async function send(): Promise<void> {
    if (!canSend || !feedback) return;
    setSending(true);
    setError(undefined);
    // Opened again in the meantime, the sheet must not offer the same once more.
    const { accountId } = entry;
    // Only the map is emptied here. The stored draft stays until onKept, so it isn't lost before
    // the message is kept elsewhere.
    leftOver.set(accountId, undefined);
    const begunSince = () => leftOver.get(accountId);
    const onKept = () => {
      // If something was begun since, the stored draft is already that one and must stay.
      if (!begunSince()) void dropFeedbackDraft(preferences, accountId);
    };
    try {
      const status = await feedback.submit({ ...entry, onKept });
      if (status === 'sent' || status === 'queued') {
        if (status === 'sent') touchpointStats.countOutcome('feedback', 'tapped');
        // Returns with isSending still set, so the same form can't send the message twice.
        return isThere.current ? onSent() : tellFeedbackSent();
      }
      report(refusals[status]);
    } catch (failure) {
      console.warn(`A message was not kept: ${failure}`);
      report((text) => keepFailureText(text, failure) ?? text('feedbackSendFailed'));
    }
    // What wasn't sent is offered again, unless another message was begun since.
    if (!begunSince()?.text) leaveOver(entry, preferences);
    setSending(false);
  }

  return {
    ...entry,
    isSending,
    isLoading,
    canSend,
    error,
    canAddImages: entry.images.length < mostFeedbackImages && !isLoading && !isSending,
    write(text: string) {
      setError(undefined);
      change(() => ({ text: text.slice(0, longestFeedback) }));
    },
    setContact: (contact: string) => change(() => ({ contact })),
    turnDiagnostics: () =>
      change(({ includeDiagnostics }) => ({ includeDiagnostics: !includeDiagnostics })),
    removeImage: (place: number) =>
      change(({ images }) => ({ images: images.filter((_, other) => other !== place) })),
    addImages,
    send,
    discard() {
      // Counted before the draft is forgotten, so a picture still being prepared can't write the
      // entry back through change.
      cancels.current += 1;
      forget(entry.accountId, preferences);
    },
  };
}

export type FeedbackForm = ReturnType<typeof useFeedbackForm>;
