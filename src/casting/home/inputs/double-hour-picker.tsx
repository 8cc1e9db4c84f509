import { useState } from 'react';
import { clamp } from '#base/numbers.ts';
import { readingAt } from '#calendar/clock-reading.ts';
import { doubleHours, hourBranchOf } from '#calendar/double-hours.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { localizedDoubleHourName } from '#l10n/words/calendar-names.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Wheel } from '#ui/controls/wheel.tsx';
import { bottomInsetGap } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushSheetRoute } from '#ui/sheets/sheet-route.tsx';
import type { HomeDialState } from '../state/home-dial-state.ts';
import styles from './double-hour-picker.module.css';

export interface DoubleHourChoice {
  readonly date: GregorianDate;
  /** 0 for 子. */
  readonly branch: number;
}

const firstYear = 1900;
const lastYear = 2100;
const firstDay = 31;

const countFrom = (first: number, count: number): readonly number[] =>
  Array.from({ length: count }, (_, place) => first + place);
const years = countFrom(firstYear, lastYear - firstYear + 1);
const months = countFrom(1, 12);

export const daysInMonth = (year: number, month: number): number =>
  new Date(Date.UTC(year, month, 0)).getUTCDate();

/** A day that its month has; the calendar begins on 31 January 1900. */
export function withRealDay({ year, month, day }: GregorianDate): GregorianDate {
  const first = year === firstYear && month === 1 ? firstDay : 1;
  return { year, month, day: clamp(day, first, daysInMonth(year, month)) };
}

/** What the picker opens on. */
export function doubleHourChoiceAt(instantMs: number, offsetMinutes: number): DoubleHourChoice {
  const { year, month, day, hour } = readingAt(instantMs, offsetMinutes);
  const date =
    year < firstYear
      ? { year: firstYear, month: 1, day: firstDay }
      : withRealDay({ year: Math.min(year, lastYear), month, day });
  return { date, branch: hourBranchOf(hour) };
}

/** A date and one of its twelve double-hours. */
function DoubleHourPicker({ initial }: { readonly initial: DoubleHourChoice }) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const window = useWindowData();
  const [{ date, branch }, setChoice] = useState(initial);
  const setDate = (part: Partial<GregorianDate>) =>
    setChoice((before) => ({ ...before, date: withRealDay({ ...before.date, ...part }) }));
  const wheelStyle = type.serif(17, { height: 1.2, em: 0.06 });
  return (
    <div className={styles.picker} style={{ paddingBlockEnd: bottomInsetGap(window, 18) }}>
      <div className={styles.header}>
        <Pressable
          className={styles.cancel}
          style={type.plain(15, { em: 0.1 })}
          onTap={() => layer?.close()}
        >
          {text('cancelAction')}
        </Pressable>
        <h2 className={styles.title} style={type.serif(17, { em: 0.14 })}>
          {text('chooseAnotherHour')}
        </h2>
        <Pressable
          className={styles.confirm}
          style={type.plain(15, { em: 0.1 })}
          testId="shichen-picker-ok"
          onTap={() => layer?.close({ date, branch } satisfies DoubleHourChoice)}
        >
          {text('pickerDone')}
        </Pressable>
      </div>
      <div className={styles.wheels}>
        <Wheel
          label={text('yearTitle')}
          items={years.map((year) => text('yearNumberLabel', { year }))}
          selected={date.year - firstYear}
          onSelect={(place) => setDate({ year: firstYear + place })}
          style={{ ...wheelStyle, flexGrow: 3 }}
          testId="shichen-picker-year"
        />
        <Wheel
          label={text('monthTitle')}
          items={months.map((month) => text('pickerMonthLabel', { month: String(month) }))}
          selected={date.month - 1}
          onSelect={(place) => setDate({ month: place + 1 })}
          style={{ ...wheelStyle, flexGrow: 3 }}
          testId="shichen-picker-month"
        />
        <Wheel
          label={text('dayUnitLabel')}
          items={countFrom(1, daysInMonth(date.year, date.month)).map((day) =>
            text('dayOfMonthNumber', { day }),
          )}
          selected={date.day - 1}
          onSelect={(place) => setDate({ day: place + 1 })}
          style={{ ...wheelStyle, flexGrow: 2 }}
          testId="shichen-picker-day"
        />
        <Wheel
          label={text('doubleHourLabel')}
          items={doubleHours.map(({ name, range }) =>
            joinTexts(
              text,
              [localizedDoubleHourName(text, name), range.replaceAll(':00', '')],
              ' ',
            ),
          )}
          selected={branch}
          onSelect={(place) => setChoice((before) => ({ ...before, branch: place }))}
          style={{ ...wheelStyle, flexGrow: 5 }}
          testId="shichen-picker-zhi"
        />
      </div>
    </div>
  );
}

/** Lets the user choose another time to cast for. */
export async function pickCastTime(home: HomeDialState): Promise<void> {
  const { clock, zone } = home.core.services.platform;
  const instantMs = home.now.castInput.chosenTimeMs ?? clock.now();
  const initial = doubleHourChoiceAt(instantMs, zone.offsetMinutesAt(instantMs));
  const choice = await pushSheetRoute<DoubleHourChoice>(<DoubleHourPicker initial={initial} />, {
    screen: 'shichenPicker',
    tall: true,
  });
  if (choice) home.inputs.chooseCastTime(choice.date, choice.branch);
  else home.inputs.leaveCastTime();
}
