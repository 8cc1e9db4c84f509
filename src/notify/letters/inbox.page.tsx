/*
 * Shows the letterbox as a page, with an invitation while it is empty.
 */
import { LetterboxInvitation } from '../reminders/letterbox-invitation.tsx';
import { Letterbox } from './letterbox.tsx';

export default function InboxPage() {
  return <Letterbox whenEmpty={LetterboxInvitation} />;
}
