/*
 * Turns the payload of a tapped notification into a link for the app’s listener and counts the tap
 * on the way. handleTap checks the fields and passes them to #follow, which reports the tap, has
 * the letter marked as read and then hands the link on. Links that find no listener are queued and
 * delivered in order by the next call of listen.
 */
import type { TouchpointStats } from '#backend/telemetry/touchpoint-stats.ts';
import { objectInText } from '#base/json.ts';
import { logUsage } from '#base/usage-log.ts';
import type { LinkSource } from '#platform/app-links.ts';
import { markAsPushed } from '#platform/notice-tap.ts';
import type { NoticeTap } from '#platform/notifications.ts';
import { linkTargetName, parseDeepLink } from '#services/deep-link.ts';
import type { InboxStore } from '#store/inbox/inbox-store.ts';

interface TapParts {
  readonly stats: TouchpointStats;
  readonly inbox: Pick<InboxStore, 'markReadByReminder'>;
}

/**
 * A missing field passes as undefined, but any other type, null included, throws. Since both
 * fields are read before #follow runs, a malformed payload is dropped without being counted.
 */
function textIn(fields: Readonly<Record<string, unknown>>, name: string): string | undefined {
  const value = fields[name];
  if (value !== undefined && typeof value !== 'string') throw new TypeError(`"${name}" is no text`);
  return value;
}

/** Makes links of tapped notifications. Those from before anybody listens wait. */
export class NotificationTaps implements LinkSource {
  readonly #parts: TapParts;
  readonly #waiting: string[] = [];
  #onLink: ((address: string) => void) | undefined;

  constructor(parts: TapParts) {
    this.#parts = parts;
  }

  listen(onLink: (address: string) => void): () => void {
    this.#onLink = onLink;
    // splice empties the queue before the first link goes out, so a later listen does not deliver
    // the same links again.
    for (const address of this.#waiting.splice(0)) onLink(address);
    return () => {
      this.#onLink = undefined;
    };
  }

  handleTap({ payload, hasOpenedApp }: NoticeTap): void {
    try {
      const fields = objectInText(payload);
      if (!fields) throw new TypeError('It is no object');
      this.#follow(textIn(fields, 'u'), textIn(fields, 'i'), hasOpenedApp);
    } catch (error) {
      console.warn(`notification tap ignored: ${error}`);
    }
  }

  #follow(address: string | undefined, letterId: string | undefined, isFollowed: boolean): void {
    const { stats, inbox } = this.#parts;
    // An address that gives no target is still counted, as `none`; only its link is dropped.
    const target = address === undefined ? undefined : parseDeepLink(address);
    stats.countOutcome('notification', 'tapped');
    logUsage('push_open', { target: target ? linkTargetName(target) : 'none' });
    // Nobody waits for the inbox: if marking fails, that is a warning, and the link is followed
    // all the same.
    if (letterId !== undefined)
      inbox
        .markReadByReminder(letterId)
        .catch((error) => console.warn(`A letter was not marked as read: ${error}`));
    // A tap that opened the app has already brought it to its place; passing the link on would
    // follow it twice.
    if (!target || isFollowed) return;
    // A target exists only where there was an address, hence the `!`. A mark that is there already
    // is replaced: `tessavel_via=mail` becomes `tessavel_via=push`.
    const link = markAsPushed(new URL(address!)).href;
    if (this.#onLink) this.#onLink(link);
    else this.#waiting.push(link);
  }
}
