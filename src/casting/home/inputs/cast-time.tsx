/*
 * Shows the moment that a cast will use: a one-line summary that leads to step 1 of the page, rows
 * for changing the time, place and companion, and the four pillars with the basis on which they
 * were reckoned. The values come from the home view, and changes go out through home.inputs or the
 * pickers. Beside the rendering runs one PlaceChecks object for each mounted page, which reads the
 * home state through a callback and is told after every render.
 */
import { useEffect, useState } from 'react';
import { isNearHourBoundary } from '#calendar/double-hours.ts';
import type { MomentSnapshot } from '#calendar/moment.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { clockText } from '#l10n/names/date-words.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { doubleHourOfBranch, languageOfText, pillarName } from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { PlaceChecks } from '#place/location/place-notices.ts';
import { solarObserverMode } from '#place/location/solar-observer.ts';
import { PlaceNotice } from '#place/picker/place-notice.tsx';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { UnderlineTabs } from '#ui/controls/underline-tabs.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { StaggeredReveal } from '#ui/motion/staggered-reveal.tsx';
import { useHome, useHomeView } from '../panel/home-context.ts';
import { pillarsLine } from '../panel/moment-texts.ts';
import { usePageStep } from '../panel/page-step.ts';
import { chosenTimeOf } from '../state/cast-moment.ts';
import type { HomeDialState } from '../state/home-dial-state.ts';
import styles from './cast-time.module.css';
import { Chevron } from './chevron.tsx';
import { pickCastTime } from './double-hour-picker.tsx';
import { NatalRow } from './natal-row.tsx';
import { PlaceRow } from './place-row.tsx';
import { companionLabel, pickCompanion } from './question-context.ts';
import { CaptionNote, SettingsRow } from './rows.tsx';

/**
 * The order is that of the two tabs. A tab's index is turned into a mode with this list and back
 * again with indexOf, and selectMode takes index 1 to be 'chosen', so list, labels and that test
 * have to change together.
 */
const timeModes = ['now', 'chosen'] as const;
/**
 * The pillar of the day and, where there is one, the lunar date. Languages that read Han
 * characters get a plain space between the two; the others leave the separator to joinTexts.
 */
const dayLine = (text: Text, { pillars, lunarDate }: MomentSnapshot): string =>
  joinTexts(
    text,
    [pillarName(text, pillars.dayPair), lunarDate && lunarDateText(text, lunarDate)],
    readsHan(languageOfText(text)) ? ' ' : undefined,
  );

