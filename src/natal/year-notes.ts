import { hourBranchOf } from '#calendar/double-hours.ts';
import { twoDigits } from '#calendar/gregorian.ts';
import { withOwnClockMark } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';
import {
  knowsLunarAnimals,
  localizedNineStarLabel,
  pillarName,
  yearAnimalName,
} from '#l10n/words/calendar-names.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import type { NatalDraft } from './natal-draft.ts';

/** The animal of the lunar year, where it may be another than that of the solar one. */
export function lunarAnimalOf(text: Text, { yearDecision }: NatalChart): string | undefined {
  const { year, lunarYear, lunarYearAnimal } = yearDecision;
  const isOther = lunarYear !== year && knowsLunarAnimals(text);
  return isOther && lunarYearAnimal ? yearAnimalName(text, lunarYearAnimal) : undefined;
}

/** Says why a birth counts in its year, where that isn't plain; else it is empty. */
export function yearBoundaryNote(
  text: Text,
  chart: NatalChart,
  { withYearOnly = false }: { readonly withYearOnly?: boolean } = {},
): string {
  const { note, lichunTime = '', bornBeforeLichun, lunarYear } = chart.yearDecision;
  const lunarAnimal = lunarAnimalOf(text, chart);
  const names = {
    yearName: pillarName(text, chart.yearPillar),
    animal: yearAnimalName(text, chart.zodiac),
    nineStar: localizedNineStarLabel(text, chart.nineStarName),
  };
  const beforeSpring = () =>
    lunarAnimal
      ? text('natalYearBeforeSpringAfterNewYear', { ...names, lunarAnimal })
      : text('natalYearBeforeSpring', names);

  switch (note) {
    case 'yearOnly':
      return withYearOnly ? text('natalSpringBeginsJanuaryNote') : '';
    case 'lichunDayNoHour':
      return text('natalSpringBeginsOnBirthDay');
    case 'lichunDayWithHour':
      return text(bornBeforeLichun ? 'natalSpringBeginsBornBefore' : 'natalSpringBeginsBornAfter', {
        springBeginsTime: withOwnClockMark(text, lichunTime),
      });
    case 'beforeLichunDay':
      return beforeSpring();
    case 'afterLichunBeforeLunarNewYear':
      return lunarAnimal
        ? text('natalYearAfterSpringBeforeNewYear', { ...names, lunarAnimal })
        : '';
    case 'none':
      return withYearOnly && bornBeforeLichun && lunarYear !== undefined ? beforeSpring() : '';
  }
}

/** What to say of a birth while it is being entered; often nothing. */
export function draftNote(
  { fields, chart }: Pick<NatalDraft, 'fields' | 'chart'>,
  text: Text,
): string {
  const { year, month, day, hour, minute } = fields;
  if (year === undefined) return '';
  if (!chart) return text('dateOutOfRange');
  if (month === 2 && day === undefined) return text('natalSpringBeginsEarlyFebruary');
  const { note, lichunTime = '', bornBeforeLichun } = chart.yearDecision;
  // A double-hour alone doesn't tell on which side of a moment within it the birth lies.
  const isEstimate = hour !== undefined && minute === undefined;
  if (
    note === 'lichunDayWithHour' &&
    isEstimate &&
    hourBranchOf(hour) === hourBranchOf(Number.parseInt(lichunTime, 10))
  ) {
    const key = bornBeforeLichun
      ? 'natalSpringBeginsEstimateBefore'
      : 'natalSpringBeginsEstimateAfter';
    return text(key, {
      springBeginsTime: withOwnClockMark(text, lichunTime),
      hour: twoDigits(hour),
    });
  }
  return yearBoundaryNote(text, chart);
}
