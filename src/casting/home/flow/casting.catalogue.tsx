/*
 * Drives a `HomeDialState` with plain buttons and fields, so the whole way from input to sign can
 * be tried without the plate. Taps and typing go to `home` and its parts; what changes comes back
 * through `home.view`, which draws the page anew. A finished cast opens a bare sheet in place of
 * the real viewer, while the usage log and the raw state are printed below. The speed bench finds
 * its way by the words "At once" and "Close" and by the test id `opened-sign`, so these have to
 * stay as they are.
 */
import { useEffect, useReducer, useState } from 'react';
import { addUsageSink } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { castMethodLabel } from '#signs/words/cast-method-label.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushSheetRoute } from '#ui/sheets/sheet-route.tsx';
import { useListenable, useValue } from '#ui/use-value.ts';
import { coinFooterOf } from '../coins/coin-footer.ts';
import { useHintSources } from '../panel/use-hint-sources.ts';
import type { ThreeNumbers } from '../state/cast-input.ts';
import { castModes } from '../state/cast-modes.ts';
import { HomeDialState } from '../state/home-dial-state.ts';
import { shownGuidance } from '../state/home-guidance.ts';
import { castModeOf } from '../state/home-view.ts';
import styles from './casting.module.css';

/** Stands in for the sign's card. */
function SignSheet({ sign }: { readonly sign: SignResult }) {
  // May be undefined outside a layer; the button then does nothing.
  const layer = useLayer();
  return (
    <div className={styles.sheet}>
      <h2 data-testid="opened-sign">{sign.content.transition}</h2>
      <ul>
        {sign.content.actions.map(({ id, text }) => (
          <li key={id}>{text}</li>
        ))}
      </ul>
      <SampleButton onTap={() => layer?.close()}>Close</SampleButton>
    </div>
  );
}

/**
 * Handed to the home state as its viewer. Awaiting without returning keeps whatever the route
 * resolves to from reaching the caller.
 */
const openSignViewer = async (sign: SignResult) => {
  await pushSheetRoute(<SignSheet sign={sign} />, { screen: 'signPaper' });
};

/** The state of the home screen without its views: inputs, casts, coins, and what is logged. */
function CastingPage() {
  const services = useServices();
  const text = useText();
  const { active } = useMotionSettings();
  // Made once by the initializer and kept over all renders; a new one at each render would lose
  // the cast under way and set off the effects below again.
  const [home] = useState(() => new HomeDialState({ services, openSignViewer }));
  const view = useValue(home.view);
  // At mount the effects run in the order written: the state is started, then given its words,
  // then told whether the page is active. What `start` returns stops it when the page goes.
  useEffect(() => home.start(), [home]);
  useEffect(() => home.setText(text), [home, text]);
  useEffect(() => home.life.setActive(active), [home, active]);
  const { castInput: input } = view;
  const guidance = shownGuidance(view, text, useHintSources());
  // The method in use decides which button is pressed and which of the inputs below are there.
  const { key } = castModeOf(view);

  return (
    <main className={styles.page}>
      <header>
        <h1>{guidance.title}</h1>
        <p>{guidance.subtitle}</p>
      </header>
      <Samples title="Method">
        {castModes.map((mode) => (
          <button
            key={mode.key}
            type="button"
            aria-pressed={mode.key === key}
            onClick={() => home.chooseCastMethod(mode.key)}
          >
            {castMethodLabel(text, mode.key)}
          </button>
        ))}
      </Samples>

      <Samples title="Inputs">
        {key === 'text' && (
          <input
            aria-label="Question"
            value={input.question}
            onChange={({ target }) => home.inputs.update({ question: target.value })}
          />
        )}
        {key === 'numbers' &&
          ([0, 1, 2] as const).map((place) => (
            <input
              key={place}
              aria-label={`Number ${place + 1}`}
              inputMode="numeric"
              value={input.numbers[place] ?? ''}
              onChange={({ target }) => {
                // An emptied field parses to NaN, which becomes undefined and shows as empty
                // again; a 0 goes the same way. "12a" gives 12.
                const number = Number.parseInt(target.value, 10) || undefined;
                // `with` copies the three numbers and replaces the one at `place`, so the state's
                // own array is left untouched. Its result is typed as a plain array, hence the
                // cast back; the length stays three.
                const numbers = input.numbers.with(place, number) as unknown as ThreeNumbers;
                home.inputs.update({ numbers });
              }}
            />
          ))}
        {key === 'observed' && (
          <>
            <TrigramChoice
              label="Seen"
              value={input.objectNumber}
              onChoose={(objectNumber) => home.inputs.update({ objectNumber })}
            />
            <TrigramChoice
              label="Direction"
              value={input.observed.input.trigramNumber}
              onChoose={(number) => home.heading.pickDirectionByHand(number)}
            />
          </>
        )}
        {key === 'coins' && <Coins home={home} />}
        <button
          type="button"
          aria-pressed={input.timeMode === 'chosen'}
          onClick={() => home.inputs.chooseCastTime({ year: 2026, month: 3, day: 29 }, 1)}
        >
          丑时, 2026-03-29
        </button>
        <button type="button" onClick={() => home.inputs.setTimeMode('now')}>
          Now
        </button>
      </Samples>

      <Samples title="Cast">
        <SampleButton onTap={() => home.startCastFromPill()}>By button</SampleButton>
        <SampleButton onTap={() => home.tryStartCast({ withCue: true })}>At once</SampleButton>
        <SampleButton onTap={() => home.core.dial.keyboardCommit()}>Turn the plate</SampleButton>
      </Samples>
      <Log />
      <pre className={styles.log}>{stateLines(home)}</pre>
    </main>
  );
}

