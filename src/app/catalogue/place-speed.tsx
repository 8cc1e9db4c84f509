/*
 * Measures city search and nearest-city lookup in the browser and lists the medians in a table.
 * Everything that has to be loaded is loaded before the first measurement, so the figures contain
 * lookup time alone. The results are set in one go at the end, and `place.browser-bench.ts` relies
 * on that when it reads the table.
 */
import { useState } from 'react';
import { loadMoreNames } from '#place/location/load-city-index.ts';
import { nameScripts } from '#place/location/name-scripts.ts';
import { nearestCityPreferringPopulous } from '#place/location/nearest-city.ts';
import { searchCities } from '#place/picker/city-search.ts';
import { useServices } from '#services/use-services.ts';
import { medianMs } from '#ui/catalogue/median-ms.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import styles from './place-samples.module.css';

/**
 * An odd number, so that one run lies exactly in the middle.
 */
const runs = 41;

/** How long the page stands still at each key press and at each position found. */
export function PlaceSpeed() {
  const { location } = useServices();
  const [figures, setFigures] = useState<readonly (readonly [string, number])[]>([]);
  const measure = async () => {
    const index = await location.loadCityIndex();
    // Without this the searches in all names would have fewer names to go through.
    for (const script of nameScripts) await loadMoreNames(index, script);
    // Eight letters, matching the `run % 8` below; changing their number means changing both.
    // Varying the letter keeps one lucky or costly letter from deciding the figure. The
    // nearest-city runs likewise move over the globe: run 20 asks for latitude 0 and longitude
    // 160.
    const letters = 'aeiosmzq';
    setFigures([
      ['search, one letter', medianMs(runs, (run) => searchCities(index, letters[run % 8]!, 'en'))],
      [
        'search, one letter in all names',
        medianMs(runs, (run) => searchCities(index, letters[run % 8]!, 'fr')),
      ],
      ['search, a word', medianMs(runs, () => searchCities(index, 'springf', 'en'))],
      ['search without a hit', medianMs(runs, () => searchCities(index, 'xqz', 'fr'))],
      [
        'nearest city',
        medianMs(runs, (run) => nearestCityPreferringPopulous(index, run * 4 - 80, run * 8)),
      ],
    ]);
  };
  return (
    <Samples title="Speed">
      <SampleButton onTap={measure}>Measure</SampleButton>
      <table className={styles.figures} data-testid="place-speed">
        <tbody>
          {figures.map(([name, ms]) => (
            <tr key={name}>
              <td>{name}</td>
              <td>{ms.toFixed(2)} ms</td>
            </tr>
          ))}
        </tbody>
      </table>
    </Samples>
  );
}
