import { isNearHourBoundary } from '#calendar/double-hours.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import {
  languageOfText,
  localizedDoubleHourName,
  stemBranchLabel,
} from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { usesApparentSolarTime } from '#place/location/solar-observer.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { keptMethodLabel } from '#signs/words/cast-method-label.ts';
import { fromToText, lunarYearPair, signYearText } from '#signs/words/sign-texts.ts';
import { localizedOriginLine } from './origin-line.ts';

/** The lunar year of a sign's date: 丙午年, Year of Bǐngwǔ. */
export function readingYearText(text: Text, sign: SignResult): string {
  const language = languageOfText(text);
  if (language !== 'en') return signYearText(language, sign);
  const { stem, branch } = lunarYearPair(sign);
  return text('yearOfName', { yearName: stemBranchLabel(language, stem, branch) });
}

const isNearBoundary = ({ input }: SignResult): boolean =>
  usesApparentSolarTime(input) &&
  isNearHourBoundary(input.instantMs, input.tzOffsetMinutes, input.solarDeltaSeconds);

/** Personal signs tell further down what they were drawn from. */
function methodText(text: Text, sign: SignResult): string | undefined {
  if (localizedOriginLine(text, sign)) return undefined;
  const method = keptMethodLabel(text, sign.input.methodKind);
  return method && sign.input.methodKind !== 'daily' ? text('castByMethod', { method }) : method;
}

/** When, how and where a sign was cast, in one line. */
export const readingMetaLine = (text: Text, sign: SignResult): string =>
  joinTexts(text, [
    readingYearText(text, sign),
    lunarDateText(text, sign.calendar.lunarDate),
    localizedDoubleHourName(text, sign.calendar.pillars.doubleHour.name),
    isNearBoundary(sign) && text('hourNearBoundaryShort'),
    methodText(text, sign),
    fromToText(sign),
  ]);
