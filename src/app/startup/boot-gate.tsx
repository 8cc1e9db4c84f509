import { Component, type ReactNode, useCallback, useEffect, useState } from 'react';
import { tellCaughtError } from '#base/caught-errors.ts';
import { logUsage } from '#base/usage-log.ts';
import { onReturn } from '#platform/on-return.ts';
import type { Platform } from '#platform/platform.ts';
import { startIsOver } from '#platform/spare-time.ts';
import { useListenable } from '#ui/use-value.ts';
import { BootScreen } from './boot-screen.tsx';
import { coldStartBucket } from './cold-start.ts';
import type { StartupProgress } from './startup-progress.ts';

interface BootGateProps {
  readonly platform: Platform;
  readonly progress: StartupProgress;
  /** The start-up task; it is run once, after the first frame, and gives the view to show. */
  readonly start: () => Promise<ReactNode>;
  /** How long it may take before people are told. */
  readonly limitMs: number;
}

/** Shows the boot screen until the app has started, and then the app. */
export function BootGate({ platform, progress, start, limitMs }: BootGateProps) {
  const [view, setView] = useState<ReactNode>();
  const [noticeShown, setNoticeShown] = useState(false);
  useListenable(progress);

  const fail = useCallback(
    (error: unknown) => {
      progress.recordFailure(error);
      console.error(`Startup failed: ${progress.reportJson}`);
      // Where the start hasn't come to the data, there is nothing to leave in good order.
      platform.soleUse.onAsked(async () => {});
    },
    [platform, progress],
  );
  useEffect(() => {
    start().then(setView, fail);
  }, [start, fail]);

  // While people are asked something, the clock stands still.
  const isOpenElsewhere = progress.takeOver !== undefined;
  const isUnderWay = view === undefined && !progress.failed && !isOpenElsewhere;
  useEffect(() => {
    if (!isUnderWay) return;
    const timer = setTimeout(() => setNoticeShown(true), limitMs);
    return () => clearTimeout(timer);
  }, [isUnderWay, limitMs]);

  // A phone brings the page back as it was left, so reopening the app would change nothing. What was
  // lost on the way comes once there is a network again.
  useEffect(() => {
    const beginAnew = () => {
      if (progress.failed) platform.lifecycle.restart();
    };
    return onReturn(beginAnew, platform);
  }, [platform, progress]);

  useEffect(() => {
    if (view === undefined) return;
    // The page's clock began when the app was opened.
    const frame = requestAnimationFrame(() => {
      performance.mark('first screen');
      logUsage('app_perf', {
        phase: 'cold_start',
        ms_bucket: coldStartBucket(performance.now()),
      });
      startIsOver();
    });
    return () => cancelAnimationFrame(frame);
  }, [view]);

  if (view !== undefined && !isOpenElsewhere && !progress.failed)
    return <AppBoundary onFailure={fail}>{view}</AppBoundary>;
  return <BootScreen {...{ platform, progress, noticeShown }} />;
}

interface AppBoundaryProps {
  readonly onFailure: (error: unknown) => void;
  readonly children: ReactNode;
}

/** What fails outside of all pages ends the app as if it had not started. */
class AppBoundary extends Component<AppBoundaryProps, { readonly failed: boolean }> {
  override state = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });

  override componentDidCatch(error: unknown): void {
    tellCaughtError(error, { isFatal: true });
    this.props.onFailure(error);
  }

  override render(): ReactNode {
    return this.state.failed ? null : this.props.children;
  }
}
