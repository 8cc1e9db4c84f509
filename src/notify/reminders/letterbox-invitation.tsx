/*
 * Fills the empty letterbox, with an offer to turn on notifications where that can still help and
 * the plain empty view elsewhere. Without a reminder service there is nothing to offer. Otherwise
 * the permission decides, and the view follows it as it changes.
 */
import { useEffect } from 'react';
import { useText } from '#l10n/use-text.tsx';
import type { Reminders } from '#services/reminders.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useValue } from '#ui/use-value.ts';
import { EmptyLetterbox } from '../letters/empty-letterbox.tsx';
import letterbox from '../letters/letterbox.module.css';
import styles from './reminders.module.css';
import { changePermission } from './system-settings.tsx';

interface InvitationProps {
  readonly hasEnvelope: boolean;
}

/** While the letterbox is empty, people may have themselves told of the letters to come. */
export function LetterboxInvitation(props: InvitationProps) {
  const { reminders } = useServices();
  return reminders ? (
    <Invitation {...props} reminders={reminders} />
  ) : (
    <EmptyLetterbox {...props} />
  );
}

function Invitation({
  hasEnvelope,
  reminders,
}: InvitationProps & { readonly reminders: Reminders }) {
  const text = useText();
  const type = useType();
  const { notifications } = useServices().platform;
  const permission = useValue(reminders.permission);
  // Run on mount because the permission may have changed outside the app: the run reads it afresh
  // before it plans. The void keeps the promise from being returned to React as a cleanup.
  useEffect(() => void reminders.runSerialized(), [reminders]);
  // After a refusal the offer stays, since the tap leads to the permission change. Other answers,
  // granted among them, get the plain view.
  if (permission !== 'default' && permission !== 'denied')
    return <EmptyLetterbox hasEnvelope={hasEnvelope} />;
  return (
    <div className={letterbox.empty}>
      {hasEnvelope && <Icon name="envelope" size={72} className={letterbox.envelope} />}
      <p
        className={styles.prompt}
        style={type.plain(14, { height: 1.6 })}
        data-testid="inbox-empty-prompt"
      >
        {text('notifyInviteBody')}
      </p>
      <Pressable
        className={styles.turnOn}
        style={type.plain(15, { weight: 600, height: 1.3 })}
        testId="inbox-enable-notify"
        onTap={() => void changePermission(reminders, notifications)}
      >
        {text('notifyTurnOnNotifications')}
      </Pressable>
    </div>
  );
}
