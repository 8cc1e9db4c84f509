/*
 * Computes a fixed set of sample signs from wall-clock times, read in the device's zone. The
 * results are kept in the module and computed again only when the zone's offsets at those times
 * differ.
 */
import { type ClockReading, readingOn } from '#calendar/clock-reading.ts';
import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';
import { type CastingRequest, castingRequest } from './casting-request.ts';
import { SignEngine } from './sign-engine.ts';
import type { SignResult } from './sign-result.ts';

const examples: readonly {
  readonly local: ClockReading;
  readonly request: Partial<CastingRequest>;
}[] = [
  {
    local: readingOn({ year: 2026, month: 9, day: 22 }, 8, 30),
    request: {
      scene: 'family',
      focus: ['rest', 'discover'],
      conditions: ['child', 'companion', 'outdoor'],
      place: '郊外山径',
      companion: '家人',
    },
  },
  {
    local: readingOn({ year: 2026, month: 9, day: 20 }, 8, 0),
    request: { scene: 'daily', focus: ['clarify'], conditions: ['tools'], place: '案头' },
  },
  {
    local: readingOn({ year: 2026, month: 9, day: 15 }, 15, 0),
    request: {
      scene: 'travel',
      focus: ['discover'],
      conditions: ['outdoor'],
      place: '河边',
      companion: '友人',
    },
  },
];

/**
 * Holds the latest set only; a change of offsets replaces it.
 */
let computed: { readonly offsets: string; readonly signs: readonly SignResult[] } | undefined;

/** Three signs for a shelf without any, cast at these times wherever the device is. */
export function exampleSigns(device: DeviceZone): SignResult[] {
  const clock = new ZoneClock('', device);
  const requests = examples.map(({ local, request }) => {
    // The instant must come first, because the offset is looked up at that instant and may differ
    // between dates.
    const instantMs = clock.fromLocal(local);
    const tzOffsetMinutes = clock.offsetMinutesAt(instantMs);
    return castingRequest({ ...request, instantMs, tzOffsetMinutes });
  });
  // At eight hours ahead of UTC this is "480/480/480". Another zone with the same offsets reuses
  // the signs.
  const offsets = requests.map((request) => request.tzOffsetMinutes).join('/');
  if (computed?.offsets !== offsets) {
    computed = { offsets, signs: requests.map((request) => SignEngine.compute(request)) };
  }
  // A fresh array each time, so a caller that sorts or trims its list leaves the kept one whole;
  // the signs in it are shared.
  return [...computed.signs];
}
