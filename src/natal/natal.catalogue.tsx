/*
 * Lets a developer enter any birth as raw text, keep it in the real store and open the pages that
 * show it. Examples fill the form, the form's texts are turned into an entry on submit, and the
 * message tells whether it was kept and whether a chart can be computed from it. The draft is
 * bypassed, so births that the edit page would refuse to save can be tried too.
 */
import { useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { openNatalPage } from '#services/natal-page.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { computeNatalChart } from '#store/birth/natal-chart.ts';
import { type NatalEntry, natalEntry } from '#store/birth/natal-entry.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useListenable } from '#ui/use-value.ts';
import { birthMomentSummary } from './birth-summary.ts';
import styles from './natal.catalogue.module.css';
import { useCities } from './use-cities.ts';

/**
 * Gives the order of the inputs as well as the keys of the form. Each name but cityId and
 * longitude goes into the entry under the same name, so a new one must be a field of the entry or
 * be taken apart in entryOf.
 */
const fieldNames = [
  'year',
  'month',
  'day',
  'hour',
  'minute',
  'timezone',
  'cityId',
  'longitude',
] as const;
type FieldName = (typeof fieldNames)[number];
/**
 * Texts as typed, so that half-written numbers survive in the inputs. A missing field and an empty
 * one mean the same for the numbers.
 */
type Fields = Readonly<Partial<Record<FieldName, string>>>;

/**
 * The keys are the labels of the buttons, and an example replaces the whole form: fields that it
 * lacks become empty.
 */
const examples: Readonly<Record<string, Fields>> = {
  'Year alone': { year: '1990' },
  'To the day': { year: '1990', month: '5', day: '12', timezone: 'Asia/Shanghai' },
  'To the hour': { year: '1990', month: '5', day: '12', hour: '8', timezone: 'Europe/Berlin' },
  'By the Sun of Ürümqi': {
    ...{ year: '1995', month: '6', day: '1', hour: '1', minute: '20', timezone: 'Asia/Shanghai' },
    ...{ cityId: '1529102', longitude: '87.60' },
  },
  'As spring begins': {
    ...{ year: '1984', month: '2', day: '4', hour: '23', timezone: 'Asia/Shanghai' },
  },
  'Between the new years': {
    ...{ year: '1996', month: '2', day: '10', hour: '12', minute: '0', timezone: 'Asia/Shanghai' },
  },
};

function entryOf({ timezone, cityId, longitude, ...date }: Fields): NatalEntry {
  // Empty texts are left out, because Number('') is 0 and would turn an unknown hour into
  // midnight. The text "0" is truthy and stays, so minute 0 is kept.
  const numbers = Object.fromEntries(
    Object.entries(date).flatMap(([name, text]) => (text ? [[name, Number(text)]] : [])),
  );
  // The longitude alone decides whether there is a birthplace. It is stored in hundredths of a
  // degree, "87.60" as 8760, and rounded since the product may miss a whole number by a fraction.
  const birthplace = longitude
    ? { cityId: Number(cityId), lonE2: Math.round(Number(longitude) * 100) }
    : undefined;
  // The 0 comes before the spread, so that a typed year replaces it.
  return natalEntry({ year: 0, ...numbers, timezone, birthplace, updatedAt: Date.now() });
}

/**
 * Computes the chart just to see whether it throws; an empty text means that it didn't.
 */
function chartErrorOf(entry: NatalEntry): string {
  try {
    computeNatalChart(entry);
    return '';
  } catch (error) {
    return `, but without a chart: ${error}`;
  }
}

/** Any birth, kept as the user's own. */
function BirthPage() {
  const text = useText();
  const { natal } = useServices();
  const cities = useCities();
  // Draws the page again when the store changes, which keeps the "Kept now" line current.
  useListenable(natal);
  const [fields, setFields] = useState<Fields>(examples['To the hour']!);
  const [message, setMessage] = useState('');

  async function keep(): Promise<void> {
    const entry = entryOf(fields);
    try {
      // Stored before the chart is tried, so an entry without a chart is kept all the same, and
      // the message says both.
      await natal.setEntry(entry);
      setMessage(`Kept${chartErrorOf(entry)}`);
    } catch (error) {
      setMessage(`Not kept: ${error}`);
    }
  }

  return (
    <main className={styles.page}>
      <div className={styles.row}>
        {Object.entries(examples).map(([name, example]) => (
          <button key={name} type="button" onClick={() => setFields(example)}>
            {name}
          </button>
        ))}
      </div>
      <form
        className={styles.fields}
        onSubmit={(event) => {
          // Otherwise the browser would submit the form itself and load the page anew, losing the
          // state.
          event.preventDefault();
          void keep();
        }}
      >
        {fieldNames.map((name) => (
          <label key={name}>
            {name}
            <input
              name={name}
              value={fields[name] ?? ''}
              onChange={(event) => setFields({ ...fields, [name]: event.target.value })}
            />
          </label>
        ))}
        <button type="submit">Keep this birth</button>
      </form>
      <p role="status">{message}</p>
      <p>Kept now: {natal.entry ? birthMomentSummary(text, natal.entry, cities) : 'none'}</p>
      <button type="button" onClick={() => void openNatalPage()}>
        Open the natal page
      </button>
      <button type="button" onClick={() => void openRoute('natalSheet', {})}>
        Open the birth sheet
      </button>
      <button type="button" onClick={() => void openRoute('natalEdit', { editExisting: true })}>
        Open the edit page
      </button>
    </main>
  );
}

export default {
  id: 'natal',
  title: 'Birth and natal page',
  Component: BirthPage,
} satisfies CataloguePage;
