/*
 * Nests the page host with its tabs inside the first run and the UI root, while the must-update
 * gate stands beside that root, outside the first run.
 */
import { MustUpdateGate } from '#notify/news/must-update.tsx';
import { PageCompanion } from '#ui/pages/page-routes.tsx';
import { UiRoot } from '#ui/pages/ui-root.tsx';
import { FirstRun } from './first-run/first-run.tsx';
import { RailCompanion } from './shell/rail-companion.tsx';
import { ShellPageHost } from './shell/shell-page-host.tsx';
import { tabs } from './tabs/tabs.ts';

/** The app once it has started. */
export function AppRoot() {
  return (
    <PageCompanion value={RailCompanion}>
      <UiRoot>
        <FirstRun>
          <ShellPageHost tabs={tabs} />
        </FirstRun>
      </UiRoot>
      <MustUpdateGate />
    </PageCompanion>
  );
}
