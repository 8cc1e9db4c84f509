/*
 * A catalogue page for opening the paper or the card of a hexagram that is put together by hand.
 * The controls choose the hexagram, its changing lines, the casting method and the question;
 * sign() turns them into a real result through the engine each time a button is tapped. Another
 * button enters or clears a birth, so that the paper can be seen with and without one.
 */
import { useState } from 'react';
import { openSignPaper } from '#services/sign-paper.ts';
import { openSignViewer } from '#services/sign-viewer.ts';
import { useServices } from '#services/use-services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import { natalEntry } from '#store/birth/natal-entry.ts';
import { SampleButton } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useListenable } from '#ui/use-value.ts';
import styles from './paper.catalogue.module.css';

const seedId = '6f1a3c9e-2b47-4d58-8e60-1f2a3b4c5d6e';
/**
 * These names are the options in the list, their values and the keys in requestFor all at once. A
 * new method needs an entry there too, or its lookup no longer type-checks.
 */
const methods = ['coins', 'numbers', 'observed', 'time, with you', 'daily'] as const;
type Method = (typeof methods)[number];

/** What a request has besides its lines, so that each part of a paper can be seen. */
const requestFor = (method: Method) =>
  ({
    coins: { methodKind: 'coins' },
    numbers: { methodKind: 'numbers' },
    observed: { methodKind: 'observed', directionTrigram: 6 },
    'time, with you': { methodKind: 'time', rule: 'now/1', seedId, layer: 0 },
    daily: { methodKind: 'daily' },
  })[method];

/** Opens the paper of any hexagram, with any lines changing. */
function PaperSamples() {
  const { platform, natal } = useServices();
  // Renders again when the birth is entered or cleared; the last button reads natal.entry to
  // choose both its label and what it does.
  useListenable(natal);
  const [hexagram, setHexagram] = useState(11);
  // Line numbers from 1 to 6, in rising order. The plain sort used when one is added compares them
  // as text, which is right only because each has a single digit.
  const [moving, setMoving] = useState<readonly number[]>([1]);
  const [method, setMethod] = useState<Method>('numbers');
  const [question, setQuestion] = useState('');

  function sign(): SignResult {
    const { clock, zone } = platform;
    // Read once, so that the instant and the time zone offset belong to the same moment.
    const instantMs = clock.now();
    const lines = hexagramLines(hexagram);
    const coins = lines.map((isYang, place) => {
      // Places count from 0, but the checkboxes count from 1.
      const isMoving = moving.includes(place + 1);
      if (isYang) return isMoving ? 9 : 7;
      return isMoving ? 6 : 8;
    });
    const moment = {
      instantMs,
      tzOffsetMinutes: zone.offsetMinutesAt(instantMs),
      tzLabel: zone.id,
      homeTimezone: zone.id,
    };
    // The cast is computed from coins whatever method is chosen, because that way the lines can be
    // dictated.
    const cast = SignEngine.compute(castingRequest({ ...moment, methodKind: 'coins', coins }));
    // The method's fields are spread last, so they replace methodKind from the coin cast. The
    // reading stays as computed; only the input tells of another method.
    return {
      ...cast,
      input: { ...cast.input, question, text: question, ...requestFor(method) },
    };
  }

  return (
    <main className={styles.page}>
      <label>
        Hexagram{' '}
        <select value={hexagram} onChange={({ target }) => setHexagram(Number(target.value))}>
          {hexagrams.map(({ number, name }) => (
            <option key={number} value={number}>
              {number} {name}
            </option>
          ))}
        </select>
      </label>
      <fieldset>
        <legend>Lines that change</legend>
        {[1, 2, 3, 4, 5, 6].map((line) => (
          <label key={line}>
            <input
              type="checkbox"
              checked={moving.includes(line)}
              onChange={({ target }) =>
                setMoving(
                  target.checked
                    ? [...moving, line].sort()
                    : moving.filter((other) => other !== line),
                )
              }
            />
            {line}
          </label>
        ))}
      </fieldset>
      <label>
        Cast by{' '}
        <select value={method} onChange={({ target }) => setMethod(target.value as Method)}>
          {methods.map((name) => (
            <option key={name}>{name}</option>
          ))}
        </select>
      </label>
      <label>
        Question <input value={question} onChange={({ target }) => setQuestion(target.value)} />
      </label>
      <div className={styles.buttons}>
        <SampleButton onTap={() => void openSignPaper(sign())}>Open the paper</SampleButton>
        <SampleButton
          onTap={() => {
            // Kept in a variable because each call to sign() makes a new result, and the viewer
            // should get the same one as its sign and in its list.
            const only = sign();
            void openSignViewer(only, { signs: [only] });
          }}
        >
          Open the card
        </SampleButton>
        <SampleButton
          onTap={() =>
            void (natal.entry
              ? natal.clear()
              : natal.setEntry(natalEntry({ year: 1990, month: 5, day: 12, timezone: 'UTC' })))
          }
        >
          {natal.entry ? 'Forget the birth' : 'Enter a birth'}
        </SampleButton>
      </div>
    </main>
  );
}

export default {
  id: 'paper',
  title: 'Paper of a sign',
  Component: PaperSamples,
} satisfies CataloguePage;
