import { useText } from '#l10n/use-text.tsx';
import { Pressable } from '../controls/pressable.tsx';
import { useType } from '../controls/use-type.ts';
import styles from './page-notice.module.css';

interface PageNoticeProps {
  readonly message: string;
  readonly actions: readonly { readonly label: string; readonly onTap: () => void }[];
}

/** Stands in place of a page that can't be shown, and says what can be done. */
export function PageNotice({ message, actions }: PageNoticeProps) {
  const type = useType();
  return (
    <div className={styles.notice} role="alert" style={type.plain(15, { height: 1.5 })}>
      <p>{message}</p>
      {actions.map(({ label, onTap }) => (
        <Pressable
          key={label}
          className={styles.action}
          style={type.plain(15, { weight: 600 })}
          onTap={onTap}
        >
          {label}
        </Pressable>
      ))}
    </div>
  );
}

/** For a page whose files didn't come. */
export function LoadFailure({ onRetry }: { readonly onRetry: () => void }) {
  const text = useText();
  const tryAgain = { label: text('tryAgainButton'), onTap: onRetry };
  return <PageNotice message={text('pageLoadFailed')} actions={[tryAgain]} />;
}
