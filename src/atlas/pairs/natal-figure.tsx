/*
 * Draws the picture that heads a natal entry, with its caption below. A star gets a landscape,
 * while a nayin or a branch gets a still ring turned until its pair is at the top. The sizes
 * follow from the width alone, in the proportions of a figure 342 wide.
 */
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { branchEntry, nineStarEntry } from '#l10n/words/natal-terms.ts';
import type { NatalFocus } from '#services/atlas-args.ts';
import { trigramByName } from '#signs/tables/trigrams.ts';
import { useType } from '#ui/controls/use-type.ts';
import { CentreFigure, TrigramFigure } from '../figures/figures.tsx';
import { type NatalRing, NatalRingPainter } from '../rings/natal-ring-painter.ts';
import { pairPlaces } from '../rings/ring-places.ts';
import { StillRing } from '../rings/still-ring.tsx';
import styles from './natal-figure.module.css';

interface NatalFigureProps {
  readonly focus: NatalFocus;
  readonly width: number;
  readonly caption: string;
}

/** The upper part of the ring with the entry at its top, or the landscape of a star's trigram. */
export function NatalFigure({ focus, width, caption }: NatalFigureProps) {
  const type = useType();
  const height = (width * 210) / 342;
  return (
    <div className={styles.figure} style={{ width, height }}>
      {focus.kind === 'star' ? (
        <StarFigure {...{ width, height }} star={focus.index} />
      ) : (
        <RingPart focus={focus} width={width} />
      )}
      <p className={styles.caption} style={type.plain(13, { em: 0.15 })}>
        <ChineseNames>{caption}</ChineseNames>
      </p>
    </div>
  );
}

interface StarFigureProps {
  readonly star: number;
  readonly width: number;
  readonly height: number;
}

function StarFigure({ star, ...size }: StarFigureProps) {
  // A star whose entry names no trigram gets the centre figure instead.
  const { trigram } = nineStarEntry(star);
  return trigram ? (
    <TrigramFigure trigram={trigramByName(trigram).key} {...size} />
  ) : (
    <CentreFigure {...size} />
  );
}

/**
 * Expects a nayin or a branch: whatever isn't a nayin is looked up as a branch, so stars have to
 * be sorted out before.
 */
function RingPart({ focus, width }: Pick<NatalFigureProps, 'focus' | 'width'>) {
  // At a width of 342 the ring is 708 wide and starts at -183, so that it sticks out equally on
  // both sides.
  const side = (708 / 342) * width;
  const isNayin = focus.kind === 'nayin';
  // Nayin 3 gives pair 6, and the ring then turns by -36 degrees.
  const pair = isNayin ? 2 * focus.index : branchEntry(focus.index).index;
  const shown = (): NatalRing =>
    isNayin ? { pair, nayin: focus.index } : { pair, branch: focus.index };
  return (
    <div
      className={styles.ring}
      style={{ left: (width - side) / 2, top: ((isNayin ? 6 : -62) / 342) * width }}
    >
      <StillRing
        places={pairPlaces}
        Painter={NatalRingPainter}
        side={side}
        angle={() => -6 * pair}
        shown={shown}
      />
    </div>
  );
}
