/*
 * Catches what a page throws while React draws it and shows a notice in its place, with buttons to
 * try again, to copy a report and, where there is a way out, to close. The error is kept in the
 * boundary's state, and clearing it draws the children anew.
 */
import { Component, type ReactNode } from 'react';
import { tellCaughtError } from '#base/caught-errors.ts';
import { startupFailureSummary } from '#base/startup-failure.ts';
import { useText } from '#l10n/use-text.tsx';
import { browserClipboard } from '#platform/clipboard.ts';
import { showToast } from '../sheets/toast.ts';
import { PageNotice } from './page-notice.tsx';
import type { ScreenId } from './screen-id.ts';

interface FailureBoundaryProps {
  readonly screen: ScreenId;
  /** The way out, where the page itself would have had one. */
  readonly onClose?: (() => void) | undefined;
  readonly children: ReactNode;
}

interface FailureState {
  /**
   * The error sits in an object of its own, so that even a thrown `undefined` counts as a failure.
   */
  readonly failure?: { readonly error: unknown } | undefined;
}

/** What fails while a page is drawn takes that page alone, and can be tried again. */
export class FailureBoundary extends Component<FailureBoundaryProps, FailureState> {
  override state: FailureState = {};

  static getDerivedStateFromError = (error: unknown): FailureState => ({ failure: { error } });

  /**
   * React may repeat a render, so telling of the error waits for this call, which comes once the
   * notice is in place.
   */
  override componentDidCatch(error: unknown): void {
    tellCaughtError(error);
  }

  override render(): ReactNode {
    const { failure } = this.state;
    if (!failure) return this.props.children;
    const { screen, onClose } = this.props;
    // If the children throw again, the notice simply returns with the new error.
    const tryAgain = () => this.setState({ failure: undefined });
    return <PageFailure {...{ screen, onClose, tryAgain, error: failure.error }} />;
  }
}

interface PageFailureProps extends Pick<FailureBoundaryProps, 'screen' | 'onClose'> {
  readonly error: unknown;
  readonly tryAgain: () => void;
}

function PageFailure({ screen, error, tryAgain, onClose }: PageFailureProps) {
  const text = useText();
  const copyDiagnostics = async () => {
    const report = { version: 1, screen, error: startupFailureSummary(error) };
    // The notice appears only when the clipboard reports success.
    if (await browserClipboard.writeText(JSON.stringify(report))) showToast(text('copiedNotice'));
  };
  const actions = [
    { label: text('tryAgainButton'), onTap: tryAgain },
    { label: text('startupCopyDiagnostics'), onTap: copyDiagnostics },
  ];
  if (onClose) actions.push({ label: text('closeAction'), onTap: onClose });
  return <PageNotice message={text('pageFailedMessage')} actions={actions} />;
}
