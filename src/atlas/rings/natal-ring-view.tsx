/*
 * Joins the painter to what the user does. `RingView` turns the ring and reports taps as points
 * around its centre; these are tried as a star, then as a branch, then as a pair, and lead to the
 * matching callback. The branches and stars exist a second time as buttons for keys and screen
 * readers, which call the same callbacks without looking at a point.
 */
import { wrapDegrees } from '#calendar/angles.ts';
import { nineStarName } from '#calendar/nine-stars.ts';
import { branches, sexagenaryPairOf, zodiacAnimals } from '#calendar/sexagenary.ts';
import { readsHan } from '#l10n/language-traits.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import {
  languageOfText,
  localizedNayinName,
  localizedNineStarLabel,
  localizedZodiacAnimal,
  stemBranchLabel,
} from '#l10n/words/calendar-names.ts';
import type { Point } from '#ui/gestures/track-drag.ts';
import { type NatalRing, NatalRingPainter, starCell, starSquare } from './natal-ring-painter.ts';
import { angleOf } from './ring-angle.ts';
import { RingButtons } from './ring-buttons.tsx';
import { xOn, yOn } from './ring-drawing.ts';
import { pairPlaces, placeAtPoint } from './ring-places.ts';
import { type RingSettings, RingView } from './ring-view.tsx';

export interface NatalRingViewProps extends RingSettings, Omit<NatalRing, 'pair'> {
  /** The pair that the page wants at the top, 0 for 甲子. */
  readonly pair: number;
  readonly onPair: (pair: number) => void;
  /** The user wants to read about a pair. */
  readonly onOpen: (pair: number) => void;
  /** The user wants to read about a branch, 0 for 子, or about a star, 1 to 9. */
  readonly onBranch: (branch: number) => void;
  readonly onStar: (star: number) => void;
  readonly onInteraction?: (active: boolean, pair: number) => void;
}

/**
 * Reaches 4 units beyond the painted circles at 100 and 126, so that a tap close to the edge still
 * counts.
 */
const branchBand = [96, 130] as const;

function starAt({ x, y }: Point): number | undefined {
  // The origin is the middle of the centre cell, so 1.5 cells are added before rounding down. The
  // point 30, -10 gives column 2 and row 1, which is place 5 and star 7.
  const [column, row] = [Math.floor(x / starCell + 1.5), Math.floor(y / starCell + 1.5)];
  // Both have to be checked on their own: column 3 of row 0 would otherwise be read as the first
  // cell of row 1.
  const isInside = column >= 0 && column < 3 && row >= 0 && row < 3;
  return isInside ? starSquare[3 * row + column] : undefined;
}

function branchAt(point: Point, innerAngle: number): number | undefined {
  const distance = Math.hypot(point.x, point.y);
  if (distance < branchBand[0] || distance > branchBand[1]) return undefined;
  // A branch's field reaches 15 degrees to either side of its middle. With the inner layer at 20,
  // a tap at 50 gives 45 / 30 and so branch 1; with the layer at 0, one at -10 still gives branch
  // 0.
  return Math.floor(wrapDegrees(angleOf(point) - innerAngle + 15) / 30) % 12;
}

function spokenPair(text: Text, index: number): string {
  const { stem, branch, nayin, animal } = sexagenaryPairOf(index);
  const name = stemBranchLabel(languageOfText(text), stem, branch);
  return [name, localizedNayinName(text, nayin), localizedZodiacAnimal(text, animal)].join(', ');
}

/** Readers of Chinese characters also hear the one on the ring. */
function spokenBranch(text: Text, index: number): string {
  const animal = localizedZodiacAnimal(text, zodiacAnimals[index]!);
  const branch = branches[index]!;
  return readsHan(languageOfText(text)) && animal !== branch ? `${branch} ${animal}` : animal;
}

/** The sixty pairs of stem and branch, to browse by turning, around the branches and the stars. */
export function NatalRingView(props: NatalRingViewProps) {
  const { pair, birth, nayin, branch, star, side, onPair, onOpen, onBranch, onStar } = props;
  const text = useText();
  // Pixels for each ring unit: the buttons are laid out in pixels, while taps are compared in ring
  // units.
  const unit = side / pairPlaces.units;
  return (
    <RingView
      {...props}
      places={pairPlaces}
      place={pair}
      Painter={NatalRingPainter}
      shown={(chosen): NatalRing => ({ pair: chosen, birth, nayin, branch, star })}
      label={text('sexagenaryTableTitle')}
      spoken={(place) => spokenPair(text, place)}
      onChoice={onPair}
      onEnter={onOpen}
      onTap={(point, { ring, choice }) => {
        const tappedStar = starAt(point);
        if (tappedStar !== undefined) return onStar(tappedStar);
        // The inner layer has an angle of its own, so the ring's angle would not do here.
        const tappedBranch = branchAt(point, ring.layerAngle('inner'));
        if (tappedBranch !== undefined) return onBranch(tappedBranch);
        const place = placeAtPoint(pairPlaces, point, ring.angle);
        // A tap on the chosen pair opens it, one on another pair just turns the ring there, and
        // one beside all pairs does nothing.
        if (place === choice.place) onOpen(place);
        else if (place !== undefined) choice.pick(place);
      }}
    >
      {({ ring }) => (
        <>
          <RingButtons
            label={text('zodiacAnimalsTitle')}
            size={26 * unit}
            turnsWith={ring}
            buttons={branches.map((_, index) => ({
              name: spokenBranch(text, index),
              x: xOn(113 * unit, 30 * index),
              y: yOn(113 * unit, 30 * index),
              // The positions above hold for an unturned ring; `turnsWith` rotates the whole
              // group.
              onTap: () => onBranch(index),
            }))}
          />
          <RingButtons
            label={text('nineStarsTitle')}
            size={starCell * unit}
            buttons={starSquare.map((number, place) => ({
              name: localizedNineStarLabel(text, nineStarName(number)),
              x: ((place % 3) - 1) * starCell * unit,
              y: (Math.floor(place / 3) - 1) * starCell * unit,
              // This group has no `turnsWith`, as the square stays upright.
              onTap: () => onStar(number),
            }))}
          />
        </>
      )}
    </RingView>
  );
}