/** The moment of the cast, and what goes with it. */
export function CastTime() {
  const home = useHome();
  const { castInput, momentSnapshot: moment } = useHomeView();
  const text = useText();
  const type = useType();
  const step = usePageStep();
  const { sound, settings } = useServices();
  const checks = usePlaceChecks(home);
  const { place, companion, timeMode } = castInput;
  const { pillars, solarDeltaSeconds } = moment;
  const doubleHour = doubleHourOfBranch(text, pillars.hourBranch);
  const clock = clockText(text, pillars.civil);
  const company = companionLabel(text, companion);
  // Compared with undefined and not tested for truth, because a correction of 0 seconds is still
  // solar time.
  const isSolar = solarDeltaSeconds !== undefined;
  // Shown only under solar time. The row's value is then the apparent time, so the clock time
  // moves down into this note. The test for a near hour boundary takes the solar correction into
  // account as well.
  const solarNote = [
    text('byClockNote', { time: clock }),
    isNearHourBoundary(moment.instantMs, moment.offsetMinutes, solarDeltaSeconds) &&
      text('nearHourBoundaryBadge'),
  ];

  // The mode is set before the picker opens, and the picker isn't awaited. Whatever it reports
  // later, a chosen hour or a sheet that was only closed, therefore reaches the inputs after the
  // change of mode.
  const selectMode = (mode: number) => {
    home.inputs.setTimeMode(timeModes[mode]!);
    if (mode === 1) void pickCastTime(home);
  };
  return (
    <div className={styles.time}>
      <StaggeredReveal progress={step} enter={0} leave={0}>
        <Pressable
          className={styles.summary}
          press={{ scale: 1 }}
          testId="time-summary"
          onTap={() => {
            sound.selectionHaptic();
            home.panel.goToStep(1);
          }}
        >
          <span style={type.plain(13.5, { height: 1.4, em: 0.06 })}>
            {joinTexts(text, [doubleHour, clock, dayLine(text, moment), place.label, company])}
          </span>
          <Chevron className={styles.chevron} style={type.plain(14)} />
        </Pressable>
      </StaggeredReveal>
      <StaggeredReveal progress={step} enter={1} leave={2} slidePixels={12}>
        <UnderlineTabs
          labels={[text('momentNowLabel'), text('chooseAnotherHour')]}
          selected={timeModes.indexOf(timeMode)}
          onSelect={selectMode}
        />
        <SettingsRow
          title={text('pickerTimeLabel')}
          value={joinTexts(text, [doubleHour, isSolar ? clockText(text, pillars.apparent) : clock])}
          subtitle={isSolar ? joinTexts(text, solarNote) : dayLine(text, moment)}
          onTap={timeMode === 'chosen' ? () => void pickCastTime(home) : undefined}
          testId="time-row"
        />
        <NatalRow />
        <PlaceRow />
        <SettingsRow
          title={text('companionTitle')}
          value={company}
          emphasised
          onTap={() => void pickCompanion(home, text)}
        />
        <div className={styles.footer}>
          <PlaceNotice checks={checks} />
        </div>
      </StaggeredReveal>
      <div className={styles.gap} />
      <StaggeredReveal progress={step} enter={2} leave={2}>
        <div className={styles.pillars} data-testid="time-pillars">
          <span style={type.plain(12.5, { height: 1.25, em: 0.16 })}>
            {text('fourPillarsHeading')}
          </span>
          <span className={styles.pillarsLine} style={type.serif(15, { height: 1.25, em: 0.08 })}>
            <ChineseNames>{pillarsLine(moment)}</ChineseNames>
          </span>
        </div>
        <CaptionNote>
          {text(basisOf(home))} ·{' '}
          {text(settings.dayPolicy === 'zi_23' ? 'dayTurnsAtZiHour' : 'dayTurnsAtMidnight')}
        </CaptionNote>
      </StaggeredReveal>
    </div>
  );
}

/** By which clock the hour was taken. */
function basisOf({ now, core }: HomeDialState): FixedMessageKey {
  // The order decides: a chosen hour comes first, even when the moment also carries a solar
  // correction. Only without a chosen hour does the correction matter, and only with a correction
  // does it matter whether the observer is the city or the device.
  if (chosenTimeOf(now.castInput, 'time') !== undefined) return 'hourPillarByChosenHour';
  if (now.momentSnapshot.solarDeltaSeconds === undefined) return 'hourPillarByClock';
  return solarObserverMode(core.services.settings) === 'city'
    ? 'hourPillarBySolarCity'
    : 'hourPillarBySolarDevice';
}

/** Watches over the place for as long as the page is open. */
function usePlaceChecks(home: HomeDialState): PlaceChecks {
  const { location } = useServices();
  // The initializer of useState runs for the first render only, so later renders keep the same
  // object and the checks it has already started.
  const [checks] = useState(
    () =>
      new PlaceChecks({
        service: location,
        // A function and not a value: the object outlives many renders, and reading home.now at
        // the time of the call gives it the present place, chosen instant and offset instead of
        // those from the first render.
        panel: () => ({
          place: home.now.castInput.place,
          chosenInstantMs: chosenTimeOf(home.now.castInput, 'time'),
          offsetMinutes: home.now.momentSnapshot.offsetMinutes,
        }),
      }),
  );
  // Starts with the page and ends with it. As checks keeps its identity, a new render doesn't
  // restart it.
  useEffect(() => {
    void checks.startPlaceChecks();
    return () => checks.dispose();
  }, [checks]);
  // Without a dependency list on purpose of order and freshness: it runs after every render, since
  // the facts that the panel callback gives can change with any of them. It stands below the
  // effect that starts the checks, so on opening the start is called first.
  useEffect(() => {
    void checks.onPanelUpdated();
  });
  return checks;
}
