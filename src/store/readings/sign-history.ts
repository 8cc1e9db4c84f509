import { msPerDay } from '#calendar/clock-reading.ts';
import { type DaySettings, dayKeyForSettings } from '#calendar/day-keys.ts';
import { gregorianDateText } from '#calendar/gregorian.ts';
import { type DeviceZone, toZoneTime } from '#calendar/zone-clock.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from './scope-readings.ts';

const recentMs = 30 * msPerDay;
/** No day and its shifts of clocks reach farther. */
export const aroundDayMs = 2 * msPerDay;

/** All signs that may be of the instant's day: a shelf of years needn't be dated each time. */
export const signsAroundDay = (
  readings: Pick<ScopeReadings, 'ownSignsSince'>,
  instantMs: number,
): readonly SignResult[] => readings.ownSignsSince(instantMs - aroundDayMs);

/** The first of those for which the value is the greatest. */
function greatest<T, V extends number | string>(
  items: readonly T[],
  measure: (item: T) => V,
): T | undefined {
  return items.reduce<T | undefined>(
    (best, item) => (best === undefined || measure(item) > measure(best) ? item : best),
    undefined,
  );
}

/** The device's date where the zone is unknown. */
export function localIsoDateInZone(zoneId: string, instantMs: number, device: DeviceZone): string {
  return gregorianDateText(toZoneTime(instantMs, zoneId, device));
}

/** Where the user lived when the sign was cast. */
function zoneOfSign({ input }: SignResult): string {
  return input.homeTimezone || input.tzLabel;
}

function signDayKey(sign: SignResult, device: DeviceZone): string {
  const { anchorDate, instantMs } = sign.input;
  return anchorDate || localIsoDateInZone(zoneOfSign(sign), instantMs, device);
}

/** Whether today's once-a-day draw was made, by the day here or where it was made. */
export function dailyRecordCoversDate(
  signs: readonly SignResult[],
  zoneId: string,
  nowMs: number,
  device: DeviceZone,
): boolean {
  const draws = signs.filter(({ input }) => input.methodKind === 'daily');
  const latest = greatest(draws, (sign) => signDayKey(sign, device));
  if (!latest) return false;
  const covered = signDayKey(latest, device);
  return [zoneOfSign(latest), zoneId].some(
    (zone) => localIsoDateInZone(zone, nowMs, device) <= covered,
  );
}

/** The last sign cast on the day of the instant. */
export function latestSignOfDay(
  signs: readonly SignResult[],
  instantMs: number,
  settings: DaySettings,
  device: DeviceZone,
): SignResult | undefined {
  const day = dayKeyForSettings(settings, instantMs, device);
  const ofDay = signs.filter(
    ({ input }) => dayKeyForSettings(settings, input.instantMs, device) === day,
  );
  return greatest(ofDay, ({ input }) => input.instantMs);
}

/** What an earlier sign showed, so that the day's actions and questions don't repeat themselves. */
export interface ActionHistoryEntry {
  readonly instantMs: number;
  readonly actionIds: readonly string[];
  readonly easeId: string | undefined;
  readonly eveningQuestionId: string | undefined;
}

/** The signs within thirty days of an instant, before and after. */
export function recentActionHistory(
  signs: readonly SignResult[],
  nowMs: number,
): ActionHistoryEntry[] {
  return signs
    .filter(({ input }) => Math.abs(input.instantMs - nowMs) <= recentMs)
    .map(({ input: { instantMs, easeId, eveningQuestionId }, content }) => ({
      instantMs,
      actionIds: content.actions.map(({ id }) => id),
      easeId,
      eveningQuestionId,
    }));
}
