/*
 * Receives usage reports and daily counts, keeps them in memory and lists them on a page, newest
 * first. Each reported event is checked against the app's own telemetry rules, and one that breaks
 * them is marked instead of refused. Ids already seen are remembered, so a report sent again is
 * not listed twice.
 */
import {
  isOpenEvent,
  isStrictEvent,
  openFields,
  strictFields,
} from '../src/backend/telemetry/checked-fields.ts';
import { objectIn, objectsInText, textOf } from '../src/base/json.ts';
import type { UsageEvent, UsageFields } from '../src/base/usage-log.ts';
import {
  type ApiRequest,
  type ApiService,
  type BackendGround,
  Refusal,
} from './ground/api-service.ts';
import { bearerOf } from './ground/bearer.ts';
import { escaped } from './ground/standin-page.ts';
import { switchOf } from './ground/switch.ts';

interface Batch {
  readonly from: string;
  readonly lines: readonly string[];
}

const shownBatches = 40;

/** Whether all that it tells of is in the vocabulary. */
function isInVocabulary(name: string, props: UsageFields): boolean {
  // The cast only satisfies the type of isStrictEvent; the name may still be any text, which the
  // two checks below sort out.
  const event = name as UsageEvent;
  if (isStrictEvent(event)) return strictFields(event, props) !== undefined;
  if (!isOpenEvent(name)) return false;
  const code = textOf(props.error_code);
  const allowed = openFields(name, props, code);
  // A field that openFields leaves out or alters no longer equals what was sent, so the event
  // counts as outside the vocabulary. An event without fields passes.
  return Object.keys(props).every((field) => allowed[field] === props[field]);
}

/** Takes in what the app reports, and shows it. */
export function events({ people }: BackendGround): ApiService {
  const known = new Set<string>();
  const batches: Batch[] = [];
  const counts: string[] = [];
  const mood = switchOf('take', 'refuse');

  function take({ body, headers }: ApiRequest): undefined {
    // Comes before any id is noted, so events refused now still count as new when they are sent
    // again.
    if (mood.value === 'refuse') throw new Refusal(400, 'bad_request');
    const list = objectsInText(JSON.stringify(body.events)).filter(({ id }) => !known.has(`${id}`));
    for (const { id } of list) known.add(`${id}`);
    const isKnown = typeof people.byAccessToken(bearerOf(headers)) !== 'string';
    const who = isKnown ? 'an account' : 'a guest';
    // A report with nothing new in it leaves no empty batch on the page.
    if (list.length === 0) return undefined;
    const lines = list.map(({ name, props }) => {
      const fields = (objectIn(props) ?? {}) as UsageFields;
      const mark = isInVocabulary(`${name}`, fields) ? '' : 'NOT IN THE VOCABULARY: ';
      return `${mark}${name} ${JSON.stringify(fields)}`;
    });
    const { appVersion, locale, build } = body;
    const device = `${body.installId}`.slice(0, 8);
    batches.unshift({ from: `${device}, ${who}, ${appVersion} (${build}), ${locale}`, lines });
    // Drops the oldest from the end: the 41st batch pushes out the first. Math.min keeps a shorter
    // list from being stretched with holes.
    batches.length = Math.min(batches.length, shownBatches);
    return undefined;
  }

  return {
    name: 'events',
    switches: { eventAnswer: mood },
    openRoutes: {
      'POST /api/v2/app/events': take,
      'POST /api/v2/app/metrics'({ body }) {
        counts.unshift(JSON.stringify(body));
        return undefined;
      },
    },
    panel() {
      const items = batches.map(
        ({ from, lines }) =>
          `<li>${escaped(from)}<ul>${lines.map((line) => `<li>${escaped(line)}</li>`).join('')}</ul></li>`,
      );
      const days = counts.map((line) => `<li>${escaped(line)}</li>`);
      return `<h2>Reports</h2><ul>${items.join('')}</ul><h2>Counts of a day</h2><ul>${days.join('')}</ul>`;
    },
  };
}
