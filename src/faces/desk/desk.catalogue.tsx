/*
 * Shows the desk in the catalogue at a chosen time, place and posture. The choice starts from the
 * address and is changed by the controls on the page; momentAt turns it into an instant that runs
 * on. Laid flat, the page draws one face by itself and gives it a new frame with each minute.
 * Folded, it runs StandbyDesk, which gets the chosen time by way of the shell.
 */
import { type ReactNode, useEffect, useMemo, useReducer, useState } from 'react';
import { momentSnapshotAt } from '#calendar/moment.ts';
import { pageAddress } from '#platform/page-address.ts';
import type { DeskMoment } from '#services/desk-frame.ts';
import { useServices } from '#services/use-services.ts';
import { type DeskFormId, deskFormTitles } from '#store/settings/desk-form.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { noPostureReport, PostureScope, postureReportOf } from '#ui/layout/use-device-layout.tsx';
import { useReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './desk.catalogue.module.css';
import { DeskComposition } from './desk-composition.tsx';
import { deskFormOf } from './desk-forms.ts';
import { retiredForms } from './retired-forms.ts';
import { StandbyDesk } from './standby-desk.tsx';

/**
 * Offsets are minutes east of UTC and fixed, so Sydney stays at 600 in its summer too.
 */
const places = {
  Shanghai: { source: 'city', lat: 31.23, lon: 121.47, offset: 480 },
  Reykjavik: { source: 'city', lat: 64.15, lon: -21.94, offset: 0 },
  Sydney: { source: 'city', lat: -33.87, lon: 151.21, offset: 600 },
  Tromsø: { source: 'city', lat: 69.65, lon: 18.96, offset: 60 },
  'A time zone': { source: 'zone', lat: 39.9, lon: 116.41, offset: 480 },
  None: undefined,
} as const;

/**
 * The keys are also the names of fields in Choice and of parameters in the address, so they must
 * be renamed together.
 */
const choices = {
  form: Object.keys(deskFormTitles),
  place: Object.keys(places),
  posture: ['flat', 'folded'],
} as const;

type Choice = Record<keyof typeof choices | 'time', string>;

/**
 * Read once as the module loads; a later change of the address doesn't reach the page.
 */
const wanted = new URLSearchParams(pageAddress().search);

/** The address may set any of them: `?form=sundial&time=2026-06-21T12:00&place=Sydney`. */
const firstChoice: Choice = {
  form: wanted.get('form') ?? 'chen-wheel',
  time: wanted.get('time') ?? '2026-03-25T15:40',
  place: wanted.get('place') ?? 'Shanghai',
  posture: wanted.get('posture') ?? 'flat',
};

/** The chosen time goes on from the moment at which it was chosen. */
function momentAt({ time, place: name }: Choice, chosenAtMs: number): DeskMoment {
  // An unknown name from the address gives undefined despite the cast, and is treated like None:
  // no place, and an offset of 480.
  const place = places[name as keyof typeof places];
  const offset = place?.offset ?? 480;
  const passedMs = performance.now() - chosenAtMs;
  // The Z keeps the browser's own zone out of it. 15:40 in Shanghai is read as 15:40 UTC, and less
  // 480 minutes becomes 07:40 UTC.
  const instantMs = Date.parse(`${time}Z`) - offset * 60_000 + passedMs;
  return {
    instantMs,
    moment: momentSnapshotAt(instantMs, offset),
    content: place && { place },
    fix: undefined,
  };
}

function DeskPage() {
  const [choice, setChoice] = useState(firstChoice);
  // Only a new time starts the count again. Another form or place goes on from the minutes already
  // passed.
  const chosenAtMs = useMemo(() => (choice.time ? performance.now() : 0), [choice.time]);
  const isFolded = choice.posture === 'folded';
  const report = isFolded
    ? postureReportOf({ isFolded, segmentCount: 1, canFold: true })
    : noPostureReport;
  // An emptied time field isn't passed on to this, since a time that can't be parsed would make
  // the instant NaN.
  const set = (name: keyof Choice) => (value: string) => setChoice({ ...choice, [name]: value });
  return (
    <PostureScope value={report}>
      {isFolded ? (
        <FoldedDesk choice={choice} chosenAtMs={chosenAtMs} />
      ) : (
        <LoneFace choice={choice} chosenAtMs={chosenAtMs} />
      )}
      {!wanted.has('bare') && (
        <form className={styles.choices}>
          {Object.entries(choices).map(([name, options]) => (
            <Select
              key={name}
              name={name}
              value={choice[name as keyof Choice]}
              options={options}
              onChoose={set(name as keyof Choice)}
            />
          ))}
          <input
            type="datetime-local"
            aria-label="time"
            value={choice.time}
            onChange={(event) => event.target.value && set('time')(event.target.value)}
          />
        </form>
      )}
    </PostureScope>
  );
}

interface SelectProps {
  readonly name: string;
  readonly value: string;
  readonly options: readonly string[];
  readonly onChoose: (value: string) => void;
}

const Select = ({ name, value, options, onChoose }: SelectProps): ReactNode => (
  <select aria-label={name} value={value} onChange={(event) => onChoose(event.target.value)}>
    {options.map((option) => (
      <option key={option}>{option}</option>
    ))}
  </select>
);

interface PlayedProps {
  readonly choice: Choice;
  readonly chosenAtMs: number;
}

/** Also of those that nobody is offered any more. */
function LoneFace({ choice, chosenAtMs }: PlayedProps) {
  const shownSkin = useSkin();
  // While one skin blends into another, the face is drawn in the one that is coming.
  const skin = shownSkin.blend?.to ?? shownSkin;
  const isStill = useReducedMotion();
  // The count itself is not used; raising it draws the component again, so that the time is looked
  // at each second.
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    const timer = setInterval(redraw, 1000);
    return () => clearInterval(timer);
  }, []);
  // The address may hold any text here. An id found in neither set of forms ends at the first
  // form, through deskFormOf.
  const id = choice.form as DeskFormId;
  const now = momentAt(choice, chosenAtMs);
  // `now` is a new object at each drawing. Keyed by the minute and the choice, the face gets a new
  // frame only when one of these changes, at most about a second late.
  const minute = Math.floor(now.instantMs / 60_000);
  // biome-ignore lint/correctness/useExhaustiveDependencies: as on the desk, a frame a minute
  const moment = useMemo(() => now, [minute, choice]);
  return (
    <div className={styles.stage}>
      <DeskComposition
        key={id}
        form={retiredForms[id] ?? deskFormOf(id)}
        frame={{ ...moment, skin, isStill }}
      />
    </div>
  );
}

function FoldedDesk({ choice, chosenAtMs }: PlayedProps) {
  const { shell } = useServices();
  const isCovered = useValue(shell.isCovered);
  useEffect(() => {
    // A function and not a moment, so that whoever calls it gets the time as it has run on. The
    // cleanup takes it away, or the chosen time would outlast this page in the shared shell.
    shell.deskMoment.value = () => momentAt(choice, chosenAtMs);
    return () => {
      shell.deskMoment.value = undefined;
    };
  }, [shell, choice, chosenAtMs]);
  // The line of text stands for the home screen and can't be reached while the face covers it.
  return (
    <div className={styles.stage}>
      <p inert={isCovered}>The home screen</p>
      <StandbyDesk />
    </div>
  );
}

export default {
  id: 'desk',
  title: 'Standby desk',
  Component: DeskPage,
} satisfies CataloguePage;
