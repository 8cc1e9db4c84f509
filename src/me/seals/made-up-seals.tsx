/*
 * Moves the app's clock to a chosen moment and gives the days of a solar term a chosen number of
 * seals, through the app's own stores. What is entered for the clock is kept in the preferences. A
 * number entered for a day is compared with the seals found in one fixed hour of that day; then
 * seals are taken off, or new signs are cast and stored. Casting and finding must agree on that
 * hour.
 */
import { memo, useEffect, useId } from 'react';
import type { TermChallenge } from '#backend/manifest/challenge-schedule.ts';
import { msPerMinute, readingOn } from '#calendar/clock-reading.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { type SealedAction, sealedActionsOf } from '#days/day-index.ts';
import type { ChallengeDay } from '#days/term-challenge-progress.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { keepMadeUpReadings } from '#store/readings/made-up-readings.ts';
import { doneAction } from '#store/readings/sign-actions.ts';
import { newEntry } from '#store/readings/sign-entries.ts';
import { useListenable } from '#ui/use-value.ts';
import { useChallengeProgress } from '../challenge/use-challenge-progress.ts';
import styles from './made-up-seals.module.css';

/** What was chosen here last is there again after a reload. */
export function useKept(name: string, initial: string): readonly [string, (value: string) => void] {
  const { preferences } = useServices().settings;
  useListenable(preferences.changes);
  const key = `catalogue.seals.${name}`;
  return [String(preferences.get(key) ?? initial), (value) => void preferences.set(key, value)];
}

/** Sets the app's clock. */
export function MomentField() {
  const { platform, readings } = useServices();
  const [moment, setMoment] = useKept('moment', '2026-11-20T12:00');
  useEffect(() => {
    // The typed time has no zone, so it is read as UTC first and then moved by the zone's offset:
    // with an offset of 60 minutes, 12:00 becomes 11:00 UTC, which is noon there.
    const wantedMs = Date.parse(`${moment}Z`);
    const clock = new ZoneClock('', platform.zone);
    const aheadMs = wantedMs - clock.offsetMinutesAt(wantedMs) * msPerMinute - Date.now();
    // The difference is kept and not the moment, so that the clock runs on. NaN counts as 0, the
    // real time.
    platform.clock.now = () => Date.now() + (aheadMs || 0);
    readings.changes.notify();
  }, [moment, platform, readings]);
  return (
    <label>
      It is{' '}
      <input
        type="datetime-local"
        value={moment}
        onChange={({ currentTarget }) => setMoment(currentTarget.value)}
      />
    </label>
  );
}

/** Casts as many signs on a day as it takes, and seals their actions. */
function useSealDay() {
  const { readings, platform } = useServices();
  const own = useReadings();
  // Works both ways: with 5 sealed and 3 wanted, slice(3) gives the last two to be unsealed, and
  // missing is -2, so that nothing is cast.
  return async (day: ChallengeDay, isFirst: boolean, wanted: number) => {
    const clock = new ZoneClock('', platform.zone);
    const sealed = sealsOn(day, isFirst);
    for (const { sign, action } of sealed.slice(wanted))
      await own.toggleSignAction(sign.id, action.id);
    let missing = wanted - sealed.length;
    // With 1 sealed and 5 wanted, 4 are missing and the first new sign gets minute 1. If it has
    // three actions, one is left for the sign of minute 2. The loop ends because signs bring
    // actions.
    for (let minute = sealed.length; missing > 0; minute++) {
      const instantMs = clock.fromLocal(readingOn(day.date, isFirst ? 23 : 1, minute));
      const tzOffsetMinutes = clock.offsetMinutesAt(instantMs);
      const sign = SignEngine.compute(castingRequest({ instantMs, tzOffsetMinutes }));
      const entry = newEntry(sign, sign.id, instantMs);
      const actions = sign.content.actions.slice(0, missing);
      const done = actions.map((action) => doneAction(entry.records[0].id, action, instantMs));
      await keepMadeUpReadings(readings.repository.store, own.scope, [entry, ...done]);
      missing -= actions.length;
    }
  };

  // Looks at one hour, its end left out: from 23:00 on the first day, from 1:00 on the others.
  // Casting uses the same hours; otherwise its seals would not be found here at the next change.
  function sealsOn({ date }: ChallengeDay, isFirst: boolean): readonly SealedAction[] {
    const startMs = new ZoneClock('', platform.zone).fromLocal(readingOn(date, isFirst ? 23 : 1));
    return own
      .shelfSignsSince(startMs)
      .filter(({ input }) => input.instantMs < startMs + 60 * msPerMinute)
      .flatMap((sign) => sealedActionsOf(own, sign));
  }
}

/** As many seals on each day of a term as one likes. */
export const SealFields = memo(function SealFields({ termYear, termIndex }: TermChallenge) {
  const { days } = useChallengeProgress({ termYear, termIndex });
  const sealDay = useSealDay();
  const id = useId();
  // The inputs are uncontrolled: they start with the day's seals and then keep what is typed. An
  // emptied one gives NaN, which counts as 0.
  return (
    <div className={styles.days}>
      {days.map((ofPentad, pentad) => (
        <div key={ofPentad[0]!.key} className={styles.pentad}>
          {ofPentad.map((day, place) => (
            <label key={day.key} htmlFor={`${id}${day.key}`}>
              {day.date.day}
              <input
                id={`${id}${day.key}`}
                type="number"
                min={0}
                max={9}
                defaultValue={day.seals}
                onChange={({ currentTarget: { valueAsNumber } }) =>
                  void sealDay(day, pentad === 0 && place === 0, valueAsNumber || 0)
                }
              />
            </label>
          ))}
        </div>
      ))}
    </div>
  );
});
