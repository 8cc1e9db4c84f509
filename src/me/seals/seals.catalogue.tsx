import { useEffect, useId } from 'react';
import { readingOn } from '#calendar/clock-reading.ts';
import { solarTerms } from '#calendar/solar-terms.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { type SealedAction, sealedActionsOf } from '#reading/model/day-index.ts';
import type { ChallengeDay } from '#reading/model/term-challenge-progress.ts';
import type { TermChallenge } from '#services/challenge-args.ts';
import { openRoute } from '#services/routes.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { keepMadeUpReadings } from '#store/readings/made-up-readings.ts';
import { doneAction } from '#store/readings/sign-actions.ts';
import { newEntry } from '#store/readings/sign-entries.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { useListenable } from '#ui/use-value.ts';
import { useChallengeProgress } from '../challenge/use-challenge-progress.ts';
import styles from './seals.catalogue.module.css';

const msPerMinute = 60_000;

/** What was chosen here last is there again after a reload. */
function useKept(name: string, initial: string): readonly [string, (value: string) => void] {
  const { preferences } = useServices().settings;
  useListenable(preferences.changes);
  const key = `catalogue.seals.${name}`;
  return [String(preferences.get(key) ?? initial), (value) => void preferences.set(key, value)];
}

/** Sets the app's clock, for as long as it isn't loaded again. */
function useMoment(moment: string): void {
  const { platform, readings } = useServices();
  useEffect(() => {
    const wantedMs = Date.parse(`${moment}Z`);
    const clock = new ZoneClock('', platform.zone);
    const aheadMs = wantedMs - clock.offsetMinutesAt(wantedMs) * msPerMinute - Date.now();
    platform.clock.now = () => Date.now() + (aheadMs || 0);
    readings.changes.notify();
  }, [moment, platform, readings]);
}

/** Casts as many signs on a day as it takes, and seals their actions. */
function useSealDay() {
  const { readings, platform } = useServices();
  const own = useReadings();
  return async (day: ChallengeDay, isFirst: boolean, wanted: number) => {
    const clock = new ZoneClock('', platform.zone);
    const sealed = sealsOn(day, isFirst);
    for (const { sign, action } of sealed.slice(wanted))
      await own.toggleSignAction(sign.id, action.id);
    let missing = wanted - sealed.length;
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

  function sealsOn({ date }: ChallengeDay, isFirst: boolean): readonly SealedAction[] {
    const startMs = new ZoneClock('', platform.zone).fromLocal(readingOn(date, isFirst ? 23 : 1));
    return own
      .shelfSignsSince(startMs)
      .filter(({ input }) => input.instantMs < startMs + 60 * msPerMinute)
      .flatMap((sign) => sealedActionsOf(own, sign));
  }
}

/** Any term at any moment, with as many seals on its days as one likes. */
function SealPages() {
  const [moment, setMoment] = useKept('moment', '2026-11-20T12:00');
  const [year, setYear] = useKept('year', '2026');
  const [index, setIndex] = useKept('term', '18');
  useMoment(moment);
  const challenge = { termYear: Number(year), termIndex: Number(index) };
  return (
    <SettingsPage title="Seals">
      <Samples title="When">
        <label>
          It is{' '}
          <input
            type="datetime-local"
            value={moment}
            onChange={({ currentTarget }) => setMoment(currentTarget.value)}
          />
        </label>
        <SampleButton testId="seal-open-calendar" onTap={() => void openRoute('sealCalendar', {})}>
          Calendar
        </SampleButton>
      </Samples>
      <Samples title="Term">
        <select
          aria-label="Term"
          value={index}
          onChange={({ currentTarget }) => setIndex(currentTarget.value)}
        >
          {solarTerms.map(({ name }, place) => (
            <option key={name} value={place}>
              {name}
            </option>
          ))}
        </select>
        <input
          aria-label="Year"
          type="number"
          min={1901}
          max={2099}
          value={year}
          onChange={({ currentTarget }) => setYear(currentTarget.value)}
        />
        <SampleButton onTap={() => void openRoute('challenge', challenge)}>Challenge</SampleButton>
      </Samples>
      <Samples title="Seals on its days">
        <SealFields {...challenge} />
      </Samples>
    </SettingsPage>
  );
}

function SealFields(challenge: TermChallenge) {
  const { days } = useChallengeProgress(challenge);
  const sealDay = useSealDay();
  const id = useId();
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
}

export default { id: 'seals', title: 'Seals', Component: SealPages } satisfies CataloguePage;
