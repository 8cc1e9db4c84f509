/*
 * Opens an inbox letter in one of two forms. A release letter whose version has highlights in the
 * manifest leads to the release notes; other letters are shown in a panel sheet. The sheet may
 * close with the answer 'write', which then brings up the feedback sheet.
 */
import { showFeedbackSheet } from '#services/feedback-sheet.ts';
import type { AppServices } from '#services/services.ts';
import { useServices } from '#services/use-services.ts';
import type { InboxMessage } from '#store/inbox/inbox-message.ts';
import { versionOfLetter } from '#store/inbox/manifest-letters.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { showPanelSheet } from '#ui/sheets/sheet-surface.tsx';
import { showReleaseNotes } from '../news/whats-new.tsx';
import { openInboxEntry } from './letter-action.ts';
import { InboxLetterView } from './letter-view.tsx';

/** What a release brought, if there is more to it than its letter says. */
export const releaseOfLetter = (
  letter: InboxMessage,
  { touchpoints }: Pick<AppServices, 'touchpoints'>,
) =>
  letter.kind === 'release'
    ? touchpoints?.manifest.releaseNotices.find(
        ({ version, highlights }) => version === versionOfLetter(letter) && highlights.length > 0,
      )
    : undefined;

function LetterInSheet({ message }: { readonly message: InboxMessage }) {
  const services = useServices();
  const layer = useLayer();
  return (
    <InboxLetterView
      message={message}
      onAct={() => {
        // The letter's own action is started first, and then the sheet goes, without the 'write'
        // answer.
        openInboxEntry(message, services);
        layer?.dismiss();
      }}
      onWriteAnother={() => layer?.close('write')}
    />
  );
}

/**
 * Completes when the letter's sheet has closed; the feedback sheet that may follow isn't waited
 * for.
 */
async function openInboxLetter(message: InboxMessage): Promise<void> {
  const answer = await showPanelSheet<'write'>(<LetterInSheet message={message} />, {
    screen: 'inboxMessage',
  });
  if (answer === 'write') void showFeedbackSheet();
}

/** Over the page; completes when it is closed. */
export function openLetter(letter: InboxMessage, services: AppServices): Promise<void> {
  // Undefined without touchpoints, without a notice of that version, or when its highlights are
  // empty; the letter itself is shown then.
  const release = releaseOfLetter(letter, services);
  return release ? showReleaseNotes(services, release) : openInboxLetter(letter);
}
