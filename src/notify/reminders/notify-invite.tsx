/*
 * Asks on a small card whether reminders may come, in words that depend on the place where it
 * appears. Either answer closes the card through onClosed and is recorded as an outcome: dismissed
 * for a refusal here, granted or denied for what the system’s question brought. Escape does the
 * same as the skip button and is caught on the window, because the focus may be anywhere.
 */
import { useEffect, useId, useRef } from 'react';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { NotifyInviteSite } from '#services/reminders.ts';
import { useServices } from '#services/use-services.ts';
import { isComposingKey } from '#ui/controls/own-key.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ScreenFrame } from '#ui/pages/screen-frame.tsx';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import styles from './notify-invite.module.css';

interface InviteWords {
  readonly badge: string;
  readonly question: FixedMessageKey;
  readonly more?: FixedMessageKey;
}

/**
 * The Record type demands words for each site, so a new NotifyInviteSite does not compile until it
 * has an entry here.
 */
const words: Readonly<Record<NotifyInviteSite, InviteWords>> = {
  sealLanded: {
    badge: '辰',
    question: 'notifyInviteDailyQuestion',
    more: 'notifyInviteTermAlso',
  },
  challenge: { badge: '节', question: 'notifyInviteTermQuestion' },
};

interface NotifyInviteProps {
  readonly site: NotifyInviteSite;
  readonly onClosed: () => void;
}

/** A small dark card that asks whether to remind people. It leaves the focus where it is. */
export function NotifyInvite({ site, onClosed }: NotifyInviteProps) {
  const text = useText();
  const type = useType();
  const { reminders, touchpoints } = useServices();
  const questionId = useId();
  const card = useRef<HTMLElement>(null);
  const { badge, question, more } = words[site];
  // Serves the skip button and Escape alike, so both are recorded in the same way.
  const skip = () => {
    touchpoints?.service.recordOutcome('notifyInvite', 'dismissed');
    onClosed();
  };
  // The card closes at once, while the outcome is recorded when the promise settles, by then
  // perhaps without a card. If there is no reminders service, `answer` is undefined and nothing is
  // recorded.
  const accept = () => {
    // The browser's own question has to come from within the tap.
    const answer = reminders?.requestPermission();
    onClosed();
    void answer?.then((isGranted) =>
      touchpoints?.service.recordOutcome('notifyInvite', isGranted ? 'granted' : 'denied'),
    );
  };
  useEscape(card, skip);
  return (
    <ScreenFrame screen="notifyInvite">
      <section
        ref={card}
        className={styles.card}
        data-site={site}
        aria-labelledby={questionId}
        data-testid="notify-invite"
      >
        <span className={styles.badge} lang="zh" aria-hidden="true">
          {badge}
        </span>
        <div className={styles.words}>
          <p id={questionId} style={type.plain(13, { height: 1.35 })}>
            {text(question)}
          </p>
          {more && (
            <p className={styles.more} style={type.plain(11, { height: 1.3 })}>
              {text(more)}
            </p>
          )}
        </div>
        <div className={styles.buttons}>
          <Pressable
            className={styles.skip}
            style={type.plain(13)}
            testId="notify-invite-skip"
            onTap={skip}
          >
            {text('notifyInviteNotNow')}
          </Pressable>
          <Pressable
            className={styles.accept}
            style={type.plain(13)}
            testId="notify-invite-yes"
            onTap={accept}
          >
            {text('notifyInviteConfirm')}
          </Pressable>
        </div>
      </section>
      <SpokenStatus>{text(question)}</SpokenStatus>
    </ScreenFrame>
  );
}

/** Wherever the focus is, Escape answers the question before it closes the page. */
function useEscape(card: { readonly current: HTMLElement | null }, skip: () => void): void {
  // `skip` is a new function on each render. Through the ref the listener reaches the newest one
  // without being removed and added again.
  const latest = useRef(skip);
  latest.current = skip;
  useEffect(() => {
    const heed = (event: KeyboardEvent) => {
      // An Escape during text composition belongs to the input method and must not dismiss the
      // card.
      if (event.key !== 'Escape' || isComposingKey(event)) return;
      // While the card lies in an inert part of the page, something else is in front. The event is
      // then left untouched, for whoever is on top.
      if (card.current?.closest('[inert]')) return;
      // The event still travels on; later listeners can tell from defaultPrevented that it has
      // been used.
      event.preventDefault();
      latest.current();
    };
    // Capturing on the window comes before the handlers of the elements inside the page. The
    // removal has to name `capture` as well, or the listener would stay.
    addEventListener('keydown', heed, { capture: true });
    return () => removeEventListener('keydown', heed, { capture: true });
  }, [card]);
}
