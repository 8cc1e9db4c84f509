import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { useValue } from '#ui/use-value.ts';
import { HeaderButton } from './header-button.tsx';

/** Leads to the letterbox, and has a dot while a letter there is unread. */
export function LettersButton() {
  const text = useText();
  const { unreadCount } = useValue(useServices().inbox.badge);
  return (
    <HeaderButton
      icon="envelope"
      label={
        unreadCount > 0 ? text('meLetterboxUnread', { count: unreadCount }) : text('inboxLetterbox')
      }
      testId="me-inbox"
      dotTestId={unreadCount > 0 && 'me-inbox-dot'}
      onTap={() => void openRoute('inbox', {})}
    />
  );
}
