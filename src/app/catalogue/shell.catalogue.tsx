import type { CataloguePage } from '#ui/catalogue-page.ts';
import { ShellPageHost } from '../shell/shell-page-host.tsx';
import { tabs } from '../tabs/tabs.ts';

const sampleTabs = tabs.map(({ load: _, ...tab }) => tab);

function ShellPage() {
  return <ShellPageHost tabs={sampleTabs} />;
}

export default { id: 'shell', title: 'Shell', Component: ShellPage } satisfies CataloguePage;