/**
 * Reads `home.now` while rendering and subscribes to nothing; it is the page's
 * `useValue(home.view)` that has it called again.
 */
function stateLines({ now }: HomeDialState): string {
  // Taken out of `rest` because they are large: most come back below as a short line,
  // `frozenGuidance` is left out altogether.
  const { momentSnapshot, observerBasis, guidance, frozenGuidance, coinsResultSign, ...rest } = now;
  // The offset is in minutes: 60 is shown as UTC+1.
  const { pillars, offsetMinutes } = momentSnapshot;
  const shown = {
    moment: `${pillars.dayPair.name} ${pillars.hourPair.name}, UTC+${offsetMinutes / 60}`,
    sky: `${observerBasis.kind} ${observerBasis.city?.name ?? ''}`,
    today: guidance.todaySign?.content.transition,
    coins: coinsResultSign?.content.transition,
    ...rest,
  };
  // `stringify` skips undefined fields, so `today` and `coins` get a line once there is a sign.
  // The marks are stripped from the values as well: `"moment": "A B, UTC+1",` ends up as `moment:
  // A B UTC+1`.
  return JSON.stringify(shown, null, 1).replace(/["{},]/g, '');
}

interface TrigramChoiceProps {
  readonly label: string;
  /**
   * The place in the list of names: 0 for the dash, 1 for 乾, up to 8 for 坤.
   */
  readonly value: number;
  readonly onChoose: (number: number) => void;
}

/**
 * The position of a name in the list is its number, so the order of the names must not change. A
 * select gives its value as a string, which is turned into a number before `onChoose` gets it.
 */
function TrigramChoice({ label, value, onChoose }: TrigramChoiceProps) {
  return (
    <label>
      {label}{' '}
      <select value={value} onChange={({ target }) => onChoose(Number(target.value))}>
        {['–', '乾', '兑', '离', '震', '巽', '坎', '艮', '坤'].map((name, number) => (
          <option key={name} value={number}>
            {name}
          </option>
        ))}
      </select>
    </label>
  );
}

/**
 * `coinFooterOf` picks what can be done next, and the buttons follow from its answer alone. With
 * "open" there are two, to open the sign or to throw anew; with "cast" there is just the latter.
 */
function Coins({ home }: { readonly home: HomeDialState }) {
  const { coins, panel } = home;
  // The step is kept apart from `home.view`. Without this subscription the footer would still show
  // the old button after a change of step that leaves the view alone.
  useListenable(panel.stepTracker.value);
  const view = useValue(home.view);
  // May be undefined; the number after the last dot is then missing.
  const frame = useValue(coins.castFrame);
  const footer = coinFooterOf(view, panel.stepTracker.value.value);
  return (
    <>
      {footer === 'begin' && <SampleButton onTap={() => panel.goToStep(2)}>Begin</SampleButton>}
      {footer === 'goOn' && <SampleButton onTap={() => panel.goToStep(2)}>Go on</SampleButton>}
      {footer === 'toss' && (
        <SampleButton onTap={() => coins.tossNextLine()}>Throw the coins</SampleButton>
      )}
      {footer === 'open' && (
        <SampleButton onTap={() => home.openCoinsResult()}>Open the sign</SampleButton>
      )}
      {(footer === 'open' || footer === 'cast') && (
        <SampleButton onTap={() => coins.rerollCoins()}>Throw anew</SampleButton>
      )}
      <output className={styles.lines}>
        {view.castInput.coins.join(' ')} · {view.coinPhase} · {frame?.gather.toFixed(2)}
      </output>
    </>
  );
}

/**
 * The fifteenth line pushes out the oldest.
 */
const keptLines = 14;

/**
 * Puts the newest event on top, as its name and the bare values of its fields. The reducer works
 * from the lines before, so the sink never needs to know them and can be added once, at mount; the
 * function `addUsageSink` returns takes it away again.
 */
function Log() {
  const [lines, add] = useReducer(
    (before: readonly string[], line: string) => [line, ...before].slice(0, keptLines),
    [],
  );
  useEffect(
    () => addUsageSink((event, fields) => add(`${event} ${Object.values(fields).join(' ')}`)),
    [],
  );
  return (
    <pre className={styles.log} data-testid="usage-log">
      {lines.join('\n')}
    </pre>
  );
}

export default {
  id: 'casting',
  title: 'Casting: state and flow',
  Component: CastingPage,
} satisfies CataloguePage;
