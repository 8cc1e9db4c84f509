/*
 * Takes addresses from outside and opens what they point to, in two separate effects. One parses
 * incoming addresses and passes the links to the shell; the other empties the shell's pending link
 * and opens it.
 */
import { useEffect } from 'react';
import { logUsage } from '#base/usage-log.ts';
import type { LinkSource } from '#platform/app-links.ts';
import { linkTargetName, parseDeepLink } from '#services/deep-link.ts';
import { useServices } from '#services/use-services.ts';
import { openLinkTarget } from './open-link.ts';

/** Taps on notifications are counted where they are received. */
const isFromNotification = (address: string): boolean =>
  new URL(address).searchParams.get('tessavel_via') === 'push';

/** Takes in links from outside, and carries out whatever the pages or links ask for. */
export function useLinks(links: LinkSource): void {
  const { platform, shell } = useServices();

  useEffect(() => {
    const carryOut = () => {
      const link = shell.pendingLink.value;
      if (!link) return;
      // Emptied before opening, so the same link isn't carried out twice; a call caused by this
      // write ends at the check above.
      shell.pendingLink.value = undefined;
      platform.links.clearAddress();
      openLinkTarget(link, shell);
    };
    // A link may already be waiting from before the listener was there.
    carryOut();
    return shell.pendingLink.listen(carryOut);
  }, [platform, shell]);

  useEffect(
    () =>
      links.listen((address) => {
        const link = parseDeepLink(address, platform.links.origin);
        if (!link) return;
        if (!isFromNotification(address)) logUsage('link_open', { target: linkTargetName(link) });
        shell.requestShellNavigation(link);
      }),
    [links, platform, shell],
  );
}
