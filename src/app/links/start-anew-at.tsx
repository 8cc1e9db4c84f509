import { handOver, takeHandedOver } from '#platform/hand-over.ts';
import type { Platform } from '#platform/platform.ts';
import type { AppShell } from '#services/app-shell.ts';
import { parseDeepLink } from '#services/deep-link.ts';
import { type OpenedPage, openRoute } from '#services/routes.ts';
import { pages } from '../pages.ts';
import { tabs } from '../tabs/tabs.ts';
import { addressOfPage } from './open-link.ts';
import { askToStartAnew } from './start-anew-question.tsx';

/** Where people are, with what lies over the main page: some pages have an address. */
interface Place {
  readonly tab: string;
  readonly address?: string | undefined;
  readonly page?: OpenedPage | undefined;
}

let wanted: OpenedPage | undefined;

/** A page that is opened with nothing of what people keep. Functions are left out, as JSON does. */
const isPlain = ({ args }: OpenedPage): boolean =>
  Object.values(args).every((value) => typeof value !== 'object');

function placeAt(tab: string): Place {
  const address = wanted && addressOfPage(wanted);
  return { tab, address, page: address || !wanted || !isPlain(wanted) ? undefined : wanted };
}

/** Loads the app anew and leads to a page, or back to the main page that is open. */
export async function startAnewAt(
  page: OpenedPage | undefined,
  { isPrivate, lifecycle }: Pick<Platform, 'isPrivate' | 'lifecycle'>,
): Promise<void> {
  if (isPrivate && !(await askToStartAnew())) return;
  wanted = page;
  lifecycle.restart();
}

/** Where people were when the app loaded itself anew, they are again. */
export function returnToPlace(shell: AppShell): void {
  const place = takeHandedOver('place') as Place | undefined;
  const tab = tabs.find(({ name }) => name === place?.tab);
  if (tab) shell.currentTab.value = tab.name;
  const link = place?.address && parseDeepLink(place.address);
  // It may have been asked for on a card.
  const isPersonal = true;
  if (link) shell.requestShellNavigation({ ...link, isPersonal });
  const page = place?.page;
  if (page && page.name in pages) void openRoute(page.name, page.args as never, { isPersonal });
  handOver('place', () => placeAt(shell.currentTab.value));
}
