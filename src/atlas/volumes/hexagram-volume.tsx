/*
 * Joins circle, grid and list into one volume about a single hexagram, which the parent holds and
 * gets back through `onHexagram`. The filter, the open list and the last number picked here are
 * local state. Every view draws from the same marks, so a pick in one shows in the others. With a
 * split the hexagram's page stands beside them; without one, opening leads to a route.
 */
import { type ReactNode, useDeferredValue, useLayoutEffect, useMemo, useState } from 'react';
import type { DayContext } from '#days/day-context.ts';
import { useText } from '#l10n/use-text.tsx';
import { departLines } from '#services/lines-flight.ts';
import { openRoute } from '#services/routes.ts';
import { SegmentedChoice } from '#ui/controls/segmented-choice.tsx';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { HexagramPage } from '../hexagram/hexagram-page.tsx';
import { HexagramCircleView } from '../rings/hexagram-circle-view.tsx';
import { HexagramGrid } from './hexagram-grid.tsx';
import { type HexagramMarks, meetingsIn } from './hexagram-marks.ts';
import { HexagramOrder } from './hexagram-order.tsx';
import { useSettled } from './use-settled.ts';
import { AtlasVolumeFrame, type DetailsWish, useIsVolumeSplit } from './volume-frame.tsx';
import styles from './volumes.module.css';

type HexFilter = 'all' | 'met' | 'month';

interface HexagramVolumeProps {
  readonly day: DayContext;
  readonly header: ReactNode;
  readonly wish: DetailsWish;
  readonly hexagram: number;
  readonly onHexagram: (hexagram: number) => void;
}

/** The 64 hexagrams as a circle, by their trigrams, and in their old order. */
export function HexagramVolume(props: HexagramVolumeProps) {
  const { day, header, wish, hexagram } = props;
  const text = useText();
  const isSplit = useIsVolumeSplit();
  const [filter, setFilter] = useState<HexFilter>('all');
  const [isOrderOpen, setOrderOpen] = useState(true);
  // Far down the page: what is in view needn't wait for it.
  const isOrderBuilt = useDeferredValue(true, false);
  const met = useMemo(() => meetingsIn(day.tallies), [day]);
  // `undefined` means that nothing turns pale, while an empty set turns every hexagram pale, as in
  // a month without any.
  const highlighted = {
    all: undefined,
    met: new Set(met.keys()),
    month: new Set(day.monthTallies.hexagrams.keys()),
  }[filter];
  const marks: HexagramMarks = {
    chosen: hexagram,
    met,
    highlighted,
    todays: day.latestSignOfDay?.reading.primary.number,
    own: day.natalHexagram,
  };
  // The page beside goes by this value, the marks and the circle by `hexagram` itself.
  const shown = useSettled(hexagram);
  // The last number picked here, as against one that came from outside. It is undefined at first
  // and so equals no hexagram.
  const [chosen, setChosen] = useState<number>();
  const isChosen = shown === chosen;
  usePersonal(isSplit && !isChosen);
  // Notes the pick as the user's own before passing it up. The page beside gets this callback only
  // if what it shows was picked; otherwise it gets the parent's, and following a link from today's
  // hexagram leaves the layer personal.
  const onHexagram = (number: number) => {
    setChosen(number);
    props.onHexagram(number);
  };
  // Chooses in either layout, and goes to the route only where no page stands beside. The lines
  // depart from the grid's cell even if the tap was on the circle or in the list; without a cell
  // the route opens all the same.
  const open = (number: number) => {
    onHexagram(number);
    if (isSplit) return;
    const cell = document.querySelector(`[data-hexagram-lines="${number}"]`);
    if (cell) departLines(number, [cell]);
    void openRoute('atlasHexagram', { number, fromAtlas: true });
  };
  // The first tap chooses, the second opens: with 11 chosen, a tap on 12 only moves the choice,
  // and another on 12 opens it.
  const choose = (number: number) => (number === hexagram ? open(number) : onHexagram(number));
  const content = (
    <FadeSlideIn index={2}>
      {met.size > 0 && (
        <div className={styles.filter}>
          <SegmentedChoice
            label={text('allHexagramsTitle')}
            items={[
              { value: 'all', label: text('allChoiceLabel'), testId: 'atlas-hex-chip-all' },
              {
                value: 'met',
                label: text('atlasFilterEncountered'),
                badge: met.size,
                testId: 'atlas-hex-chip-met',
              },
              { value: 'month', label: text('atlasThisMonth'), testId: 'atlas-hex-chip-month' },
            ]}
            selected={filter}
            onSelect={setFilter}
          />
        </div>
      )}
      <HexagramGrid marks={marks} onChoose={choose} />
      <HexagramOrder
        marks={marks}
        isBuilt={isOrderBuilt}
        isOpen={isOrderOpen}
        onToggle={() => setOrderOpen(!isOrderOpen)}
        onOpen={open}
      />
    </FadeSlideIn>
  );
  return (
    <AtlasVolumeFrame
      {...{ header, wish, content }}
      figure={(side) => (
        <HexagramCircleView
          {...{ side, hexagram, met, highlighted, onHexagram }}
          birthHexagram={day.natalHexagram}
          opensTurning
          onOpen={open}
          testId="atlas-hexagram-ring"
        />
      )}
      detail={(tail) => (
        <HexagramPage
          key={shown}
          number={shown}
          onOpen={isChosen ? onHexagram : props.onHexagram}
          isEmbedded
          tail={tail}
        />
      )}
    />
  );
}

/** Until somebody chooses one, the atlas shows today's card, or what it was opened for from another. */
function usePersonal(isPersonal: boolean): void {
  const layer = useLayer();
  // The cleanup runs when a hexagram is picked, the split ends or the volume goes, and gives the
  // layer back the value from its own options, or false if they have none. Without it the layer
  // would stay personal.
  useLayoutEffect(() => {
    if (!layer || !isPersonal) return;
    layer.isPersonal = true;
    return () => {
      layer.isPersonal = layer.options.isPersonal ?? false;
    };
  }, [layer, isPersonal]);
}
