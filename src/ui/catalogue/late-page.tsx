/*
 * Shows the sheet samples alone on a settings page of their own.
 */
import { SettingsPage } from '../controls/settings/settings-page.tsx';
import { SheetSamples } from './sample-sheets.tsx';

export function LatePage() {
  return (
    <SettingsPage title="Loaded when first opened">
      <SheetSamples />
    </SettingsPage>
  );
}
