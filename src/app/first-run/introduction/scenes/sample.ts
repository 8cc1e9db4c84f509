import { computeWithDayPicks } from '#almanac/picks/compute-with-day-picks.ts';
import { onDemand } from '#base/on-demand.ts';
import { momentSnapshotAt } from '#calendar/moment.ts';
import type { AppServices } from '#services/services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';

/** An evening in Tokyo. */
const introSampleInstant = Date.UTC(2026, 0, 20, 10);
const offsetMinutes = 540;
const zoneId = 'Asia/Tokyo';
/** With it the card is the one that the sample answer speaks of. */
const sampleId = '00000000-0000-4000-8000-000000000002';

export const introSampleMoment = onDemand(() =>
  momentSnapshotAt(introSampleInstant, offsetMinutes),
);

let sample: SignResult | undefined;
let shown: SignResult | undefined;

/**
 * What the scenes show as the card of the question in the first one. It is cast with the Chinese
 * question in every language, and shows the reader's.
 */
export function introSampleSign(services: AppServices, question: string): SignResult {
  sample ??= computeWithDayPicks(services)(
    castingRequest({
      instantMs: introSampleInstant,
      tzOffsetMinutes: offsetMinutes,
      tzLabel: zoneId,
      homeTimezone: zoneId,
      anchorDate: '2026-01-20',
      scene: 'chat',
      methodKind: 'text',
      pillarDayPolicy: 'civil_00',
      clockPolicy: 'civil',
      solarRule: 'solar-vsop87d-189/2',
      rule: 'now/1',
      layer: 2,
      seedId: sampleId,
      question: '今晚要不要表白？',
      hashRule: 'fnv1a-scalar/2',
      lunarRule: 'lunar-hko/2',
    }),
    { readings: services.readings.current, latitude: undefined },
  );
  if (shown?.input.question !== question) {
    shown = { ...sample, input: { ...sample.input, question } };
  }
  return shown;
}
