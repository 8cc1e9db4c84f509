/*
 * Composes the line of facts at the head of a reading from the sign's year, lunar date, double
 * hour, method and place. Parts that do not apply yield false or undefined and go to the joiner as
 * they are, so the order of the array is the order on the page.
 */
import { isNearHourBoundary } from '#calendar/double-hours.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { localizedDoubleHourName } from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { usesApparentSolarTime } from '#place/location/solar-observer.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { keptMethodLabel } from '#signs/words/cast-method-label.ts';
import { fromToText, signYearText } from '#signs/words/sign-texts.ts';
import { localizedOriginLine } from './origin-line.ts';

/**
 * The warning is for hours reckoned by the sun; by any other clock the check stops at its first
 * condition.
 */
const isNearBoundary = ({ input }: SignResult): boolean =>
  usesApparentSolarTime(input) &&
  isNearHourBoundary(input.instantMs, input.tzOffsetMinutes, input.solarDeltaSeconds);

/** Personal signs tell further down what they were drawn from. */
function methodText(text: Text, sign: SignResult): string | undefined {
  if (localizedOriginLine(text, sign)) return undefined;
  // A daily label stands as it is, while other methods are set into a phrase. A missing label
  // stays missing.
  const method = keptMethodLabel(text, sign.input.methodKind);
  return method && sign.input.methodKind !== 'daily' ? text('castByMethod', { method }) : method;
}

/** When, how and where a sign was cast, in one line. */
export const readingMetaLine = (text: Text, sign: SignResult): string =>
  joinTexts(text, [
    signYearText(text, sign),
    lunarDateText(text, sign.calendar.lunarDate),
    localizedDoubleHourName(text, sign.calendar.pillars.doubleHour.name),
    isNearBoundary(sign) && text('hourNearBoundaryShort'),
    methodText(text, sign),
    fromToText(text, sign),
  ]);
