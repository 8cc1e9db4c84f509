import { useEffect, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import type { StorageService } from '#store/database/storage-service.ts';
import { useValue } from '#ui/use-value.ts';
import { ClearingNotice } from './clearing-notice.tsx';
import { Notice } from './notice.tsx';
import styles from './startup-notices.module.css';

/** Lies over the app where there is something to say of what is kept. */
export function StartupNotices({ storage }: { readonly storage: StorageService }) {
  const { platform, settings } = useServices();
  const text = useText();
  const scope = useValue(settings.scopeNotifier);
  const [closedScopes, setClosedScopes] = useState<ReadonlySet<string>>(new Set());
  const [hasLost, setHasLost] = useState(false);
  const [isBrief, setBrief] = useState(platform.isPrivate);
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
      {isBrief && <Notice message={text('nothingStaysHere')} onClose={() => setBrief(false)} />}
      {hasLost && <Notice message={text('keptWithLoss')} onClose={closeLoss} />}
      {settings.isScopeBlocked(scope) && !closedScopes.has(scope) && (
        <Notice
          message={text('startupRestorePartial')}
          onClose={() => setClosedScopes(new Set([...closedScopes, scope]))}
        />
      )}
      <ClearingNotice />
    </div>
  );
}
