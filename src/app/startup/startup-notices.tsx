import { useEffect, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import type { StorageService } from '#store/database/storage-service.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './startup-notices.module.css';

/** Lies over the app where a start has left something to say of what is kept. */
export function StartupNotices({ storage }: { readonly storage: StorageService }) {
  const { settings } = useServices();
  const text = useText();
  const scope = useValue(settings.scopeNotifier);
  const [closedScopes, setClosedScopes] = useState<ReadonlySet<string>>(new Set());
  const [hasLost, setHasLost] = useState(false);
  useEffect(() => {
    storage.hasLossNotice().then(setHasLost, () => {});
  }, [storage]);

  function closeLoss(): void {
    setHasLost(false);
    // Where that fails, the next start tells of it once more.
    storage.closeLossNotice().catch(() => {});
  }

  return (
    <div className={styles.notices} role="status">
      {hasLost && <Notice message={text('keptWithLoss')} onClose={closeLoss} />}
      {settings.isScopeBlocked(scope) && !closedScopes.has(scope) && (
        <Notice
          message={text('startupRestorePartial')}
          onClose={() => setClosedScopes(new Set([...closedScopes, scope]))}
        />
      )}
    </div>
  );
}

interface NoticeProps {
  readonly message: string;
  readonly onClose: () => void;
}

function Notice({ message, onClose }: NoticeProps) {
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
