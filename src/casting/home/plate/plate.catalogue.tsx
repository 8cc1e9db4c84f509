/*
 * Shows the home stage by itself, with sliders and buttons in place of the app's real sky, panel
 * and casting. Slider values live in React state and reach the stage through a render, while the
 * sample coins announce their own movement and are read afresh whenever the stage asks for
 * positions. The dial, coins and flash are made once and kept, and the dial's callbacks report to
 * a small notifier whose text appears among the controls.
 */
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { ValueNotifier } from '#base/notifier.ts';
import type { AmbientSky } from '#calendar/ambient-sky.ts';
import { radiansPerDegree } from '#calendar/angles.ts';
import { momentSnapshotAt } from '#calendar/moment.ts';
import { branches } from '#calendar/sexagenary.ts';
import { useText } from '#l10n/use-text.tsx';
import { doubleHourCaption } from '#l10n/words/double-hour-caption.ts';
import { localizedTermCountdown } from '#l10n/words/term-status.ts';
import { pageAddress } from '#platform/page-address.ts';
import { useServices } from '#services/use-services.ts';
import { hexagramChangeTitle } from '#signs/tables/cast-title.ts';
import { changedLines, hexagramForLines, linesOfTrigrams } from '#signs/tables/hexagram-lines.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { bodyRect, widthOf } from '#ui/layout/device-layout.ts';
import { useDeviceLayout } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useValue } from '#ui/use-value.ts';
import { PlateLightSource } from '../../painters/plate-flash.ts';
import type { CastDialConfig, DialValues } from './cast-dial.ts';
import { CastDialState } from './cast-dial-state.ts';
import { valuesAtRest } from './dial-values.ts';
import { type HomeDialLayout, homeDialLayoutFor } from './home-dial-layout.ts';
import { HomeDialStage } from './home-dial-stage.tsx';
import styles from './plate.module.css';
import { SampleCoins } from './sample-coins.ts';
import type { StagePositions } from './stage-positions.ts';

/**
 * The bounds hold for the sliders alone; a value from the address is taken as it comes.
 */
const settings = {
  sunAltitude: { label: 'Sun, height', low: -40, high: 80, value: 12 },
  sunAzimuth: { label: 'Sun, bearing', low: 0, high: 358, value: 120 },
  moonAltitude: { label: 'Moon, height', low: -20, high: 70, value: 30 },
  moonAzimuth: { label: 'Moon, bearing', low: 0, high: 358, value: 200 },
  moonElongation: { label: 'Moon, phase', low: 0, high: 360, value: 140 },
  panel: { label: 'Panel', low: 0, high: 2, value: 0 },
  page: { label: 'Open page', low: 0, high: 1, value: 0 },
  step: { label: 'Its step', low: 0, high: 2, value: 1 },
} as const;
type Setting = keyof typeof settings;
type Values = Readonly<Record<Setting, number>>;

/** The address may set any of them: `?sunAltitude=3&panel=1.5&method=dial&sky=none`. */
const wanted = new URLSearchParams(pageAddress().search);
/**
 * With `?panel=1.5` the panel starts at 1.5 and all the others at the values above.
 */
const firstValues = Object.fromEntries(
  Object.entries(settings).map(([name, { value }]) => [name, Number(wanted.get(name) ?? value)]),
) as Values;

/**
 * The keys also fill the select box. The required turning is one full turn for `time` and one and
 * a half for `dial`.
 */
const methods: Readonly<Record<string, CastDialConfig>> = {
  time: { methodKey: 'time', required: 2 * Math.PI, settleBeforeCommit: false, enabled: true },
  dial: { methodKey: 'dial', required: 3 * Math.PI, settleBeforeCommit: true, enabled: true },
};

/**
 * Rounds the values, so that small slider movements often give the same figures: a bearing of
 * 120.9 becomes 120, and 121 becomes 122. Illumination runs from 0 at an elongation of 0 to 20 at
 * 180, and the starting 140 gives 18.
 */
const skyOf = (values: Values): AmbientSky => ({
  sunAltitude: Math.round(values.sunAltitude),
  sunAzimuth: Math.round(values.sunAzimuth / 2) * 2,
  isAfternoon: values.sunAzimuth > 180,
  moonAltitude: Math.round(values.moonAltitude),
  moonAzimuth: Math.round(values.moonAzimuth / 2) * 2,
  moonIllumination: Math.round(10 - 10 * Math.cos(values.moonElongation * radiansPerDegree)),
});

/**
 * Builds the positions from the layout, the sliders and the coins as they are at the moment of the
 * call. What the catalogue has no control for is given a fixed value, such as an entrance that is
 * already complete.
 */
function positionsFrom(
  layout: HomeDialLayout,
  keyboardHeight: number,
  { panel, page, step }: Values,
  coins: SampleCoins,
): StagePositions {
  const { smallPanelTop, availableHeight } = layout;
  // Above 0 from the first moment the coins come out until they are wholly gone, so the panel key
  // stays on coins through both animations.
  const hand = coins.hand.value;
  // Keeps at least 150 of the available height below the panel's top. With a height of 700 and a
  // small top of 600 this gives 550, and the detents are then 550, 315 and 80.
  const small = Math.min(smallPanelTop, availableHeight - 150);
  return {
    layout,
    keyboardHeight,
    panelKey: hand > 0 ? 'method:coins' : 'method:text',
    detentTops: [small, availableHeight * 0.45, 80],
    detentPosition: panel,
    stepTops: [small, availableHeight * 0.55, 130],
    stepPosition: step,
    clampedStep: step,
    stageProgress: page,
    coinStage: hand,
    entrance: 1,
    entranceReduced: false,
    flowFade: 1,
    reducedMotion: prefersReducedMotion(),
    casting: false,
    coinStageActive: coins.active,
    shortCardSpace: false,
    placeHintHeight: 0,
    castFrame: coins.castFrame,
  };
}

