import { useMemo } from 'react';
import { EclipticRingView } from '#atlas/rings/ecliptic-ring-view.tsx';
import { HexagramCircleView } from '#atlas/rings/hexagram-circle-view.tsx';
import { NatalRingView } from '#atlas/rings/natal-ring-view.tsx';
import { shownTerm } from '#atlas/term/term-timing.ts';
import { meetingsIn } from '#atlas/volumes/hexagram-marks.ts';
import { solarTerms } from '#calendar/solar-terms.ts';
import type { DayContext } from '#reading/model/day-context.ts';
import { openNatalEntry } from '#services/atlas.ts';
import type { AtlasVolume } from '#services/atlas-args.ts';
import { openRoute } from '#services/routes.ts';

interface HallRingProps {
  readonly volume: AtlasVolume;
  readonly value: number;
  readonly day: DayContext;
  readonly side: number;
  readonly onTurn: (value: number) => void;
}

/** The ring of one volume; a tap opens what it is about. */
export function HallRing({ volume, value, day, side, onTurn }: HallRingProps) {
  const ring = { side, isFree: true };
  const met = useMemo(() => meetingsIn(day.tallies), [day]);
  // Those after the present one are the next to come, also where another year begins.
  const terms = useMemo(() => solarTerms.map((_, index) => shownTerm(day, index).term), [day]);
  if (volume === 'hexagrams')
    return (
      <HexagramCircleView
        {...ring}
        hexagram={value}
        met={met}
        birthHexagram={day.natalHexagram}
        onHexagram={onTurn}
        onOpen={(number) => void openRoute('atlasHexagram', { number })}
        testId="hall-hex-ring"
      />
    );
  if (volume === 'terms')
    return (
      <EclipticRingView
        {...ring}
        term={value}
        currentTerm={day.currentTerm.index}
        dayOfTerm={day.daysIntoTerm + 1}
        terms={terms}
        sunLongitude={day.sunLongitude}
        onTerm={onTurn}
        onOpen={(term) => void openRoute('atlasTerm', { term, year: terms[term]!.year })}
        testId="hall-ecliptic-ring"
      />
    );
  return (
    <NatalRingView
      {...ring}
      pair={value}
      birth={day.chart}
      onPair={(pair) =>
        pair === value ? openNatalEntry({ kind: 'nayin', index: pair >> 1 }) : onTurn(pair)
      }
      onBranch={(index) => openNatalEntry({ kind: 'branch', index })}
      onStar={(index) => openNatalEntry({ kind: 'star', index })}
      testId="hall-natal-ring"
    />
  );
}
