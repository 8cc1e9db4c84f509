/*
 * Lets the user pick a date and a double-hour on four wheels in a sheet, and passes the answer on
 * to the home inputs. pickCastTime turns an instant into the choice that the sheet opens on, waits
 * for the sheet, and reports either the new choice or that there was none. Inside the sheet the
 * choice is local state until it is confirmed. Dates pass through withRealDay, when opening and at
 * each turn of a date wheel, so the state holds a day that its month has.
 */
import { useState } from 'react';
import { clamp } from '#base/numbers.ts';
import { readingAt } from '#calendar/clock-reading.ts';
import { type DoubleHourEntry, doubleHours, hourBranchOf } from '#calendar/double-hours.ts';
import { type GregorianDate, monthLength } from '#calendar/gregorian.ts';
import { zodiacAnimals } from '#calendar/sexagenary.ts';
import type { AppLanguage } from '#l10n/app-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import {
  languageOfText,
  localizedDoubleHourName,
  yearAnimalName,
} from '#l10n/words/calendar-names.ts';
import { FittedFrame } from '#ui/controls/fitted-frame.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { inHeader, useType } from '#ui/controls/use-type.ts';
import { Wheel } from '#ui/controls/wheel.tsx';
import { bottomInsetGap } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushSheetRoute } from '#ui/sheets/sheet-route.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import { serifTextStyle } from '#ui/text/styles.ts';
import { layOutText } from '#ui/text/text-layout.ts';
import type { HomeDialState } from '../state/home-dial-state.ts';
import styles from './double-hour-picker.module.css';

export interface DoubleHourChoice {
  readonly date: GregorianDate;
  /** 0 for 子. */
  readonly branch: number;
}

const firstYear = 1900;
const lastYear = 2100;
/**
 * Used for January 1900 alone. As that month also ends on the 31st, it has a single day to choose.
 */
const firstDay = 31;

const countFrom = (first: number, count: number): readonly number[] =>
  Array.from({ length: count }, (_, place) => first + place);
/**
 * Both end years are included, which makes 2100 - 1900 + 1 = 201 entries.
 */
const years = countFrom(firstYear, lastYear - firstYear + 1);
const months = countFrom(1, 12);

/** A day that its month has; the calendar begins on 31 January 1900. */
function withRealDay({ year, month, day }: GregorianDate): GregorianDate {
  // In January 1900 both bounds are 31, so any day becomes the 31st. In other months only the end
  // gives way: 31 March turned to April becomes 30 April, and 31 January 2023 turned to February
  // becomes the 28th.
  const first = year === firstYear && month === 1 ? firstDay : 1;
  return { year, month, day: clamp(day, first, monthLength(year, month)) };
}

/** What the picker opens on. */
function doubleHourChoiceAt(instantMs: number, offsetMinutes: number): DoubleHourChoice {
  // Years outside the wheel are brought in differently. An earlier one becomes the first day as a
  // whole; a later one keeps its month and day in 2100, so 29 February 2104 opens on 28 February
  // 2100. The double-hour is that of the instant in both cases.
  const { year, month, day, hour } = readingAt(instantMs, offsetMinutes);
  const date =
    year < firstYear
      ? { year: firstYear, month: 1, day: firstDay }
      : withRealDay({ year: Math.min(year, lastYear), month, day });
  return { date, branch: hourBranchOf(hour) };
}

/** 辰时 07–09, and where the hour's whole name is long, "Dragon 07–09". */
function hourRow(text: Text, { name, range }: DoubleHourEntry, branch: number): string {
  const language = languageOfText(text);
  // The branch indexes the animals, so doubleHours and zodiacAnimals have to run in the same
  // order.
  const hour = isCjkLanguage(language)
    ? localizedDoubleHourName(text, name)
    : yearAnimalName(text, zodiacAnimals[branch]!);
  return joinTexts(text, [hour, range.replaceAll(':00', '')], ' ');
}

/**
 * The wheels are drawn and measured with the same size; changing it here keeps the two in step.
 */
const letters = { size: 17, height: 1.2, em: 0.06 };
const roomBetween = 12;

/** Wheels share the room as their words need it. */
function widestOf(items: readonly string[], language: AppLanguage): number {
  // Gives a weight for flex-grow and not a final width. If the widest words measure 60 and 36, the
  // weights are 72 and 48, and free room is shared 3 to 2. The list must not be empty, as the
  // maximum of nothing is -Infinity.
  const style = serifTextStyle(0, { language, size: letters.size });
  return roomBetween + Math.max(...items.map((item) => layOutText(item, style).width));
}

