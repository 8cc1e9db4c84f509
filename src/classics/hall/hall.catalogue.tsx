/*
 * Shows the whole library tab with controls for the day, the birth and the number of stored signs.
 * The controls don't pass props to the tab: they change the services it reads from, namely the
 * clock, the birth entry and the readings' store, and the tab follows from there.
 */
import { useState } from 'react';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import { natalEntry } from '#store/birth/natal-entry.ts';
import { keepMadeUpReadings, madeUpReadings } from '#store/readings/made-up-readings.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import styles from './hall.catalogue.module.css';
import { HallTab } from './hall-tab.tsx';

/** The Library on any day, for any birth and any number of signs; the switches bring a fold. */
function HallSample() {
  const { platform, readings, natal } = useServices();
  const { scope } = useReadings();
  const [isBusy, setBusy] = useState(false);

  // A date field gives midnight UTC, and 43,200,000 ms are twelve hours, so this is noon UTC. An
  // emptied field gives null and leads back to the present.
  const noonOf = (date: Date | null) => (date ? date.valueOf() + 43_200_000 : Date.now());
  const setDay = (date: Date | null) => {
    // The clock is shifted, not frozen: time goes on from the chosen noon. Replacing `now` tells
    // nobody, hence the notice afterwards.
    const aheadMs = noonOf(date) - Date.now();
    platform.clock.now = () => Date.now() + aheadMs;
    readings.changes.notify();
  };
  const setBirth = (date: Date | null) => {
    if (!date) return void natal.clear();
    // The field's date is midnight UTC, so local getters would give the day before anywhere west
    // of Greenwich. Months count from zero in a `Date`, hence the one added.
    const [year, month, day] = [date.getUTCFullYear(), date.getUTCMonth() + 1, date.getUTCDate()];
    const timezone = 'Asia/Shanghai';
    void natal.setEntry(natalEntry({ year, month, day, timezone, updatedAt: Date.now() }));
  };
  async function addSigns(count: number): Promise<void> {
    // Locks all three buttons, so that two batches are not written at once.
    setBusy(true);
    const made = madeUpReadings({ scope, count, seed: count });
    await keepMadeUpReadings(readings.repository.store, scope, made);
    setBusy(false);
  }

  return (
    <main className={styles.page}>
      <HallTab />
      <details className={styles.fields}>
        <summary>Day, birth, signs</summary>
        <label>
          Noon of the day{' '}
          <input type="date" onChange={(event) => setDay(event.currentTarget.valueAsDate)} />
        </label>
        <label>
          Birth{' '}
          <input type="date" onChange={(event) => setBirth(event.currentTarget.valueAsDate)} />
        </label>
        {[1, 20, 2000].map((count) => (
          <button key={count} type="button" disabled={isBusy} onClick={() => void addSigns(count)}>
            {`Add ${count}`}
          </button>
        ))}
      </details>
    </main>
  );
}

export default { id: 'hall', title: 'The Library', Component: HallSample } satisfies CataloguePage;
