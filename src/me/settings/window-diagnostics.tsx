/*
 * Shows a dialog with facts about the window's layout, posture and pixel ratio as plain text, with
 * a button that copies them. The text is put together anew at each render, so it follows the
 * layout and posture hooks while the dialog is open.
 */
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { useDeviceLayout, usePostureReport } from '#ui/layout/use-device-layout.tsx';
import { DialogCard, pushDialogRoute } from '#ui/sheets/confirm-dialog.tsx';
import { DialogButton } from '#ui/sheets/sheet-controls.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { diagnosticsText } from './diagnostics-text.ts';
import styles from './window-diagnostics.module.css';

function WindowDiagnostics() {
  const text = useText();
  const { clipboard } = useServices().platform;
  const layout = useDeviceLayout();
  const report = usePostureReport();
  // One string serves both the dialog and the clipboard, so what is pasted is what was on the
  // screen. The pixel ratio is merely read here: a change of it alone draws nothing anew.
  const facts = diagnosticsText({ layout, report, pixelRatio: devicePixelRatio });
  const copy = async () => {
    // The outcome comes back as a boolean, and a toast tells of either one.
    const isCopied = await clipboard.writeText(facts);
    showToast((words) => words(isCopied ? 'copiedNotice' : 'copyFailed'));
  };
  return (
    <DialogCard
      title={text('windowDiagnosticsTitle')}
      testId="window-diagnostics-dialog"
      buttons={
        <>
          <IconButton
            icon="copy"
            size={20}
            className={styles.copy}
            label={text('copyAction')}
            testId="window-diagnostics-copy"
            onTap={() => void copy()}
          />
          <DialogButton color="var(--sheet-secondary-text)" testId="window-diagnostics-close">
            {text('closeAction')}
          </DialogButton>
        </>
      }
    >
      <pre className={styles.facts} lang="en" dir="ltr" data-testid="window-diagnostics-text">
        {facts}
      </pre>
    </DialogCard>
  );
}

/** For support: hidden behind a long press on the version. */
export function openWindowDiagnostics(): void {
  // Nobody waits for the dialog to close, as it has no answer to give.
  void pushDialogRoute(<WindowDiagnostics />, { screen: 'windowDiagnostics' });
}
