import { useState } from 'react';
import { natalShareItem } from '#natal/share/natal-share-item.ts';
import type { Sharing } from '#platform/sharing.ts';
import { openSharePanel } from '#services/share-panel.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { exampleSigns } from '#signs/engine/example-signs.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { computeNatalChart } from '#store/birth/natal-chart.ts';
import { natalEntry } from '#store/birth/natal-entry.ts';
import { SampleButton } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import styles from './share.catalogue.module.css';
import { signShareItem } from './sign-share-item.ts';

/** What the device's share sheet does with a picture. */
const devices: Readonly<Record<string, Sharing>> = {
  'takes it': {
    takesPictures: () => true,
    share: async () => ({ status: 'shared', target: 'com.tencent.mm' }),
  },
  'is dismissed': { takesPictures: () => true, share: async () => ({ status: 'dismissed' }) },
  fails: { takesPictures: () => true, share: () => Promise.reject(new Error('No share sheet')) },
  "isn't there": { takesPictures: () => false, share: async () => ({ status: 'unavailable' }) },
};

/**
 * The three differ in how much of the birth is known. Fields that aren't known are left out
 * altogether, not set to null or zero.
 */
const births = {
  'A year': { year: 1990 },
  'A day': { year: 1990, month: 5, day: 12 },
  'An hour': { year: 1990, month: 5, day: 12, hour: 7 },
} as const;

/** Every picture that can be sent, with a stand-in for the device that takes it. */
function ShareSamples() {
  const { platform, readings: all } = useServices();
  const readings = useReadings();
  const [device, setDevice] = useState('');
  const { library } = all.repository.libraries.value;
  // Read in each render, so the sign with a question is cast anew for the present time whenever
  // this page renders.
  const instantMs = platform.clock.now();
  const asked = SignEngine.compute(
    castingRequest({ instantMs, methodKind: 'text', text: 'Shall we go out together?' }),
  );
  // The sign with a question comes first, so the cut to twelve can't drop it, and the benchmark,
  // which taps the first button, finds the question option. Four signs on the shelf would leave 12
  // - 1 - 4 = 7 places for examples.
  const signs = [asked, ...readings.shelfSigns, ...exampleSigns(platform.zone)].slice(0, 12);
  return (
    <main className={styles.page}>
      <label>
        The share sheet{' '}
        <select
          value={device}
          onChange={({ target }) => {
            setDevice(target.value);
            // Changes the existing object instead of replacing it, so whoever already holds
            // `platform.sharing` meets the new methods. The panel asks `takesPictures` only when
            // it mounts, so the device has to be chosen before a picture is opened.
            Object.assign(platform.sharing, devices[target.value]);
          }}
        >
          <option value="">is the device's own</option>
          {Object.keys(devices).map((name) => (
            <option key={name}>{name}</option>
          ))}
        </select>
      </label>
      <div className={styles.buttons}>
        {signs.map((sign) => (
          <SampleButton
            key={sign.id}
            onTap={() =>
              void openSharePanel(
                signShareItem({
                  ...{ sign, readings, library },
                  ...{ changes: all.changes, photos: all.photos },
                }),
              )
            }
          >
            {sign.content.transition}
          </SampleButton>
        ))}
      </div>
      <div className={styles.buttons}>
        {Object.entries(births).map(([name, birth]) => (
          <SampleButton
            key={name}
            onTap={() => {
              // Built on the tap, so no chart is computed while the page merely renders. The
              // device's time zone is added to each birth here.
              const entry = natalEntry({ ...birth, timezone: platform.zone.id });
              void openSharePanel(natalShareItem(computeNatalChart(entry)));
            }}
          >
            {name}
          </SampleButton>
        ))}
      </div>
    </main>
  );
}

export default {
  id: 'share',
  title: 'Pictures to share',
  Component: ShareSamples,
} satisfies CataloguePage;
