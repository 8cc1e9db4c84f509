/*
 * Puts the conversation, the glow and the question dock into the paper of a sign and ties them
 * together through one AskPage. The paper reports its scroller to that page once it is laid out,
 * and the hooks then use it to lead to a place or to restore the scroll position of a draft. The
 * draft follows the account's client: it is opened anew when the client changes and closed when
 * the paper goes away.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { type OpenPaper, readOnFrom, SignPaperView } from '#reading/paper/sign-paper-view.tsx';
import { calledPlace } from '#services/sign-paper.ts';
import type { PaperPlace, SignPaperArgs } from '#services/sign-paper-args.ts';
import { useConfidant } from '#services/use-confidant.ts';
import { useServices } from '#services/use-services.ts';
import { guestScope } from '#store/records/user-scope.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { useLayer, useLeaveGuard } from '#ui/pages/layer-host.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { AskGlow } from '../glow/ask-glow.tsx';
import { AskPage } from './ask-page.ts';
import { AskSection } from './ask-section.tsx';
import { clearConversation } from './clear-conversation.tsx';
import { openPaperMenu } from './paper-menu.ts';
import { QuestionDock } from './question-dock.tsx';

/** The paper of a sign with all that is asked about it. */
export function AskPaper(args: SignPaperArgs) {
  const { sign, anchor, messageId } = args;
  const services = useServices();
  const text = useText();
  // Made once, in the state's initializer, so that the field, photos and dock outlive each render.
  const [page] = useState(() => new AskPage(services, sign));
  // A message outranks the anchor: with a messageId the paper begins at 'ask' whatever the anchor
  // says, and with neither it begins at 'read'.
  const begins = messageId === undefined ? (anchor ?? 'read') : 'ask';
  usePlaces(page, { anchor: begins, messageId });
  useWriting(page, begins === 'ask' && messageId === undefined);
  useKeyboardFirst();
  // Kept between renders, so that SignPaperView gets the same elements and the same paperRef until
  // page or begins changes.
  const parts = useMemo(
    () => ({
      answers: <AskSection page={page} />,
      shade: <AskGlow state={page.mood} dock={page.dock} />,
      foot: <QuestionDock page={page} />,
      paperRef(paper: OpenPaper | undefined) {
        page.paper.value = paper;
        if (!paper || begins !== 'ask') return;
        page.isForAsking.value = true;
        // A function and not an element, because the latest turn changes as questions are added.
        paper.scroll.hold(() => page.latest);
        const title = page.latest?.querySelector<HTMLElement>('h2, h3');
        if (title) readOnFrom(title);
      },
    }),
    [page, begins],
  );
  return (
    <SignPaperView
      {...args}
      {...parts}
      anchor={begins}
      onMore={() => {
        // Read when the menu is opened, so the offer to clear fits the number of questions at that
        // moment.
        const { questionCount } = page.client.askSummaryWatch(sign.id).value;
        const onClear = questionCount > 0 ? () => void clearConversation(page) : undefined;
        void openPaperMenu(text, { sign, services, onClear });
      }}
    />
  );
}

/** Leads to where the paper was opened for, and to where somebody is led while it lies open. */
function usePlaces(page: AskPage, place: PaperPlace): void {
  // The place is a new object on each render; the ref keeps the first one and spares the effect
  // from running again for it.
  const first = useRef(place);
  useEffect(() => {
    page.sought.value = first.current.messageId;
    const go = () => {
      const { anchor, messageId } = calledPlace.value ?? {};
      const scroll = page.paper.value?.scroll;
      if (messageId !== undefined) page.sought.value = messageId;
      else if (anchor === 'ask' && scroll && page.latest) {
        page.isForAsking.value = true;
        void scroll.glideToElement(page.latest);
      }
    };
    // A place may have been called before this effect listens, so the present value is handled
    // first.
    go();
    return calledPlace.listen(go);
  }, [page]);
}

/** Goes on with the question that was being written, and keeps it when the paper is left. */
function useWriting(page: AskPage, returnsToPlace: boolean): void {
  const client = useConfidant();
  const returns = useRef(returnsToPlace);
  useEffect(() => {
    // Whose session has ended finds it here when they are back.
    if (!page.isTheirs) return;
    // This has to come before writer changes, since it asks who wrote until now: a guest's text
    // leaves no copy behind, an account's does.
    page.field.close({ keepsCopy: page.writer !== guestScope });
    page.writer = page.readings.scope;
    void page.field.open(client).then((draft) => {
      if (!draft || draft.text === '' || draft.scroll === undefined || !returns.current) return;
      const { scroll } = draft;
      // Waits a frame before scrolling. The hold that paperRef set for 'ask' is released first, as
      // it aims at the latest turn and not at the place the draft remembers.
      afterNextFrame(() => {
        const paper = page.paper.value?.scroll;
        paper?.release();
        paper?.element.scrollTo({ top: scroll });
      });
    });
    return client.draftsBroughtBack.listen(() => void page.field.open(client));
  }, [page, client]);

  const layer = useLayer();
  const { active } = useMotionSettings();
  useEffect(() => {
    if (active || layer?.phase !== 'leaving') return;
    // What is being sent is no draft.
    const isDraft = page.field.leave() && !page.isSending.value && page.isTheirs;
    if (isDraft) showToast((text) => text('askSavedAsDraft'));
  }, [page, layer, active]);
  useEffect(() => {
    // Set again here because the cleanup sets it to false, and React may run an effect again on
    // the same page.
    page.isOpen = true;
    return () => {
      page.isOpen = false;
      page.field.close({ keepsCopy: true });
    };
  }, [page]);
}

/** The first Back only puts the phone's keyboard away. */
function useKeyboardFirst(): void {
  const { isKeyboardVisible } = useWindowData();
  const isUp = useRef(false);
  // The guard below is made only once; through this ref it still sees the keyboard as of the last
  // render.
  isUp.current = isKeyboardVisible;
  // The outer function is the state's initializer; the inner one is what is kept and given to the
  // leave guard.
  const [mayLeave] = useState(() => () => {
    const field = document.activeElement;
    if (!isUp.current || !(field instanceof HTMLTextAreaElement)) return true;
    field.blur();
    return false;
  });
  useLeaveGuard(mayLeave);
}
