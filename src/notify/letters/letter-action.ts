import type { FixedMessageKey } from '#l10n/text.ts';
import { openExternalUrl } from '#platform/external-url.ts';
import { parseDeepLink } from '#services/deep-link.ts';
import type { AppServices } from '#services/services.ts';
import type { Touchpoints } from '#services/touchpoints/touchpoints.ts';
import { startUpdate } from '#services/touchpoints/update-nudge.tsx';
import type { InboxMessage } from '#store/inbox/inbox-message.ts';

/** What the letter's button says; nothing where there is nowhere to go. */
export function actionLabelOf(
  { kind, deepLink }: InboxMessage,
  hasUpdate: boolean,
): FixedMessageKey | undefined {
  if (kind === 'reply') return hasUpdate ? 'updateNow' : undefined;
  if (!deepLink) return undefined;
  return kind === 'term' ? 'pentadLibraryLink' : 'viewLinkAction';
}

/** To be called within the tap. A page for updates may be offered; else the app gets its own. */
function openUpdateLink(touchpoints: Touchpoints): void {
  const { storeUrl, apkUrl } = touchpoints.manifest.platformStatus.value;
  const address = storeUrl ?? apkUrl;
  if (address === undefined || !openExternalUrl(address)) void startUpdate(touchpoints);
}

/** Goes where the letter leads. */
export function openInboxEntry(
  { kind, deepLink = '' }: InboxMessage,
  { shell, touchpoints }: Pick<AppServices, 'shell' | 'touchpoints'>,
): void {
  if (kind === 'reply') {
    if (touchpoints) openUpdateLink(touchpoints);
    return;
  }
  const link = parseDeepLink(deepLink);
  if (link) shell.requestShellNavigation(link);
}
