import { handOver, takeHandedOver } from '#platform/hand-over.ts';
import type { Platform } from '#platform/platform.ts';
import type { AppShell } from '#services/app-shell.ts';
import { parseDeepLink } from '#services/deep-link.ts';
import { tabs } from '../tabs/tabs.ts';
import { askToStartAnew } from './start-anew-question.tsx';

/** Where people are; an address leads to what lies over the main page. */
interface Place {
  readonly tab: string;
  readonly address?: string | undefined;
}

let address: string | undefined;

/** Loads the app anew and leads to an address, or back to the main page that is open. */
export async function startAnewAt(
  wanted: string | undefined,
  { isPrivate, lifecycle }: Pick<Platform, 'isPrivate' | 'lifecycle'>,
): Promise<void> {
  if (isPrivate && !(await askToStartAnew())) return;
  address = wanted;
  lifecycle.restart();
}

/** Where people were when the app loaded itself anew, they are again. */
export function returnToPlace(shell: AppShell): void {
  const place = takeHandedOver('place') as Place | undefined;
  const tab = tabs.find(({ name }) => name === place?.tab);
  if (tab) shell.currentTab.value = tab.name;
  const link = place?.address && parseDeepLink(place.address);
  // It may have been asked for on a card.
  if (link) shell.requestShellNavigation({ ...link, isPersonal: true });
  handOver('place', (): Place => ({ tab: shell.currentTab.value, address }));
}
