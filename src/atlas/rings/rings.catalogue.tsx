/*
 * Shows the three rings and the small emblem on one page, with controls for trying them out. The
 * address gives the first values, and from then on React state holds them. A chosen place goes
 * from a ring's callback into that state and back to the ring as a prop, while a line about it is
 * added to the list at the bottom. The calendar data of the term ring is worked out from the
 * chosen day on each render.
 */
import { type ReactNode, useCallback, useState } from 'react';
import { julianDayOf } from '#calendar/julian-day.ts';
import { solarTermStatus } from '#calendar/moment.ts';
import { sexagenaryPairOf } from '#calendar/sexagenary.ts';
import { solarLongitudeDeg } from '#calendar/solar-longitude.ts';
import { solarTermOccurrenceAt, solarTermsOfYear } from '#calendar/solar-terms.ts';
import { pageAddress } from '#platform/page-address.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { Painted } from '#ui/icons/painted.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { restingSun } from '../term/sun-arrival.ts';
import { EclipticRingView } from './ecliptic-ring-view.tsx';
import type { HexagramMeeting } from './hexagram-circle-painter.ts';
import { HexagramCircleView } from './hexagram-circle-view.tsx';
import { NatalRingView } from './natal-ring-view.tsx';
import { paintRingDialIcon } from './ring-dial-icon.ts';
import styles from './rings.catalogue.module.css';

/** The address may set any of them: `?day=2026-03-25&side=180&birth=off&hexagram=63`. */
const wanted = new URLSearchParams(pageAddress().search);

/**
 * Eight hours ahead of UTC.
 */
const offsetMinutes = 480;

/** 泰 was a sign, 升 only what it changed into. */
const met = new Map<number, HexagramMeeting>([
  [11, 'sign'],
  [46, 'changed'],
  [1, 'sign'],
]);

/** Born on 12 May 1990, at noon. */
const birth = {
  yearPillar: sexagenaryPairOf(6),
  monthPillar: sexagenaryPairOf(17),
  dayPillar: sexagenaryPairOf(13),
  hourPillar: sexagenaryPairOf(42),
  nineStar: 1,
};

function todayOn(day: string) {
  // 04:00 UTC is noon at the offset above, so the instant falls on the named day in both zones.
  const instantMs = Date.parse(`${day}T04:00:00Z`);
  const current = solarTermOccurrenceAt(instantMs, offsetMinutes);
  // Days are counted from 1: with no whole day passed since the term began, this is its first day.
  return {
    currentTerm: current,
    dayOfTerm: solarTermStatus(instantMs, offsetMinutes).daysSince + 1,
    terms: solarTermsOfYear(current.year, offsetMinutes),
    // A function, so the sun's longitude is worked out when a caller asks for it and not with the
    // rest.
    sun: () =>
      restingSun({
        currentTerm: current,
        sunLongitude: solarLongitudeDeg(julianDayOf(instantMs)),
      }),
  };
}

interface SwitchProps {
  readonly label: string;
  readonly isOn: boolean;
  readonly onChange: (isOn: boolean) => void;
}

const Switch = ({ label, isOn, onChange }: SwitchProps) => (
  <label>
    <input type="checkbox" checked={isOn} onChange={(event) => onChange(event.target.checked)} />
    {label}
  </label>
);

/**
 * On unless the address says `off`: a missing name counts as on. The state and its checkbox come
 * back together, so the page can place the control apart from where it uses the value.
 */
const useSwitch = (name: string): readonly [boolean, ReactNode] => {
  const [isOn, setOn] = useState(wanted.get(name) !== 'off');
  return [isOn, <Switch key={name} label={name} isOn={isOn} onChange={setOn} />];
};

function AtlasEmblem() {
  const skin = useSkin();
  // Keeps the same function from render to render until the skin changes, so `Painted` is given a
  // new one just when the colours may differ.
  const paint = useCallback(
    (pen: CanvasRenderingContext2D, size: Size) => paintRingDialIcon(pen, size, skin),
    [skin],
  );
  return <Painted width={32} height={32} paint={paint} />;
}

