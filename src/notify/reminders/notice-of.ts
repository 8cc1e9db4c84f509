import type { PlannedNotice } from '#platform/planned-notices.ts';
import icon from '../../../assets/brand/icon-192.png?url&no-inline';
import badge from '../../../assets/icons/notification.png?url&no-inline';
import type { Planned } from './plan-reminders.ts';

/** What a tap hands back: where it leads, and the letter that it counts as reading. */
const encodeNotificationPayload = ({ deepLink, inboxId }: Planned): string =>
  JSON.stringify({ u: deepLink, i: inboxId });

export const noticeOf = (planned: Planned): PlannedNotice => {
  const { id, kind, when, until, title, body } = planned;
  const payload = encodeNotificationPayload(planned);
  // Whoever chooses another time for the day's card wants to hear of it then, too.
  const occasion = kind === 'daily' ? `${id} ${when}` : `${id}`;
  return { id, occasion, when, until, title, body, icon, badge, payload };
};
