import { type ComponentType, useEffect, useRef, useState } from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import { useServices } from '#services/use-services.ts';
import type { InboxMessage } from '#store/inbox/inbox-message.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { useValue } from '#ui/use-value.ts';
import { LetterDetail } from './letter-detail.tsx';
import { LetterList } from './letter-list.tsx';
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
  if (letters.length > 0)
    return isWide ? <LettersInPanes letters={letters} /> : <LettersAlone letters={letters} />;
  return (
    <LetterList letters={letters}>
      <WhenEmpty hasEnvelope={isWide} />
    </LetterList>
  );
}

interface LettersProps {
  readonly letters: readonly InboxMessage[];
}

const noteOpening = ({ kind }: InboxMessage) =>
  logFeatureUse(kind === 'release' ? 'touchpoint_whatsNew' : 'touchpoint_inbox', 'open');

function useMarkRead(): (letter: InboxMessage) => void {
  const { inbox } = useServices();
  return ({ id, read }) => {
    if (!read) inbox.markRead(id).catch((error) => console.warn(`A letter stays unread: ${error}`));
  };
}

function LettersAlone({ letters }: LettersProps) {
  const services = useServices();
  const markRead = useMarkRead();
  const isOpen = useRef(false);
  const open = (letter: InboxMessage) => {
    if (isOpen.current) return;
    isOpen.current = true;
    noteOpening(letter);
    markRead(letter);
    openLetter(letter, services).finally(() => {
      isOpen.current = false;
    });
  };
  return <LetterList letters={letters} onOpen={open} />;
}

function LettersInPanes({ letters }: LettersProps) {
  const [shownId, setShownId] = useState<string>();
  const markRead = useMarkRead();
  const shown = letters.find(({ id }) => id === shownId) ?? letters[0]!;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each letter that is shown
  useEffect(() => {
    setShownId(shown.id);
    markRead(shown);
  }, [shown.id]);
  const open = (letter: InboxMessage) => {
    noteOpening(letter);
    setShownId(letter.id);
  };
  return (
    <div className={styles.beside}>
      <AdaptiveSplit
        kind="list"
        first={<LetterList letters={letters} shownId={shown.id} onOpen={open} />}
        second={<LetterDetail key={shown.id} letter={shown} />}
      />
    </div>
  );
}
