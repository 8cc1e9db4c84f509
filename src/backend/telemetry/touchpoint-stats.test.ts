/*
 * Plays several starts of the app, a day apart, on one store of preferences, and checks which
 * counts reach a fake backend. Each start builds new stats and a new logger, so only what was
 * stored carries over, both the counts and the switch for usage reports.
 */
import { expect, test } from 'vitest';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { Http } from '#platform/http.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { TelemetryLogger } from './telemetry-logger.ts';
import { noVendorSink } from './telemetry-sink.ts';
import { TouchpointStats } from './touchpoint-stats.ts';

/** A phone on which the app is started once a day. */
function phone() {
  const preferences = memoryPreferences();
  const sent: unknown[] = [];
  const http: Http = {
    async send({ body }) {
      sent.push(JSON.parse(String(body)).counts);
      return { status: 204, header: () => undefined, body: new Uint8Array() };
    },
    open: () => Promise.reject(new Error('no streams')),
  };
  let nowMs = Date.UTC(2026, 2, 25, 8);
  const device = { clock: { now: () => nowMs }, zone: { offsetMinutesAt: () => 0 } as never };
  const start = async () => {
    // The clock moves first, so what the previous start counted belongs to a day that is over and
    // may be sent.
    nowMs += msPerDay;
    const app = { version: '1.2.3', buildNumber: 45 };
    const parts = { http, preferences, device, app, languageTag: () => 'en' };
    const stats = new TouchpointStats({ address: 'https://api.example/', ...parts });
    const logger = new TelemetryLogger({
      preferences,
      device,
      sink: noVendorSink,
      isAllowed: true,
    });
    // Following comes before the upload: a logger whose reports are off then clears the counts
    // before any could be sent.
    stats.follow(logger);
    await stats.upload();
    return { stats, logger };
  };
  return { sent, start };
}

test('nothing is counted while usage reports are off, and what waits is never sent', async () => {
  const { sent, start } = phone();
  const first = await start();
  first.stats.countOutcome('inbox', 'shown');
  const second = await start();
  expect(sent).toEqual([[{ point: 'inbox', action: 'shown', n: 1 }]]);

  second.stats.countOutcome('inbox', 'tapped');
  // The switch notifies the stats, which forget the tap counted just before; the dismissal after
  // it isn't counted at all.
  await second.logger.setAnalyticsEnabled(false);
  second.stats.countOutcome('inbox', 'dismissed');
  const third = await start();
  // The third logger reads the stored choice, so reports are still off here without another
  // switch.
  third.stats.countOutcome('feedback', 'tapped');
  await third.logger.setAnalyticsEnabled(true);
  third.stats.countOutcome('notification', 'tapped');
  await start();
  // The first request was checked above; of all that came later only the outcome counted after
  // switching on again is left.
  expect(sent.slice(1)).toEqual([[{ point: 'notification', action: 'tapped', n: 1 }]]);
});
