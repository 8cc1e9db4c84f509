/*
 * Shows one message with a button to close it. It keeps no state: the caller has to stop rendering
 * it when onClose is called. The cross is hidden from screen readers, which get the button's label
 * instead.
 */
import { useText } from '#l10n/use-text.tsx';
import styles from './startup-notices.module.css';

interface NoticeProps {
  readonly message: string;
  readonly onClose: () => void;
}

export function Notice({ message, onClose }: NoticeProps) {
  const text = useText();
  return (
    <aside className={styles.notice}>
      <p>{message}</p>
      <button
        type="button"
        title={text('hideNoticeAction')}
        aria-label={text('hideNoticeAction')}
        onClick={onClose}
      >
        <svg viewBox="0 0 24 24" aria-hidden="true">
          <path d="M6 6l12 12M18 6L6 18" />
        </svg>
      </button>
    </aside>
  );
}
