/*
 * Shows the real shelf page and, while fewer than 100 signs are on it, a button that fills it. The
 * made-up readings go straight into the repository's store under the current scope, so they land
 * with whoever is signed in, or with the guest.
 */
import { useState } from 'react';
import ShelfPage from '#reading/shelf/shelf.page.tsx';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import { keepMadeUpReadings, madeUpReadings } from '#store/readings/made-up-readings.ts';
import { SampleButton } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import styles from './shelf.module.css';

/** The shelf by itself, and somebody's ten years of readings to fill it with. */
function ShelfSample() {
  const { readings } = useServices();
  const { scope, shelfSigns } = useReadings();
  const [isBusy, setBusy] = useState(false);

  async function fill(): Promise<void> {
    // Takes the button away while the readings are being written, so a second tap cannot start
    // another filling.
    setBusy(true);
    await keepMadeUpReadings(readings.repository.store, scope, madeUpReadings({ scope }));
    setBusy(false);
  }

  return (
    <main className={styles.page}>
      <ShelfPage />
      {shelfSigns.length < 100 && !isBusy && (
        <div className={styles.fill}>
          <SampleButton onTap={() => void fill()}>Make up 2,000 readings</SampleButton>
        </div>
      )}
    </main>
  );
}

export default {
  id: 'shelf',
  title: 'The shelf with a great many signs',
  Component: ShelfSample,
} satisfies CataloguePage;
