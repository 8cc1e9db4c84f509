import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { useDeviceLayout, usePostureReport } from '#ui/layout/use-device-layout.tsx';
import type { LayerStack } from '#ui/pages/layer-stack.ts';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { diagnosticsText } from './diagnostics-text.ts';
import styles from './window-diagnostics.module.css';

function WindowDiagnostics() {
  const text = useText();
  const { clipboard } = useServices().platform;
  const layout = useDeviceLayout();
  const report = usePostureReport();
  const facts = diagnosticsText({ layout, report, pixelRatio: devicePixelRatio });
  const copy = async () => {
    const isCopied = await clipboard.writeText(facts);
    showToast((words) => words(isCopied ? 'copiedNotice' : 'copyFailed'));
  };
  return (
    <SettingsPage
      title={text('windowDiagnosticsTitle')}
      actions={
        <IconButton
          icon="copy"
          label={text('copyAction')}
          testId="window-diagnostics-copy"
          onTap={() => void copy()}
        />
      }
    >
      <pre className={styles.facts} lang="en" dir="ltr" data-testid="window-diagnostics-text">
        {facts}
      </pre>
    </SettingsPage>
  );
}

/** For support: hidden behind a long press on the version. */
export function openWindowDiagnostics(stack: LayerStack): void {
  void pushAppPage(<WindowDiagnostics />, { screen: 'windowDiagnostics', stack });
}
