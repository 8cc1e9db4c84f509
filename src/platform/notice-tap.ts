import { objectInText, textOf } from '#base/json.ts';
import { urlIn } from '#base/url-in.ts';

/** What the worker says to all tabs. The one that runs the app answers. */
export interface TapMessage {
  readonly tappedNotice: string;
}

/** Where the payload stands in an address at which the worker opens the app. */
export const tapField = 'tessavel_tap';

/** Whoever follows such a link knows that it was counted as a tap. */
export function markAsPushed(link: URL): URL {
  const marked = new URL(link);
  marked.searchParams.set('tessavel_via', 'push');
  return marked;
}

/** The address, on the app's own, of the place to which a notification leads. */
export function addressOfTap(payload: string, origin: string): string {
  const link = textOf(objectInText(payload)?.u) ?? '';
  const { protocol, hostname, pathname, search } = urlIn(link) ?? new URL('tessavel://dial');
  const address = markAsPushed(new URL(search, origin));
  address.pathname = protocol === 'tessavel:' ? hostname + pathname : 'dial';
  address.searchParams.set(tapField, payload);
  return address.href;
}
