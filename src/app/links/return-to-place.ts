import { handOver, takeHandedOver } from '#platform/hand-over.ts';
import type { AppShell } from '#services/app-shell.ts';
import { tabs } from '../tabs/tabs.ts';

interface Place {
  readonly tab: string;
}

/** Where people were when the app had to load itself anew, they are again. */
export function returnToPlace(shell: AppShell): void {
  const place = takeHandedOver('place') as Place | undefined;
  const tab = tabs.find(({ name }) => name === place?.tab);
  if (tab) shell.currentTab.value = tab.name;
  handOver('place', (): Place => ({ tab: shell.currentTab.value }));
}
