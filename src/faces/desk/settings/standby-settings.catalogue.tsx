/*
 * Puts three buttons on a catalogue page that lead to the settings of the desk, the widgets and
 * the live activities. The desk is opened through its route, while the other two are handed over
 * as elements and pushed directly.
 */
import type { ReactElement } from 'react';
import { openRoute } from '#services/routes.ts';
import { SampleButton } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { pushAppPage } from '#ui/pages/page-routes.tsx';
import { LiveActivityPage } from './live-activity-page.tsx';
import { WidgetPage } from './widget-page.tsx';

/**
 * Drops the result of the push, so a tap handler has nothing to wait for.
 */
const open = (page: ReactElement) =>
  void pushAppPage(page, { screen: 'settingsStandby', name: 'settings-page' });

/** Browsers have neither widgets nor live activities: nothing but this page leads to those two. */
const StandbySettingsSamples = () => (
  <main style={{ display: 'grid', gap: 12, padding: 24 }}>
    <SampleButton onTap={() => void openRoute('standby', {})}>Desk</SampleButton>
    <SampleButton onTap={() => open(<WidgetPage />)}>Widgets</SampleButton>
    <SampleButton onTap={() => open(<LiveActivityPage />)}>Live activities</SampleButton>
  </main>
);

export default {
  id: 'standby-settings',
  title: 'Standby settings',
  Component: StandbySettingsSamples,
} satisfies CataloguePage;
