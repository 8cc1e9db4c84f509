import { type ReactNode, useMemo, useState } from 'react';
import type { DayContext } from '#days/day-context.ts';
import { useText } from '#l10n/use-text.tsx';
import { departLines } from '#services/lines-flight.ts';
import { openRoute } from '#services/routes.ts';
import { SegmentedChoice } from '#ui/controls/segmented-choice.tsx';
import { FadeSlideIn } from '#ui/motion/fade-slide-in.tsx';
import { HexagramPage } from '../hexagram/hexagram-page.tsx';
import { HexagramCircleView } from '../rings/hexagram-circle-view.tsx';
import { HexagramGrid } from './hexagram-grid.tsx';
import { type HexagramMarks, meetingsIn } from './hexagram-marks.ts';
import { HexagramOrder } from './hexagram-order.tsx';
import { useSettled } from './use-settled.ts';
import { AtlasVolumeFrame, useIsVolumeSplit } from './volume-frame.tsx';
import styles from './volumes.module.css';

type HexFilter = 'all' | 'met' | 'month';

interface HexagramVolumeProps {
  readonly day: DayContext;
  readonly header: ReactNode;
  readonly focus: number;
  readonly hexagram: number;
  readonly onHexagram: (hexagram: number) => void;
}

/** The 64 hexagrams as a circle, by their trigrams, and in their old order. */
export function HexagramVolume(props: HexagramVolumeProps) {
  const { day, header, focus, hexagram, onHexagram } = props;
  const text = useText();
  const isSplit = useIsVolumeSplit();
  const [filter, setFilter] = useState<HexFilter>('all');
  const met = useMemo(() => meetingsIn(day.tallies), [day]);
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
  const shown = useSettled(hexagram);
  const open = (number: number) => {
    onHexagram(number);
    if (isSplit) return;
    const cell = document.querySelector(`[data-hexagram-lines="${number}"]`);
    if (cell) departLines(number, [cell]);
    void openRoute('atlasHexagram', { number, fromAtlas: true });
  };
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
      <HexagramOrder marks={marks} onOpen={open} />
    </FadeSlideIn>
  );
  return (
    <AtlasVolumeFrame
      {...{ header, focus, content }}
      figure={(side, isLite) => (
        <HexagramCircleView
          {...{ side, isLite, hexagram, met, highlighted, onHexagram }}
          birthHexagram={day.natalHexagram}
          opensTurning
          onOpen={open}
          testId="atlas-hexagram-ring"
        />
      )}
      detail={(tail) => (
        <HexagramPage key={shown} number={shown} onOpen={onHexagram} isEmbedded tail={tail} />
      )}
    />
  );
}
