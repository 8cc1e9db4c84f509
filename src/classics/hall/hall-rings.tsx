/*
 * Shows the ring that belongs to a volume of the atlas and connects it with the hall's selection.
 * The selection's goal for the volume tells the ring where to stand. What the ring passes stays in
 * refs here, and the selection hears only that a turn has begun and where it came to rest. Taps on
 * the ring open the matching page.
 */
import { useEffect, useMemo, useRef } from 'react';
import { EclipticRingView } from '#atlas/rings/ecliptic-ring-view.tsx';
import { HexagramCircleView } from '#atlas/rings/hexagram-circle-view.tsx';
import { NatalRingView } from '#atlas/rings/natal-ring-view.tsx';
import { restingSun } from '#atlas/term/sun-arrival.ts';
import { shownTerm } from '#atlas/term/term-timing.ts';
import { meetingsIn } from '#atlas/volumes/hexagram-marks.ts';
import type { Listenable } from '#base/notifier.ts';
import { solarTerms } from '#calendar/solar-terms.ts';
import type { DayContext } from '#days/day-context.ts';
import { openNatalEntry } from '#services/atlas.ts';
import type { AtlasVolume } from '#services/atlas-args.ts';
import { openRoute } from '#services/routes.ts';
import type { HallSelection } from './hall-selection.ts';

interface HallRingProps {
  readonly volume: AtlasVolume;
  readonly selection: HallSelection;
  readonly day: DayContext;
  readonly side: number;
  readonly halts: Listenable;
}

/** The ring of one volume; a tap opens what it is about. */
export function HallRing({ volume, selection, day, side, halts }: HallRingProps) {
  const goal = selection.goals[volume];
  const { onPass, onInteraction } = useTurns(volume, selection);
  const ring = { side, halts, isFree: true, onInteraction };
  const isCircle = volume === 'hexagrams';
  // The ring turns there by itself.
  const todays = day.latestSignOfDay?.reading.primary.number;
  // Hooks have to run in the same order for each volume, so the condition is inside the memo and
  // not around it. The other rings get no meetings and cost no search.
  const met = useMemo(() => (isCircle ? meetingsIn(day.tallies) : undefined), [day, isCircle]);
  // Those after the present one are the next to come, also where another year begins.
  const terms = useMemo(() => solarTerms.map((_, index) => shownTerm(day, index).term), [day]);
  if (isCircle)
    return (
      <HexagramCircleView
        {...ring}
        hexagram={goal}
        met={met}
        birthHexagram={day.natalHexagram}
        onHexagram={onPass}
        onOpen={(number) =>
          void openRoute('atlasHexagram', { number }, { isPersonal: number === todays })
        }
        testId="hall-hex-ring"
      />
    );
  if (volume === 'terms')
    return (
      <EclipticRingView
        {...ring}
        term={goal}
        currentTerm={day.currentTerm}
        dayOfTerm={day.daysIntoTerm + 1}
        terms={terms}
        sun={() => restingSun(day)}
        onTerm={onPass}
        onOpen={(term) => void openRoute('atlasTerm', { term, year: terms[term]!.year })}
        testId="hall-ecliptic-ring"
      />
    );
  // What is left is the natal ring. Its pair index is halved for the entry, so 6 and 7 both open
  // entry 3.
  return (
    <NatalRingView
      {...ring}
      pair={goal}
      birth={day.chart}
      onPair={onPass}
      onOpen={(pair) => openNatalEntry({ kind: 'nayin', index: pair >> 1 })}
      onBranch={(index) => openNatalEntry({ kind: 'branch', index })}
      onStar={(index) => openNatalEntry({ kind: 'star', index })}
      testId="hall-natal-ring"
    />
  );
}

/** Tells the page when a ring has begun to turn and where it rests, not what it passes. */
function useTurns(volume: AtlasVolume, selection: HallSelection) {
  const goal = selection.goals[volume];
  // The last value known for the ring. It is a ref, so passing a value renders nothing.
  const passing = useRef(goal);
  // A goal set from elsewhere replaces the last passed value, so a later report doesn't bring back
  // an old one.
  useEffect(() => {
    passing.current = goal;
  }, [goal]);
  const isTurning = useRef(false);
  const latest = useRef(selection);
  // The cleanup below is made only once per volume and would otherwise keep the selection of that
  // render.
  latest.current = selection;
  // A phone that is turned on its side gets another page, and a ring that stands still.
  useEffect(
    () => () => {
      // A ring that goes away in mid-turn can't report its rest any more. This does it with the
      // last passed value, so that each noted turn also gets its end.
      if (isTurning.current) latest.current.noteRest(volume, passing.current);
    },
    [volume],
  );
  const begin = () => {
    // Passing and touching both call this, in either order; the selection is told once per turn.
    if (isTurning.current) return;
    isTurning.current = true;
    latest.current.noteTurn(volume);
  };
  return {
    // Passing a value counts as turning even if no interaction was reported before it.
    onPass(value: number) {
      passing.current = value;
      begin();
    },
    onInteraction(isActive: boolean, value: number) {
      // The value is used only at the end of an interaction; during it onPass keeps track.
      if (isActive) return begin();
      passing.current = value;
      // Cleared along with the report, so a ring that is removed afterwards doesn't report its
      // rest a second time.
      isTurning.current = false;
      latest.current.noteRest(volume, value);
    },
  };
}
