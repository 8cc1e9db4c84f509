/*
 * Connects the dock with the page: its field, photos, sending and the quiet around it. Sending is
 * barred while a question is being stored or a message is still on its way. Once a question is
 * stored, the keyboard is put away and the paper leads to it. Focusing the field leads to the
 * latest turn instead, and while somebody types or waits, a hold is kept on the touchpoints.
 */
import { useEffect } from 'react';
import { logUsage } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { photoKey } from '#store/photos/photo-ref.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { useValue } from '#ui/use-value.ts';
import { DockNotice } from '../dock/dock-notice.tsx';
import { PaperDock } from '../dock/paper-dock.tsx';
import { ComingThumbnail, QuestionThumbnail } from '../dock/question-thumbnail.tsx';
import { useDockShrink } from '../dock/use-dock-shrink.ts';
import type { AskPage } from './ask-page.ts';
import { pickPhotos, removePhoto, roomForPhotos } from './question-photos.ts';
import { isOnItsWay } from './reply-mood.ts';
import { sendQuestion, turnOf } from './send-question.ts';
import { showQuestion } from './show-question.ts';
import { useMessages } from './use-messages.ts';

/** The dock of an open paper. */
export function QuestionDock({ page }: { readonly page: AskPage }) {
  const text = useText();
  const { client, messages } = useMessages(page.sign.id);
  const access = useValue(client.access);
  const isSending = useValue(page.isSending);
  const photos = useValue(page.photos);
  const coming = useValue(page.comingPhotos);
  const isWaiting = messages.some(isOnItsWay);
  useDockShrink(useValue(page.paper)?.scroll, page.dock);
  // Storing counts as waiting too, so the quiet does not depend on the new message being in the
  // list yet.
  useQuiet(page, isWaiting || isSending);

  async function send(): Promise<void> {
    const questionId = await sendQuestion(page, text.localeName);
    // No id means that no question went out. The toast about the draft is shown only if the paper
    // was closed meanwhile and the page still belongs to whoever uses the app.
    if (questionId === undefined) {
      if (!page.isOpen && page.isTheirs) showToast((text) => text('askSavedAsDraft'));
      return;
    }
    // Taking the focus away closes the phone's keyboard before the paper moves to the question.
    if (document.activeElement instanceof HTMLTextAreaElement) document.activeElement.blur();
    await showQuestion(page, questionId);
  }
  const hasAsked = messages.some(({ role }) => role === 'user');
  return (
    <PaperDock
      field={page.field}
      motion={page.dock}
      hint={text(hasAsked ? 'askFollowUpAction' : 'askPrompt')}
      canSend={!isSending && !isWaiting}
      hasRoomForPhotos={roomForPhotos(page) > 0}
      photos={[
        ...photos.map((each) => (
          <QuestionThumbnail
            key={photoKey(each.photo)}
            photo={each.photo}
            onRemove={() => void removePhoto(page, each)}
          />
        )),
        ...Array.from({ length: coming }, (_, place) => <ComingThumbnail key={place} />),
      ]}
      notice={access.gate === 'unavailable' && <DockNotice reason={access.reason} />}
      onPhoto={() => pickPhotos(page)}
      onSend={() => void send()}
      onFocus={() => {
        logUsage('ask_input', { action: 'focus', turn: turnOf(page) });
        void showLatest(page);
      }}
    />
  );
}

/** Whoever begins to write sees what it is about, unless they are there already. */
async function showLatest(page: AskPage): Promise<void> {
  const scroll = page.paper.value?.scroll;
  const { latest } = page;
  // In a room of 800, a latest turn at 300 stays where it is, while one at 500 glides up.
  if (!scroll || !latest || scroll.topOf(latest) < scroll.room / 2) return;
  // There is more room once the dock has opened.
  if (await scroll.glideToElement(latest)) scroll.hold(() => page.latest);
}

/** Nothing speaks up unasked while somebody writes, or waits for an answer. */
function useQuiet({ dock, services }: AskPage, isWaiting: boolean): void {
  const isTyping = useValue(dock.isOpen);
  // Joined into one value so that going from typing to waiting does not run the effect again and
  // let go of the hold in between.
  const isBusy = isTyping || isWaiting;
  const { touchpoints } = services;
  useEffect(() => {
    // What hold() returns becomes the effect's cleanup, which React runs when isBusy changes or
    // the dock goes away.
    if (isBusy) return touchpoints?.service.hold('ask_paper');
  }, [isBusy, touchpoints]);
}
