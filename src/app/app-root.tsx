import { useEffect } from 'react';
import type { LinkSource } from '#platform/app-links.ts';
import { useServices } from '#services/use-services.ts';
import { PageCompanion } from '#ui/pages/page-routes.tsx';
import { UiRoot } from '#ui/pages/ui-root.tsx';
import { followLifecycle, type ScopeServices } from './follow-lifecycle.ts';
import { useLinks } from './links/use-links.ts';
import { RailCompanion } from './shell/rail-companion.tsx';
import { ShellPageHost } from './shell/shell-page-host.tsx';
import { tabs } from './tabs/tabs.ts';

interface AppRootProps {
  /** Links that people follow, and taps on notifications. */
  readonly links: LinkSource;
  readonly scopeServices: ScopeServices;
}

/** The app once it has started. */
export function AppRoot({ links, scopeServices }: AppRootProps) {
  const services = useServices();
  useEffect(() => followLifecycle(services, scopeServices), [services, scopeServices]);
  useLinks(links);
  return (
    <PageCompanion value={RailCompanion}>
      <UiRoot>
        <ShellPageHost tabs={tabs} />
      </UiRoot>
    </PageCompanion>
  );
}
