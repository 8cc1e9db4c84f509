import { openExternalUrl } from '#platform/external-url.ts';
import type { Skin } from '../skin/skins.ts';
import { showToast } from './toast.ts';

/** Opens an address outside of the app, or says that it couldn't be opened. */
export function openLink(address: string, { skin }: { readonly skin?: Skin } = {}): void {
  if (!openExternalUrl(address)) showToast((text) => text('linkOpenFailed'), { skin });
}
