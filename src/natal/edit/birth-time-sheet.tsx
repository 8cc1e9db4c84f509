/*
 * Lets a birth's time and place be set on a sheet that keeps no copy of them. The time is read
 * from the dial at each render and changed through the clock, while the place comes from the
 * draft, whose changes render the sheet again. The time is either one of the double-hours or an
 * exact minute, and the dial alone tells which. Once there are a birthplace and a chart, the solar
 * time is compared with that of the clock, and a time near the border of two double-hours brings
 * an offer to set it exactly.
 */
import { useReducer, useState } from 'react';
import { formatMinuteOfDay } from '#calendar/clock-reading.ts';
import { doubleHours, hourBranchOf } from '#calendar/double-hours.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { withOwnClockMark } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import {
  doubleHourOfBranch,
  hourBranchInText,
  localizedDoubleHourName,
} from '#l10n/words/calendar-names.ts';
import { useServices } from '#services/use-services.ts';
import { ChoiceRow } from '#ui/controls/choice-row.tsx';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { bottomInsetGap } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushSheetRoute } from '#ui/sheets/sheet-route.tsx';
import { useListenable } from '#ui/use-value.ts';
import type { BirthDialState } from '../dial/birth-dial-state.ts';
import styles from './birth-time-sheet.module.css';
import type { EditedBirth } from './edited-birth.ts';
import { PlaceCard, PlaceHint } from './place-card.tsx';
import { compareSolarTime } from './solar-comparison.ts';
import { SolarTimeCard } from './solar-time-card.tsx';
import { TimeWheels } from './time-wheels.tsx';

/**
 * Stands in when the dial has neither an exact minute nor an hour. An hour of 15 gives 60 * 15 =
 * 900, and an exact minute of 0 is kept, since only undefined is passed over.
 */
const noonMinute = 720;

/** The exact time that is set, or the one to begin with. */
const shownMinuteOf = ({ exactMinute, hour }: BirthDialState): number =>
  exactMinute ?? (hour === undefined ? noonMinute : 60 * hour);

/** When in the day and where somebody was born; all that is changed here is on the dial at once. */
function BirthTimeSheet({ clock, draft, pickCity, pickZone }: EditedBirth) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const window = useWindowData();
  const { sound } = useServices();
  // The dial is changed in place, which React does not notice; counting up is what makes it render
  // the new time.
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  // Only whether the wheels are unfolded is the sheet's own state; the dial knows nothing of it.
  const [hasWheels, setHasWheels] = useState(false);
  useListenable(draft);
  const { dial } = clock;
  // Compared with undefined, since midnight is minute 0 and an exact time like others.
  const isExact = dial.exactMinute !== undefined;
  // In exact mode this is the dial's own minute. The fallbacks to the hour and to noon reach only
  // the clock time on the solar card.
  const minute = shownMinuteOf(dial);
  const { birthplace } = draft.fields;
  const { chart } = draft;
  // Stays undefined until there are both a birthplace and a chart; the card is rendered even so,
  // but the offer below it is not.
  const comparison = birthplace && chart && compareSolarTime(draft.fields, chart);

  // Changes of the time go through here: the act must be done before the redraw, or the sheet
  // would show the old time.
  function change(act: (dial: BirthDialState) => void): void {
    sound.selectionHaptic();
    clock.act(act);
    redraw();
  }
  function setMode(exact: boolean): void {
    // Choosing the mode that is already set gives no haptic and leaves the dial alone.
    if (exact === isExact) return;
    // Folded here, so that coming back to the exact time by the choice row begins with the large
    // clock rather than with open wheels.
    if (!exact) setHasWheels(false);
    change((dial) => dial.setExactMode(exact));
  }
  // A wheel may come to rest after the double-hours have taken its place.
  const takeMinute = (rest: number) =>
    dial.exactMinute !== undefined && change((dial) => dial.setExactMinute(rest));

  return (
    <div
      className={styles.sheet}
      style={{ maxBlockSize: 0.9 * window.size.height }}
      data-testid="birth-tp-sheet"
    >
      <div className={styles.header}>
        <h2 className={styles.title} style={type.plain(17, { height: 1.3 })}>
          <FittedText>{text('birthTimePlaceTitle')}</FittedText>
        </h2>
        <Pressable
          className={styles.done}
          style={type.plain(15, { height: 1.3 })}
          testId="birth-tp-done"
          onTap={() => layer?.dismiss()}
        >
          <FittedText>{text('pickerDone')}</FittedText>
        </Pressable>
      </div>
      <div className={styles.content} style={{ paddingBlockEnd: bottomInsetGap(window, 18) }}>
        <ChoiceRow
          label={text('birthTimePlaceTitle')}
          choices={[false, true].map((exact) => ({
            value: exact,
            label: <FittedText>{text(exact ? 'exactTimeLabel' : 'doubleHourLabel')}</FittedText>,
            testId: exact ? 'birth-tp-mode-exact' : 'birth-tp-mode-shichen',
          }))}
          chosen={isExact}
          onChoose={setMode}
          className={styles.modes}
          choiceClass={styles.mode}
          style={type.plain(13.5, { height: 1.3 })}
        />
        {isExact ? (
          <ExactTime
            minute={minute}
            hasWheels={hasWheels}
            onToggle={() => {
              // Unfolding changes nothing on the dial, so it does not go through change() and
              // gives its haptic itself.
              sound.selectionHaptic();
              setHasWheels(!hasWheels);
            }}
            onRest={takeMinute}
          />
        ) : (
          <DoubleHours
            chosen={dial.hour === undefined ? undefined : hourBranchOf(dial.hour)}
            onChoose={(branch) => change((dial) => dial.selectDoubleHour(branch))}
          />
        )}
        <PlaceCard clock={clock} draft={draft} pickCity={pickCity} pickZone={pickZone} />
        <PlaceHint draft={draft} pickCity={pickCity} />
        <SolarTimeCard
          comparison={comparison}
          clockTime={withOwnClockMark(text, formatMinuteOfDay(minute))}
        />
        {comparison?.boundary && (
          <Pressable
            className={styles.estimate}
            style={type.plain(12.5, { height: 1.55 })}
            testId="natal-solar-estimate"
            onTap={() => {
              // Does nothing if the time is exact already, so the wheels are opened separately:
              // the offer leads to them from either mode.
              setMode(true);
              setHasWheels(true);
            }}
          >
            {text('natalNearHourBoundary', {
              fromHour: hourBranchInText(text, comparison.boundary[0]),
              toHour: hourBranchInText(text, comparison.boundary[1]),
            })}
          </Pressable>
        )}
      </div>
    </div>
  );
}

