/*
 * Puts notices above the app and tells the app how much room they take. The measured height of the
 * notices goes into the top padding of the window data that the children receive, so pages move
 * down without knowing why. Which notices stand is decided from the platform, the storage and the
 * settings of the current scope.
 */
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import type { StorageService } from '#store/database/storage-service.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData, type WindowData, WindowScope } from '#ui/layout/window-data.tsx';
import { useValue } from '#ui/use-value.ts';
import { ClearingNotice } from './clearing-notice.tsx';
import { Notice } from './notice.tsx';
import styles from './startup-notices.module.css';

interface StartupNoticesProps {
  readonly storage: StorageService;
  readonly children: ReactNode;
}

/** What there is to say of what is kept stands above the app, which makes room for it. */
export function StartupNotices({ storage, children }: StartupNoticesProps) {
  const [notices, size] = useSize<HTMLDivElement>();
  const window = useWindowData();
  // Nothing is measured before the first layout, which counts as no height.
  const height = size?.height ?? 0;
  // Keeps the same object until the window or the height changes, so that other renders hand the
  // children nothing new.
  const below = useMemo(() => windowBelow(window, height), [window, height]);
  return (
    <>
      <div
        ref={notices}
        className={styles.notices}
        role="status"
        // Beside a phone's keys there is hardly room for what is written.
        hidden={window.isKeyboardVisible}
      >
        <Notices storage={storage} />
      </div>
      <WindowScope window={below}>{children}</WindowScope>
    </>
  );
}

/** Pages keep clear of notices as of a camera. */
function windowBelow(window: WindowData, noticesHeight: number): WindowData {
  // Without notices the window is passed on as it is. Otherwise a top padding of 40 and notices 60
  // high give 100.
  if (noticesHeight === 0) return window;
  const top = window.padding.top + noticesHeight;
  return { ...window, padding: { ...window.padding, top } };
}

function Notices({ storage }: { readonly storage: StorageService }) {
  const { platform, settings } = useServices();
  const text = useText();
  const scope = useValue(settings.scopeNotifier);
  // Closing is remembered for each scope, so another account still gets its own notice. A new set
  // is made each time because React ignores a state that is the same object.
  const [closedScopes, setClosedScopes] = useState<ReadonlySet<string>>(new Set());
  const [hasLost, setHasLost] = useState(false);
  // Read from the platform once, as the first state; closing it lasts as long as this component is
  // mounted.
  const [isBrief, setBrief] = useState(platform.isPrivate);
  useEffect(() => {
    // If the question fails, no loss is claimed.
    storage.hasLossNotice().then(setHasLost, () => {});
  }, [storage]);

  function closeLoss(): void {
    // Hidden at once, without waiting for the storage.
    setHasLost(false);
    // Where that fails, the next start tells of it once more.
    storage.closeLossNotice().catch(() => {});
  }

  return (
    <>
      {isBrief && <Notice message={text('nothingStaysHere')} onClose={() => setBrief(false)} />}
      {hasLost && <Notice message={text('keptWithLoss')} onClose={closeLoss} />}
      {settings.isScopeBlocked(scope) && !closedScopes.has(scope) && (
        <Notice
          message={text('startupRestorePartial')}
          onClose={() => setClosedScopes(new Set([...closedScopes, scope]))}
        />
      )}
      <ClearingNotice />
    </>
  );
}
