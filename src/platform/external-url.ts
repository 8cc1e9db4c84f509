import { urlIn } from '#base/url-in.ts';

/** Web pages, phone numbers and the App Store. */
const openedSchemes = ['https:', 'tel:', 'itms-apps:'];

/**
 * Opens an address outside of the app, and tells whether that worked. Call it within the tap:
 * later, browsers take it for an unwanted window.
 */
export function openExternalUrl(address: string): boolean {
  const { protocol = '', href = '' } = urlIn(address) ?? {};
  if (!openedSchemes.includes(protocol)) return false;
  if (protocol !== 'https:') {
    location.href = href;
    return true;
  }
  const opened = window.open(href, '_blank');
  if (opened) opened.opener = null;
  return opened !== null;
}
