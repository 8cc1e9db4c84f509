/*
 * Checks the way from a tapped notification to a link, once through NotificationTaps inside the
 * app and once through addressOfTap, which builds an address on the app’s own origin. Stats, usage
 * sink and inbox all write into one list, so a single comparison covers both what is told and in
 * which order. Links go into a second list, which stays empty when a tap leads nowhere.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { TouchpointStats } from '#backend/telemetry/touchpoint-stats.ts';
import { addUsageSink } from '#base/usage-log.ts';
import { addressOfTap } from '#platform/notice-tap.ts';
import { NotificationTaps } from './notification-taps.ts';

const origin = 'https://tessavel.example';

function openTaps() {
  const told: string[] = [];
  // What addUsageSink returns runs when the test ends; a sink left in place would go on writing
  // into the list of a finished test.
  onTestFinished(
    addUsageSink((event, fields) => {
      told.push(`${event} ${fields.target}`);
    }),
  );
  const taps = new NotificationTaps({
    stats: { countOutcome: (name: string) => told.push(name) } as unknown as TouchpointStats,
    inbox: {
      // It pushes before its first await, so the entry stands in the list as soon as the call
      // returns.
      async markReadByReminder(id) {
        told.push(`read ${id}`);
      },
    },
  });
  const links: string[] = [];
  return { taps, told, links, listen: () => taps.listen((link) => links.push(link)) };
}

test.each([
  [
    { u: 'tessavel://atlas/term/4?section=pentads', i: 'term:2026-4' },
    ['notification', 'push_open term', 'read term:2026-4'],
    'tessavel://atlas/term/4?section=pentads&tessavel_via=push',
  ],
  [
    { u: 'tessavel://dial?tessavel_via=mail' },
    ['notification', 'push_open dial'],
    'tessavel://dial?tessavel_via=push',
  ],
  [{ i: 'spring-walk' }, ['notification', 'push_open none', 'read spring-walk'], undefined],
  [{ u: 'https://elsewhere.example/' }, ['notification', 'push_open none'], undefined],
  [{ u: 7 }, [], undefined],
  [['u'], [], undefined],
])('a tap on %j', (payload, expected, link) => {
  // Payloads such as `{ u: 7 }` and `['u']` are refused with a warning, which would only clutter
  // the output.
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { taps, told, links, listen } = openTaps();
  // The tap comes before anybody listens, so an expected link must have waited in the queue until
  // the next line.
  taps.handleTap({ payload: JSON.stringify(payload), hasOpenedApp: false });
  listen();
  expect(told).toEqual(expected);
  expect(links).toEqual(link ? [link] : []);
});

test('an app that was opened for a tap is there already', () => {
  const { taps, told, links, listen } = openTaps();
  listen();
  taps.handleTap({ payload: '{"u":"tessavel://dial"}', hasOpenedApp: true });
  expect(told).toEqual(['notification', 'push_open dial']);
  expect(links).toEqual([]);
});

test.each([
  ['tessavel://atlas/term/4?section=pentads', '/atlas/term/4?section=pentads&'],
  ['tessavel:////elsewhere.example/x', '/elsewhere.example/x?'],
  ['https://elsewhere.example/x', '/dial?'],
  [undefined, '/dial?'],
])('the worker opens %s on the app’s own address', (u, place) => {
  // JSON.stringify leaves out a `u` that is undefined, so the last case sends `{}` and ends on the
  // dial.
  const address = new URL(addressOfTap(JSON.stringify({ u }), origin));
  expect(address.origin).toBe(origin);
  // Leading slashes are folded into one, so the case with four slashes passes however many of them
  // the path keeps; the origin shows that the other host was not taken over.
  expect(address.pathname.replace(/^\/+/, '/') + address.search).toContain(
    `${place}tessavel_via=push&tessavel_tap=`,
  );
});