/** A date and one of its twelve double-hours. */
function DoubleHourPicker({ initial }: { readonly initial: DoubleHourChoice }) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const window = useWindowData();
  const [{ date, branch }, setChoice] = useState(initial);
  // Works from the latest state and not from the rendered one, so quick turns of two wheels don't
  // undo each other. A day that was cut short isn't remembered: from 31 March to April and back
  // leaves 30 March.
  const setDate = (part: Partial<GregorianDate>) =>
    setChoice((before) => ({ ...before, date: withRealDay({ ...before.date, ...part }) }));
  const wheelStyle = type.serif(letters.size, letters);
  // Begins with 1 even in January 1900, because the wheel takes a place to be the day less one.
  // Turning to the 5th there sets day 5, which withRealDay brings back to 31.
  const days = countFrom(1, monthLength(date.year, date.month));
  const wheels = [
    {
      label: text('yearTitle'),
      items: years.map((year) => text('yearNumberLabel', { year })),
      selected: date.year - firstYear,
      // A place on the wheel is an offset from 1900: place 124 is 2024.
      onSelect: (place: number) => setDate({ year: firstYear + place }),
      testId: 'shichen-picker-year',
    },
    {
      label: text('monthTitle'),
      items: months.map((month) => text('pickerMonthLabel', { month: String(month) })),
      selected: date.month - 1,
      onSelect: (place: number) => setDate({ month: place + 1 }),
      testId: 'shichen-picker-month',
    },
    {
      label: text('dayUnitLabel'),
      items: days.map((day) => text('dayOfMonthNumber', { day })),
      selected: date.day - 1,
      onSelect: (place: number) => setDate({ day: place + 1 }),
      testId: 'shichen-picker-day',
    },
    {
      label: text('doubleHourLabel'),
      items: doubleHours.map((hour, branch) => hourRow(text, hour, branch)),
      selected: branch,
      onSelect: (place: number) => setChoice((before) => ({ ...before, branch: place })),
      testId: 'shichen-picker-zhi',
    },
  ];
  return (
    <div className={styles.picker} style={{ paddingBlockEnd: bottomInsetGap(window, 18) }}>
      <div className={styles.header}>
        <Pressable
          className={styles.cancel}
          style={inHeader(type.plain(15, { em: 0.1 }))}
          onTap={() => layer?.close()}
        >
          {text('cancelAction')}
        </Pressable>
        <h2 className={styles.title} style={type.serif(17, { em: 0.14 })}>
          {text('chooseAnotherHour')}
        </h2>
        <Pressable
          className={styles.confirm}
          style={inHeader(type.plain(15, { em: 0.1 }))}
          testId="shichen-picker-ok"
          onTap={() => layer?.close({ date, branch } satisfies DoubleHourChoice)}
        >
          {text('pickerDone')}
        </Pressable>
      </div>
      <div className={styles.wheels}>
        <FittedFrame>
          {wheels.map(({ items, ...wheel }) => (
            <Wheel
              key={wheel.testId}
              {...wheel}
              items={items}
              style={{ ...wheelStyle, flexGrow: widestOf(items, type.language) }}
            />
          ))}
        </FittedFrame>
      </div>
    </div>
  );
}

/** Lets the user choose another time to cast for. */
export async function pickCastTime(home: HomeDialState): Promise<void> {
  const { clock, zone } = home.core.services.platform;
  // A time chosen earlier is opened again; otherwise the picker starts from now.
  const instantMs = home.now.castInput.chosenTimeMs ?? clock.now();
  // The offset is asked for at the instant itself and not for today, so a time on the other side
  // of a clock change is read with the offset that held then.
  const initial = doubleHourChoiceAt(instantMs, zone.offsetMinutesAt(instantMs));
  const choice = await pushSheetRoute<DoubleHourChoice>(<DoubleHourPicker initial={initial} />, {
    screen: 'shichenPicker',
    tall: true,
  });
  // Cancelling closes the layer without a value. A choice is an object and so is truthy even for
  // branch 0, which is why this plain test is enough.
  if (choice) home.inputs.chooseCastTime(choice.date, choice.branch);
  else home.inputs.leaveCastTime();
}
