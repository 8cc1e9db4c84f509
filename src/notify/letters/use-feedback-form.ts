import { useRef, useState } from 'react';
import {
  dropFeedbackDraft,
  type FeedbackDraft,
  keepFeedbackDraft,
  readFeedbackDraft,
} from '#backend/feedback/feedback-draft.ts';
import {
  isWrittenBy,
  longestFeedback,
  mostFeedbackImages,
} from '#backend/feedback/feedback-service.ts';
import type { Text } from '#l10n/text.ts';
import { tellFeedbackSent } from '#services/feedback-sheet.ts';
import type { AppServices } from '#services/services.ts';
import { useServices } from '#services/use-services.ts';
import { withPhotoPreparer } from '#store/photos/photo-preparer.ts';
import { keepFailureText } from '#store/readings/failure-text.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { useIsThere } from '#ui/use-is-there.ts';

type Image = Uint8Array<ArrayBuffer>;

interface Entry extends FeedbackDraft {
  readonly images: readonly Image[];
  readonly includeDiagnostics: boolean;
}

type ErrorText = (text: Text) => string;

/**
 * What was begun when the sheet was waved away, or the phone's Back came in between. Nothing before
 * it was looked for among what an earlier start has left; null when there is none.
 */
let leftOver: Entry | null | undefined;
const begunSince = () => leftOver;

const nothingAdded = { images: [], includeDiagnostics: true };

function entryOf({ account, settings }: AppServices): Entry {
  if (leftOver === undefined) {
    const draft = readFeedbackDraft(settings.erasable);
    leftOver = draft ? { ...draft, ...nothingAdded } : null;
  }
  const { accountId = null } = account;
  if (leftOver && isWrittenBy(leftOver.accountId, account.accountId))
    return { ...leftOver, accountId };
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
  const [entry, setEntry] = useState(() => entryOf(services));
  const [isSending, setSending] = useState(false);
  const [isLoading, setLoading] = useState(false);
  const [error, setError] = useState<ErrorText>();
  const isThere = useIsThere();
  /** A sheet stays for a moment after it was cancelled: no picture that comes then brings it back. */
  const cancels = useRef(0);

  const leaveOver = (begun: Entry) => {
    leftOver = begun;
    void keepFeedbackDraft(preferences, begun);
  };
  const change = (changes: (now: Entry) => Partial<Entry>) =>
    setEntry((now) => {
      const next = { ...now, ...changes(now) };
      leaveOver(next);
      return next;
    });
  const tell = (words: ErrorText) => setError(() => words);
  /** Also to who has waved the sheet away since. */
  const report = (words: ErrorText) => (isThere.current ? tell(words) : void showToast(words));

  async function addImages(): Promise<void> {
    const room = mostFeedbackImages - entry.images.length;
    const unreadable = () => tell((text) => text('feedbackImageUnreadable'));
    const cancelsBefore = cancels.current;
    try {
      const chosen = await platform.pictures.choose({ from: 'album', several: room > 1 });
      if (chosen.length === 0) return;
      setLoading(true);
      setError(undefined);
      await withPhotoPreparer(async (preparer) => {
        for (const picture of chosen.slice(0, room)) {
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
    leftOver = null;
    const onKept = () => {
      if (!begunSince()) void dropFeedbackDraft(preferences);
    };
    try {
      const status = await feedback.submit({ ...entry, onKept });
      if (status === 'sent' || status === 'queued') {
        if (status === 'sent') touchpointStats.countOutcome('feedback', 'tapped');
        return isThere.current ? onSent() : tellFeedbackSent();
      }
      report(refusals[status]);
    } catch (failure) {
      console.warn(`A message was not kept: ${failure}`);
      report((text) => keepFailureText(text, failure) ?? text('feedbackSendFailed'));
    }
    // What wasn't sent is offered again, unless another message was begun since.
    if (!begunSince()?.text) leaveOver(entry);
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
      cancels.current += 1;
      // What somebody else has begun here waits for them.
      if (leftOver && !isWrittenBy(leftOver.accountId, services.account.accountId)) return;
      leftOver = null;
      void dropFeedbackDraft(preferences);
    },
  };
}

export type FeedbackForm = ReturnType<typeof useFeedbackForm>;
