/*
 * Shows the switches for usage analytics and crash reports. Their state lives in `telemetry`: a
 * tap asks it for the change, and its notice draws the rows again with what it then allows. A
 * change that was kept is also written to the usage log.
 */
import { logSettingChange } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import { SettingsSwitchRow } from '#ui/controls/settings/settings-rows.tsx';
import { useListenable } from '#ui/use-value.ts';

/** What the app may tell its makers. A choice that can't be stored holds until the app is closed. */
export function PrivacyRows() {
  const { telemetry } = useServices();
  const text = useText();
  // The getters below are plain reads, so without this the switches would not move after a tap.
  useListenable(telemetry);
  const switchAnalytics = async (isOn: boolean) => {
    // The log comes after the change and depends on its success, so a choice that was not stored
    // leaves no entry.
    if (await keepChange(telemetry.setAnalyticsEnabled(isOn)))
      logSettingChange('analytics', isOn ? 'on' : 'off');
  };
  const switchCrashReports = async (isOn: boolean) => {
    if (await keepChange(telemetry.setCrashReporting(isOn)))
      logSettingChange('crash_reports', isOn ? 'on' : 'off');
  };
  // The second switch is there only where `telemetry` takes errors at all.
  return (
    <>
      <SettingsSwitchRow
        title={text('privacyUsageAnalytics')}
        subtitle={text('privacyUsageNote')}
        value={telemetry.analyticsAllowed}
        testId="usage-analytics"
        onChanged={(isOn) => void switchAnalytics(isOn)}
      />
      {telemetry.takesErrors && (
        <SettingsSwitchRow
          title={text('privacyCrashReports')}
          subtitle={text('privacyCrashNote')}
          value={telemetry.crashReportsAllowed}
          testId="crash-reports"
          onChanged={(isOn) => void switchCrashReports(isOn)}
        />
      )}
    </>
  );
}
