/*
 * Shows the day's double-hours as a grid or strip with the detail of one of them beneath. Which
 * one is derived on each render: a tap on this day comes first, then the segment that the scrubbed
 * minute falls in. The same cells serve both layouts, and notes on standard and solar time follow.
 */
import { useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { trueSolarTimeEnabled } from '#place/location/solar-observer.ts';
import { useServices } from '#services/use-services.ts';
import { RadioGroup } from '#ui/controls/radio-group.tsx';
import { type DaySectionProps, useDay } from './day-context.ts';
import { DayLine } from './day-line.tsx';
import { DoubleHourCell } from './double-hour-cell.tsx';
import { DoubleHourDetail } from './double-hour-detail.tsx';
import { DoubleHourStrip } from './double-hour-strip.tsx';
import styles from './double-hours.module.css';
import { DaySection } from './section.tsx';
import { useScrubbed } from './use-scrubbed.ts';

interface DoubleHoursProps extends DaySectionProps {
  /** Beside the sky there is room for all of them at once. */
  readonly asGrid: boolean;
}

/** The day's double-hours, with the one below the sun and the one that was tapped. */
export function DoubleHours({ timeline, asGrid }: DoubleHoursProps) {
  const { scrub, almanac, dayNumber } = useDay();
  const text = useText();
  // The choice carries its day, so it lapses on another day without having to be reset, and holds
  // again when people return to it.
  const [choice, setChoice] = useState<{ readonly dayNumber: number; readonly place: number }>();
  const chosen = choice?.dayNumber === dayNumber ? choice.place : undefined;
  // Undefined while the scrubbing is on another day, so no cell here is marked as current.
  const current = useScrubbed(scrub, () =>
    scrub.dayNumber.value === dayNumber
      ? almanac.skyDays.on(dayNumber).scale.markAt(scrub.minute)
      : undefined,
  );
  const { segments } = timeline;
  // Place 0 is a real choice, which is why this must not be a test for truth.
  const shown = chosen ?? current;
  const segment = shown === undefined ? undefined : segments[shown];
  const cells = segments.map((each, place) => (
    <DoubleHourCell
      key={place}
      segment={each}
      place={place}
      look={asGrid ? 'tile' : 'strip'}
      isCurrent={place === current}
      isShown={place === shown}
      onTap={() => setChoice({ dayNumber, place })}
    />
  ));
  const title = text('dayDoubleHoursTitle');
  // The detail needs a segment, so with neither a tap nor a current place it is left out. The
  // standard time note depends on the day's summer offset not being 0.
  return (
    <DaySection title={title}>
      <RadioGroup label={title}>
        {asGrid ? (
          <div className={styles.grid}>{cells}</div>
        ) : (
          <DoubleHourStrip timeline={timeline} current={current}>
            {cells}
          </DoubleHourStrip>
        )}
      </RadioGroup>
      {segment && <DoubleHourDetail segment={segment} isCurrent={shown === current} />}
      {timeline.summerOffsetMinutes !== 0 && (
        <DayLine size={11} tone="faint">
          {text('dayStandardTimeInDst')}
        </DayLine>
      )}
      <SolarTimeNote />
    </DaySection>
  );
}

/** For those who live by the Sun: whose it is. */
function SolarTimeNote() {
  const { settings } = useServices();
  const { fix } = useDay().place;
  const text = useText();
  if (!trueSolarTimeEnabled(settings)) return null;
  // Any source but a city gets the words for the device. Without a fix this isn't used, and the
  // text below speaks of standard time.
  const bySun = fix?.source === 'city' ? 'hourPillarBySolarCity' : 'hourPillarBySolarDevice';
  return (
    <DayLine size={11} tone="faint">
      {text(fix ? bySun : 'dayNoPlaceStandardTime')}
    </DayLine>
  );
}
