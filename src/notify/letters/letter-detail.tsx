/*
 * Shows one letter in the pane beside the list. A letter for which a release notice is found gets
 * the layout with that release's highlights; any other goes to the common letter view, with its
 * actions wired to the app's services. The choice is made anew at each render, so a letter can
 * change its layout when the manifest does.
 */
import type { ReleaseNotice } from '#backend/manifest/release-feed.ts';
import { useText } from '#l10n/use-text.tsx';
import { parseDeepLink } from '#services/deep-link.ts';
import { showFeedbackSheet } from '#services/feedback-sheet.ts';
import { useServices } from '#services/use-services.ts';
import type { InboxMessage } from '#store/inbox/inbox-message.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useListenable } from '#ui/use-value.ts';
import { ReleaseHighlightRow } from '../news/highlight-row.tsx';
import { openInboxEntry } from './letter-action.ts';
import { displayTitleOf } from './letter-texts.ts';
import { InboxLetterView } from './letter-view.tsx';
import styles from './letterbox.module.css';
import { releaseOfLetter } from './open-letter.tsx';

/** The letter that stands open beside the list. */
export function LetterDetail({ letter }: { readonly letter: InboxMessage }) {
  const services = useServices();
  // The result is not used: the call is there to render again when the manifest changes, so that
  // releaseOfLetter below looks again. It runs without touchpoints too, with undefined, because a
  // hook may not be skipped.
  useListenable(services.touchpoints?.manifest.current);
  const release = releaseOfLetter(letter, services);
  return (
    <div className={styles.detail}>
      <div className={styles.card} data-testid={`inbox-detail-${letter.id}`}>
        {release ? (
          <ReleaseLetter letter={letter} release={release} />
        ) : (
          <InboxLetterView
            message={letter}
            onAct={() => openInboxEntry(letter, services)}
            onWriteAnother={() => void showFeedbackSheet()}
          />
        )}
      </div>
    </div>
  );
}

interface ReleaseLetterProps {
  readonly letter: InboxMessage;
  readonly release: ReleaseNotice;
}

/**
 * The title comes from the letter, while version and highlights come from the release notice.
 * Highlights are keyed by title, so titles must differ within one release.
 */
function ReleaseLetter({ letter, release: { version, highlights } }: ReleaseLetterProps) {
  const services = useServices();
  const text = useText();
  const type = useType();
  // An address that parseDeepLink does not accept gives no link, and the tap then does nothing.
  const open = (address: string) => {
    const link = parseDeepLink(address);
    if (link) services.shell.requestShellNavigation(link);
  };
  return (
    <article className={styles.release}>
      <p className={styles.version} style={type.plain(12, { weight: 600, em: 0.06 })}>
        <bdi>{text('releaseNotesNewIn', { version })}</bdi>
      </p>
      <h2 style={type.display(22, { weight: 700, height: 1.35 })}>
        <bdi>{displayTitleOf(text, letter)}</bdi>
      </h2>
      {highlights.map((highlight) => (
        <ReleaseHighlightRow key={highlight.title} highlight={highlight} onOpen={open} />
      ))}
      <p className={styles.findAgain} style={type.plain(12, { height: 1.5 })}>
        {text('releaseNotesFindAgain')}
      </p>
    </article>
  );
}