interface DoubleHoursProps {
  /**
   * A place in doubleHours, from 0. As 0 is a valid choice, test it against undefined and not for
   * truth, or the first double-hour would show no range.
   */
  readonly chosen: number | undefined;
  readonly onChoose: (branch: number) => void;
}

/**
 * The buttons show just the first character of each name, marked as Chinese for fonts and speech,
 * while the spoken label is in the user's language. The paragraph for the range stays, empty, when
 * nothing is chosen.
 */
function DoubleHours({ chosen, onChoose }: DoubleHoursProps) {
  const text = useText();
  const type = useType();
  return (
    <>
      <ChoiceRow
        label={text('birthDoubleHourLabel')}
        choices={doubleHours.map(({ name }, branch) => ({
          value: branch,
          label: <span lang="zh-Hans">{name[0]}</span>,
          spokenLabel: doubleHourOfBranch(text, branch),
          testId: `birth-tp-zhi-${branch}`,
        }))}
        chosen={chosen}
        onChoose={onChoose}
        className={styles.branches}
        choiceClass={styles.branch}
      />
      <p className={styles.range} dir="ltr" style={type.serif(12.5, { height: 1.3 })}>
        {chosen !== undefined &&
          withOwnClockMark(text, doubleHours[chosen]!.range).replace('–', ' – ')}
      </p>
    </>
  );
}

interface ExactTimeProps {
  /**
   * Of the day, counted from midnight.
   */
  readonly minute: number;
  readonly hasWheels: boolean;
  readonly onToggle: () => void;
  /**
   * Called with the minute at which the wheels come to rest; the sheet drops it if the dial has
   * left exact mode by then.
   */
  readonly onRest: (minute: number) => void;
}

/**
 * The clock is also the button that folds the wheels: its digits shrink from 34 to 15 while they
 * are open. The double-hour below is worked out from the minute at each render, so it follows the
 * wheels once they rest.
 */
function ExactTime({ minute, hasWheels, onToggle, onRest }: ExactTimeProps) {
  const text = useText();
  const type = useType();
  const time = withOwnClockMark(text, formatMinuteOfDay(minute));
  // The hour is passed with its fraction: minute 750 becomes 12.5.
  const { name } = doubleHours[hourBranchOf(minute / 60)]!;
  return (
    <div className={styles.exact}>
      <Pressable
        className={hasWheels ? styles.smallClock : styles.clock}
        style={type.serif(hasWheels ? 15 : 34, { height: 1.18, em: 0.01 })}
        aria-label={`${time}, ${text('exactTimeLabel')}`}
        aria-expanded={hasWheels}
        testId="birth-tp-clock"
        onTap={onToggle}
      >
        <bdi>{time}</bdi>
      </Pressable>
      {hasWheels && <TimeWheels minute={minute} onRest={onRest} />}
      <p
        className={styles.caption}
        style={type.plain(12.5, { height: 1.4 })}
        data-testid="birth-tp-shichen"
      >
        {joinTexts(text, [localizedDoubleHourName(text, name), text('natalUseClockTime')])}
      </p>
    </div>
  );
}

export const showBirthTimeSheet = (props: EditedBirth): Promise<void> =>
  pushSheetRoute<void>(<BirthTimeSheet {...props} />, { screen: 'birthTimePlace', tall: true });
