import { useState } from 'react';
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

interface Entry {
  /** Who was signed in when it was begun. */
  readonly writerId: string | undefined;
  readonly text: string;
  readonly contact: string;
  readonly images: readonly Image[];
  readonly includeDiagnostics: boolean;
}

type ErrorText = (text: Text) => string;

/** What was begun when the sheet was waved away, or the phone's Back came in between. */
let leftOver: Entry | undefined;

/** What wasn't sent is offered again, unless another message was begun since. */
function giveBack(entry: Entry): void {
  if (!leftOver?.text) leftOver = entry;
}

function entryOf({ account }: Pick<AppServices, 'account'>): Entry {
  if (leftOver && isWrittenBy(leftOver.writerId, account.accountId)) return leftOver;
  const { email, emailIsRelay } = account.state.profile ?? {};
  return {
    writerId: account.accountId,
    text: '',
    contact: emailIsRelay ? '' : (email ?? ''),
    images: [],
    includeDiagnostics: true,
  };
}

const refusals: Readonly<Record<'rateLimited' | 'rejected', ErrorText>> = {
  rateLimited: (text) => text('feedbackDailyLimit'),
  rejected: (text) => text('feedbackSendFailed'),
};

/** Everything that is entered, and what becomes of it. */
export function useFeedbackForm(onSent: () => void) {
  const services = useServices();
  const { feedback, platform, touchpointStats } = services;
  const [entry, setEntry] = useState(() => entryOf(services));
  const [isSending, setSending] = useState(false);
  const [isLoading, setLoading] = useState(false);
  const [error, setError] = useState<ErrorText>();
  const isThere = useIsThere();

  const change = (changes: (now: Entry) => Partial<Entry>) =>
    setEntry((now) => {
      leftOver = { ...now, ...changes(now) };
      return leftOver;
    });
  const tell = (words: ErrorText) => setError(() => words);
  /** Also to who has waved the sheet away since. */
  const report = (words: ErrorText) => (isThere.current ? tell(words) : void showToast(words));

  async function addImages(): Promise<void> {
    const room = mostFeedbackImages - entry.images.length;
    const unreadable = () => tell((text) => text('feedbackImageUnreadable'));
    try {
      const chosen = await platform.pictures.choose({ from: 'album', several: room > 1 });
      if (chosen.length === 0) return;
      setLoading(true);
      setError(undefined);
      await withPhotoPreparer(async (preparer) => {
        for (const picture of chosen.slice(0, room)) {
          const image = await preparer.prepareForFeedback(picture).catch(() => undefined);
          if (!isThere.current) return;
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
    leftOver = undefined;
    try {
      const status = await feedback.submit(entry);
      if (status === 'sent' || status === 'queued') {
        if (status === 'sent') touchpointStats.countOutcome('feedback', 'tapped');
        return isThere.current ? onSent() : tellFeedbackSent();
      }
      report(refusals[status]);
    } catch (failure) {
      console.warn(`A message was not kept: ${failure}`);
      report((text) => keepFailureText(text, failure) ?? text('feedbackSendFailed'));
    }
    giveBack(entry);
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
      leftOver = undefined;
    },
  };
}

export type FeedbackForm = ReturnType<typeof useFeedbackForm>;
