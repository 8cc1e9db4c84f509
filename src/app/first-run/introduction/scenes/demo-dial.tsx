import { memo, useEffect, useState } from 'react';
import { branches } from '#calendar/sexagenary.ts';
import { paintCastDialPlate } from '#casting/painters/cast-dial-plate.ts';
import type { CastDialPlate } from '#casting/painters/plate-painting.ts';
import type { RingIndex } from '#casting/painters/plate-rings.ts';
import { ringRadiansAt } from '#casting/painters/ring-radians.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { Painted } from '#ui/icons/painted.tsx';
import { useSkin } from '#ui/skin/use-skin.ts';
import { useTextLanguage } from '#ui/text/use-text-language.ts';
import { type Cue, ringSpin } from '../entrance-timeline.ts';
import { introSampleMoment } from './sample.ts';
import styles from './scenes.module.css';

const side = 392;

/** From the rim inwards, with the seconds that each takes for a turn. Of the others nothing is seen. */
const rings: readonly (readonly [RingIndex, number])[] = [
  [5, 90],
  [4, -75],
  [3, 60],
  [2, -52],
];

export const dialSpins: readonly Cue[] = rings.map(([ring, seconds]) =>
  ringSpin(`[data-ring="${ring}"]`, seconds),
);

/** The plate of the home screen with all its rings on their way. Nothing around it has it drawn anew. */
export const DemoDial = memo(() => {
  const skin = useSkin();
  const language = contentLanguageOf(useTextLanguage());
  const { pillars, termStatus } = introSampleMoment();
  const plate: CastDialPlate = {
    skin,
    language,
    ringRadians: ringRadiansAt(0),
    hourBranch: branches[pillars.hourBranch]!,
    termName: termStatus.current,
  };
  const shownRings = useOneByOne(rings.length);
  return (
    <div className={styles.dial} data-part="dial">
      <Layer paint={(pen, size) => paintCastDialPlate(pen, size, plate, { layer: 'base' })} />
      {rings.map(([ringIndex], place) => (
        <div key={ringIndex} data-ring={ringIndex}>
          {place < shownRings && (
            <Layer
              paint={(pen, size) =>
                paintCastDialPlate(pen, size, plate, { layer: 'ring', ringIndex })
              }
            />
          )}
        </div>
      ))}
    </div>
  );
});

/** Rings take long to be drawn, and the words of the first scene don't wait for them. */
function useOneByOne(count: number): number {
  const [shown, setShown] = useState(0);
  useEffect(() => {
    if (shown === count) return;
    const frame = requestAnimationFrame(() => setShown(shown + 1));
    return () => cancelAnimationFrame(frame);
  }, [shown, count]);
  return shown;
}

type Paint = Parameters<typeof Painted>[0]['paint'];

const Layer = ({ paint }: { readonly paint: Paint }) => (
  <Painted width={side} height={side} paint={paint} />
);
