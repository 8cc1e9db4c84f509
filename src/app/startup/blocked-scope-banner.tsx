import { useState } from 'react';
import type { ValueNotifier } from '#base/notifier.ts';
import { useText } from '#l10n/use-text.tsx';
import { useValue } from '#ui/use-value.ts';
import styles from './blocked-scope-banner.module.css';

interface BlockedScopeBannerProps {
  readonly scope: ValueNotifier<string>;
  /** Whether the scope's earlier records could not be brought over. */
  readonly isBlocked: (scope: string) => boolean;
}

/** Lies over the app while records of the current account are missing; closing it lasts a session. */
export function BlockedScopeBanner({ scope, isBlocked }: BlockedScopeBannerProps) {
  const text = useText();
  const current = useValue(scope);
  const [dismissed, setDismissed] = useState<ReadonlySet<string>>(new Set());
  if (!isBlocked(current) || dismissed.has(current)) return null;

  return (
    <aside className={styles.banner} role="status">
      <p>{text('startupRestorePartial')}</p>
      <button
        type="button"
        title={text('hideNoticeAction')}
        aria-label={text('hideNoticeAction')}
        onClick={() => setDismissed(new Set([...dismissed, current]))}
      >
        <svg viewBox="0 0 24 24" aria-hidden="true">
          <path d="M6 6l12 12M18 6L6 18" />
        </svg>
      </button>
    </aside>
  );
}