function RingsPage() {
  // Clearing the date field keeps the day before it, since an empty one could not be parsed into
  // an instant.
  const [day, setDay] = useState(wanted.get('day') ?? '2026-03-25');
  const [side, setSide] = useState(Number(wanted.get('side') ?? 374));
  const [showsMet, metSwitch] = useSwitch('met');
  const [showsBirth, birthSwitch] = useSwitch('birth');
  // Unlike the two switches above it starts off, and the name alone in the address turns it on,
  // whatever its value.
  const [isFiltered, setFiltered] = useState(wanted.has('filter'));
  const [reports, setReports] = useState<readonly string[]>([]);
  // Newest first, and no more than 60. Building on `before` keeps both lines when two reports
  // arrive ahead of the next render.
  const report = (line: string) => setReports((before) => [line, ...before].slice(0, 60));

  const today = todayOn(day);
  // Takes the term of the day on the first render; a day picked later changes `today` but leaves
  // the chosen term alone.
  const [term, setTerm] = useState(today.currentTerm.index);
  const [hexagram, setHexagram] = useState(Number(wanted.get('hexagram') ?? 11));
  const [pair, setPair] = useState(6);
  // Holds a branch or a star, not both: setting one replaces the whole object and so drops the
  // other.
  const [reading, setReading] = useState<{ readonly branch?: number; readonly star?: number }>({});

  // Gives each ring the same two callbacks, with its name in front so that lines in the shared
  // list can be told apart.
  const reportsOf = (ring: string) => ({
    onOpen: (place: number) => report(`${ring}: open ${place}`),
    onInteraction: (active: boolean, place: number) =>
      report(`${ring}: ${active ? 'turned from' : 'at rest on'} ${place}`),
  });
  return (
    <main className={styles.page}>
      <div className={styles.switches}>
        <input type="date" value={day} onChange={(event) => setDay(event.target.value || day)} />
        <label>
          side
          <input
            type="range"
            min={180}
            max={520}
            value={side}
            onChange={(event) => setSide(Number(event.target.value))}
          />
          {side}
        </label>
        {metSwitch}
        {birthSwitch}
        <Switch label="filter" isOn={isFiltered} onChange={setFiltered} />
        <button type="button" onClick={() => setHexagram(64)}>
          未济
        </button>
      </div>

      <AtlasEmblem />
      <EclipticRingView
        testId="term-ring"
        {...{ side, term, ...today, ...reportsOf('terms') }}
        highlighted={isFiltered ? new Set([2, 3, 4, 14]) : undefined}
        onTerm={(next) => {
          setTerm(next);
          report(`terms: chosen ${next}`);
        }}
      />
      <HexagramCircleView
        testId="hexagram-ring"
        {...{ side, hexagram, ...reportsOf('hexagrams') }}
        opensTurning
        met={showsMet ? met : undefined}
        birthHexagram={showsBirth ? 26 : undefined}
        highlighted={isFiltered ? new Set(met.keys()) : undefined}
        onHexagram={(next) => {
          setHexagram(next);
          report(`hexagrams: chosen ${next}`);
        }}
      />
      <NatalRingView
        testId="pair-ring"
        {...{ side, pair, ...reading }}
        {...reportsOf('pairs')}
        birth={showsBirth ? birth : undefined}
        onPair={(next) => {
          setPair(next);
          // A branch or star was picked on the pair before, so it is cleared along with it.
          setReading({});
          report(`pairs: chosen ${next}`);
        }}
        onBranch={(branch) => {
          setReading({ branch });
          report(`pairs: branch ${branch}`);
        }}
        onStar={(star) => {
          setReading({ star });
          report(`pairs: star ${star}`);
        }}
      />
      <ol className={styles.reports} data-testid="reports">
        {reports.map((line, place) => (
          <li key={reports.length - place}>{line}</li>
        ))}
      </ol>
    </main>
  );
}

export default {
  id: 'rings',
  title: 'Rings of terms, hexagrams and pairs',
  Component: RingsPage,
} satisfies CataloguePage;
