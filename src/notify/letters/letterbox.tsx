/*
 * Shows the letterbox in one of three forms: empty, as a list whose letters open on their own, or
 * as a list with the open letter beside it. The letters come live from the inbox, and the width of
 * the view picks the form. Both filled forms mark letters read through the same helper, but at
 * different moments: one at the tap, the other whenever a letter stands in the pane.
 */
import { type ComponentType, useEffect, useState } from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import type { InboxMessage } from '#store/inbox/inbox-message.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { useOneAtATime } from '#ui/use-one-at-a-time.ts';
import { useValue } from '#ui/use-value.ts';
import { LetterDetail } from './letter-detail.tsx';
import { LetterList, type LetterListProps } from './letter-list.tsx';
import { displayTitleOf } from './letter-texts.ts';
import styles from './letterbox.module.css';
import { openLetter } from './open-letter.tsx';

interface LetterboxProps {
  /** What stands there while no letter does. */
  readonly whenEmpty: ComponentType<{ readonly hasEnvelope: boolean }>;
}

/** All letters, the newest first: they open over the list or, where there is room, beside it. */
export function Letterbox({ whenEmpty: WhenEmpty }: LetterboxProps) {
  const { inbox, touchpointStats } = useServices();
  const isWide = useIsWideLandscapeView();
  const letters = useValue(inbox.messages);
  useEffect(() => touchpointStats.countOutcome('inbox', 'shown'), [touchpointStats]);
  const text = useText();
  // Holds the deleted letter itself, since its title is still to be spoken when the inbox no
  // longer has it. It lives here, above the three forms, so the message survives the step from the
  // last letter to the empty list.
  const [deleted, setDeleted] = useState<InboxMessage>();
  const given = { letters, onDeleted: setDeleted };
  return (
    <>
      <SpokenStatus>
        {deleted && text('letterDeleted', { title: displayTitleOf(text, deleted) })}
      </SpokenStatus>
      {letters.length === 0 ? (
        <LetterList {...given}>
          <WhenEmpty hasEnvelope={isWide} />
        </LetterList>
      ) : isWide ? (
        <LettersInPanes {...given} />
      ) : (
        <LettersAlone {...given} />
      )}
    </>
  );
}

type LettersProps = Pick<LetterListProps, 'letters' | 'onDeleted'>;

const noteOpening = ({ kind }: InboxMessage) =>
  logFeatureUse(kind === 'release' ? 'touchpoint_whatsNew' : 'touchpoint_inbox', 'open');

function useMarkRead(): (letter: InboxMessage) => void {
  const { inbox } = useServices();
  return ({ id, read }) => {
    // A failure only leaves a warning in the console: the letter can be read all the same and
    // stays unread in the list.
    if (!read) inbox.markRead(id).catch((error) => console.warn(`A letter stays unread: ${error}`));
  };
}

function LettersAlone(props: LettersProps) {
  const services = useServices();
  const markRead = useMarkRead();
  const doOne = useOneAtATime();
  // Noting and marking happen inside doOne, so a tap that it does not run counts for nothing.
  const open = (letter: InboxMessage) =>
    void doOne(() => {
      noteOpening(letter);
      markRead(letter);
      return openLetter(letter, services);
    });
  return <LetterList {...props} onOpen={open} />;
}

function LettersInPanes(props: LettersProps) {
  const { letters } = props;
  const [shownId, setShownId] = useState<string>();
  const markRead = useMarkRead();
  // Before a choice is made, or when the chosen letter has been deleted, the first one is shown.
  // The list cannot be empty here, because Letterbox draws this form only when it has letters.
  const shown = letters.find(({ id }) => id === shownId) ?? letters[0]!;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each letter that is shown, and for each reply that comes to it
  useEffect(() => {
    // Pins the letter that was shown by default. Otherwise a newer one arriving at the top would
    // take its place in the pane.
    setShownId(shown.id);
    // Marking changes shown.read and runs the effect once more, which ends there because a read
    // letter is skipped.
    markRead(shown);
  }, [shown.id, shown.read]);
  // Does not mark the letter itself; the effect above does so once the letter is shown. Letters
  // shown by default are not noted as opened.
  const open = (letter: InboxMessage) => {
    noteOpening(letter);
    setShownId(letter.id);
  };
  return (
    <div className={styles.beside}>
      <AdaptiveSplit
        kind="list"
        first={<LetterList {...props} shownId={shown.id} onOpen={open} />}
        second={<LetterDetail key={shown.id} letter={shown} />}
      />
    </div>
  );
}
