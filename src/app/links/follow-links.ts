import { logUsage } from '#base/usage-log.ts';
import type { LinkSource } from '#platform/app-links.ts';
import { linkTargetName, parseDeepLink } from '#services/deep-link.ts';
import type { AppServices } from '#services/services.ts';
import { openLinkTarget } from './open-link.ts';

/** Taps on notifications are counted where they are received. */
const isFromNotification = (address: string): boolean =>
  new URL(address).searchParams.get('tessavel_via') === 'push';

/** Takes in links from outside, and leads to wherever they or the pages ask for. */
export function followLinks(links: LinkSource, services: AppServices): void {
  const { platform, shell } = services;
  shell.pendingLink.listen(() => {
    const link = shell.pendingLink.value;
    if (!link) return;
    shell.pendingLink.value = undefined;
    platform.links.clearAddress();
    openLinkTarget(link, services);
  });

  links.listen((address) => {
    const link = parseDeepLink(address, platform.links.origin);
    if (!link) return;
    if (!isFromNotification(address)) logUsage('link_open', { target: linkTargetName(link) });
    shell.requestShellNavigation(link);
  });
}
