/*
 * Puts the samples of pages, sheets, controls and motion on one settings page and offers it to the
 * development catalogue as an entry.
 */
import type { CataloguePage } from '../catalogue-page.ts';
import { SettingsPage } from '../controls/settings/settings-page.tsx';
import { ButtonSamples, DrawingSamples, RowSamples, SealSamples } from './sample-controls.tsx';
import { GestureSamples, LayoutSamples, MotionSamples } from './sample-motion.tsx';
import { PageSamples } from './sample-pages.tsx';
import { SheetSamples, ToastSamples } from './sample-sheets.tsx';

function KitPage() {
  return (
    <SettingsPage title="Kit">
      <PageSamples />
      <SheetSamples />
      <ToastSamples />
      <LayoutSamples />
      <ButtonSamples />
      <RowSamples />
      <SealSamples />
      <MotionSamples />
      <GestureSamples />
      <DrawingSamples />
    </SettingsPage>
  );
}

/**
 * `satisfies` has the compiler check the entry's shape here, where a missing field would otherwise
 * go unnoticed.
 */
export default { id: 'kit', title: 'Kit', Component: KitPage } satisfies CataloguePage;
