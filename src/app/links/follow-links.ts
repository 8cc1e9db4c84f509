/*
 * Passes links from outside to the shell and opens whichever link is pending there, so links asked
 * for by pages take the same way. A link that comes during the introduction stays pending until
 * that is over.
 */
import { attributionIn } from '#backend/telemetry/attribution.ts';
import { logUsage, type UsageWord } from '#base/usage-log.ts';
import type { LinkSource } from '#platform/app-links.ts';
import { linkTargetName, parseDeepLink } from '#services/deep-link.ts';
import type { AppServices } from '#services/services.ts';
import { openLinkTarget } from './open-link.ts';

/** Taps on notifications are counted where they are received. */
const isFromNotification = (address: string): boolean =>
  new URL(address).searchParams.get('tessavel_via') === 'push';

function logLink(address: string, target: UsageWord<'link_open', 'target'>): void {
  const attribution = attributionIn(new URL(address).searchParams);
  const ref = attribution.utm_source as UsageWord<'link_open', 'ref'>;
  logUsage('link_open', { target, ref, ...attribution });
}

/** Takes in links from outside, and leads to wherever they or the pages ask for. */
export function followLinks(links: LinkSource, services: AppServices): void {
  const { platform, shell } = services;
  const go = () => {
    const link = shell.pendingLink.value;
    if (!link || shell.isIntroducing.value) return;
    // Emptied before the target opens, so if this calls `go` again, it finds no link and returns.
    shell.pendingLink.value = undefined;
    platform.links.clearAddress();
    openLinkTarget(link, services);
  };
  shell.pendingLink.listen(go);
  // The end of the introduction brings no new link, so it needs a listener of its own.
  shell.isIntroducing.listen(go);

  links.listen((address) => {
    const link = parseDeepLink(address, platform.links.origin);
    // An address that cannot be parsed is neither logged nor followed.
    if (!link) return;
    if (!isFromNotification(address)) logLink(address, linkTargetName(link));
    shell.requestShellNavigation(link);
  });
}