/**
 * Names the sign by two hexagrams: the one the trigrams make, and the one that follows when the
 * moving line changes.
 */
const signOf = ({ upper, lower, moving }: DialValues): string => {
  const lines = linesOfTrigrams(upper, lower);
  return hexagramChangeTitle('zh', {
    primary: hexagramForLines(lines),
    changed: hexagramForLines(changedLines(lines, [moving])),
  });
};

function PlatePage() {
  const { sound } = useServices();
  const text = useText();
  const device = useDeviceLayout();
  const { keyboardHeight } = useWindowData();
  const [values, setValues] = useState(firstValues);
  const [hasSky, setHasSky] = useState(wanted.get('sky') !== 'none');
  // Any other name in the address falls back to `time`, so the lookup in `methods` finds a config.
  const [method, setMethod] = useState(wanted.get('method') === 'dial' ? 'dial' : 'time');
  const [notes] = useState(() => new ValueNotifier('Turn the plate'));
  const note = useValue(notes);

  // Made in a state initializer so that the same three objects last as long as the page. New ones
  // at each render would make the stage close and reopen its show.
  const [{ dial, coins, flash }] = useState(() => {
    // Shared by the callbacks: `onValues` keeps the latest values here, and `onCommit` reads the
    // sign from them.
    let drawn = valuesAtRest;
    const dial = new CastDialState(sound, methods[method]!, {
      onValues: (next) => {
        drawn = next;
      },
      onCommit: () => {
        // Reads the dial's present config and not `method`, which in this closure stays what it
        // was at the first render.
        notes.value = dial.config.settleBeforeCommit ? signOf(drawn) : 'The bell, and a sign';
        // The reset comes 900 ms after the commit has been accepted, which leaves the result
        // standing for a moment.
        setTimeout(() => dial.resetAfterCast(), 900);
        return true;
      },
      onTap: () => {
        notes.value = 'A tap';
      },
    });
    return { dial, coins: new SampleCoins(), flash: new PlateLightSource() };
  });
  // Passes a newly chosen method to the existing dial, which was built with the first one.
  useEffect(() => dial.configure(methods[method]!), [dial, method]);

  const layout = useMemo(
    () => homeDialLayoutFor(device, { keyboardHeight }),
    [device, keyboardHeight],
  );
  // As in the app, where the rail takes a strip of a wide window.
  const body = bodyRect(device);
  // Keeps one array, so that the stage doesn't renew its listeners at each render.
  const moving = useMemo(() => [coins], [coins]);
  const sky = useMemo(() => (hasSky ? skyOf(values) : undefined), [hasSky, values]);
  // Taken once, so the hour and term shown don't advance while the page stays open.
  const moment = useMemo(() => momentSnapshotAt(Date.now(), 480), []);

  // Copies the values of the render it was made in and replaces one of them.
  const set = (name: Setting) => (value: number) => setValues({ ...values, [name]: value });
  const controls: ReactNode = (
    <div className={styles.card}>
      <div className={styles.buttons}>
        <output>{note}</output>
        <select value={method} onChange={(event) => setMethod(event.target.value)}>
          {Object.keys(methods).map((key) => (
            <option key={key}>{key}</option>
          ))}
        </select>
        <button type="button" onClick={() => flash.flash(0xfff0dfae, 0.5)}>
          Flash
        </button>
        <button type="button" onClick={() => dial.spinForCast()}>
          Spin
        </button>
        <button type="button" onClick={() => void coins.toggleHand()}>
          Coins
        </button>
        <button type="button" onClick={() => void coins.throwLine()}>
          Throw
        </button>
        <button type="button" onClick={() => setHasSky(!hasSky)}>
          Sky
        </button>
        <input placeholder="Keyboard" size={8} />
      </div>
      {Object.entries(settings).map(([name, { label, low, high }]) => (
        <label key={name}>
          {label}
          <input
            type="range"
            min={low}
            max={high}
            step="any"
            value={values[name as Setting]}
            onChange={(event) => set(name as Setting)(Number(event.target.value))}
          />
          {values[name as Setting].toFixed(high > 2 ? 0 : 2)}
        </label>
      ))}
    </div>
  );

  // The `positions` closure holds this render's slider values but reads the coins live, so a throw
  // moves on the stage without a render here. At a `page` of 0 the prop is false, and the stage
  // makes no element for it.
  return (
    <main className={styles.page} style={{ marginLeft: body.left, width: widthOf(body) }}>
      <HomeDialStage
        positions={() => positionsFrom(layout, keyboardHeight, values, coins)}
        {...{ moving, dial, flash, sound, sky }}
        coins={coins.stage}
        face={{
          hourBranch: branches[moment.pillars.hourBranch]!,
          termName: moment.termStatus.current,
        }}
        captions={{
          left: doubleHourCaption(text, moment),
          right: localizedTermCountdown(text, moment.termStatus),
          moonElongation: values.moonElongation,
        }}
        onCorner={(side) => {
          notes.value = `The ${side} corner`;
        }}
        methodRow={<div className={styles.row}>Methods</div>}
        todayCard={controls}
        page={values.page > 0 && <div className={styles.card}>A page</div>}
      />
    </main>
  );
}

export default {
  id: 'plate',
  title: 'Cast plate',
  Component: PlatePage,
} satisfies CataloguePage;
