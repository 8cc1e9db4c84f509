/*
 * Gathers what a reader can do on a page into one object, which useMemo keeps until the page or
 * the language changes. Asking again, stopping and reporting go through orSayNo, which tells the
 * reader of a failure; marks and ticked steps go through keepChange. A citation leads either to
 * the atlas or to a drawer over the paper.
 */
import { useMemo } from 'react';
import { RequestCancelledException } from '#backend/account/scope/session-scope.ts';
import { useText } from '#l10n/use-text.tsx';
import { openClassicsDrawer } from '#services/classics-reader.ts';
import { keepChange } from '#services/keep-change.ts';
import { openRoute } from '#services/routes.ts';
import type { Citation } from '#store/confidant/message-view.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { playTickCue } from '#ui/sound/play-cues.ts';
import { citedAnchor } from '../cited-lines.ts';
import type { TurnDeeds } from '../turn/turn-deeds.ts';
import type { AskPage } from './ask-page.ts';
import { askSuggestion } from './question-flight.ts';

/**
 * Gives nothing back, so whoever must know how the work ended awaits the promise itself, as report
 * does.
 */
const orSayNo = (work: Promise<unknown>): void => {
  work.catch((error) => {
    // Who has signed out meanwhile asked for nothing here.
    if (error instanceof RequestCancelledException) return;
    console.warn(`Nothing came of it: ${error}`);
    showToast((text) => text('askUnavailableNow'));
  });
};

/** What the reader of an open paper can do with its questions and answers. */
export function useTurnDeeds(page: AskPage): TurnDeeds {
  const { localeName } = useText();
  return useMemo(
    () => ({
      ask: (suggestion) => void askSuggestion(page, localeName, suggestion),
      askAgain: (id) => orSayNo(page.client.retryQuestion(id)),
      stop: (id) => orSayNo(page.client.cancelQuestion(id)),
      setHelpful: (id, isHelpful) => void keepChange(page.client.setHelpful(id, isHelpful)),
      async report(id, category, note) {
        const sent = page.client.sendSourceFeedback(id, category, note);
        orSayNo(sent);
        // The same promise is awaited a second time: a failure then reaches the caller of report
        // as well as the toast, and recordFriction is kept for reports that were sent.
        await sent;
        page.services.touchpoints?.service.recordFriction();
      },
      toggleStep: (id) => void keepChange(page.client.toggleStepAction(id)),
      openCitation: (citation) => openCitation(page, citation),
    }),
    [page, localeName],
  );
}

/** A line is read over the paper; whoever wants a whole hexagram is led to the atlas. */
function openCitation(page: AskPage, citation: Citation): void {
  const { hexagram, line, title } = citation;
  if (line === undefined) {
    playTickCue(page.services.sound);
    void openRoute('atlasHexagram', { number: hexagram });
    return;
  }
  // The way back shows the line on this paper, so it is offered only where the cited hexagram is
  // the sign's primary one.
  const isOwn = hexagram === page.sign.reading.primary.number;
  void openClassicsDrawer({
    anchor: citedAnchor(citation),
    title,
    ...(isOwn && { backToSign: () => page.paper.value?.showLine(line) }),
  });
}
