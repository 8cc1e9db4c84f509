/*
 * Runs the real shell with its real list of tabs, but with a sample page inside each of them.
 */
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { ShellPageHost } from '../shell/shell-page-host.tsx';
import { tabs } from '../tabs/tabs.ts';
import { SampleTab } from './sample-tab.tsx';

const sampleTabs = tabs.map((tab) => ({
  ...tab,
  // Keeps the shape of a dynamic import, a promise of a module with a `default` component.
  load: async () => ({ default: () => <SampleTab tab={tab} /> }),
}));

function ShellPage() {
  return <ShellPageHost tabs={sampleTabs} />;
}

export default { id: 'shell', title: 'Shell', Component: ShellPage } satisfies CataloguePage;
