/*
 * Lists sunrise, sunset, daylight, moonrise and moonset for the shown day, followed by a line on
 * where the place comes from. SkyEvents decides which sky to show: the computed one when the place
 * has a fix, else a made-up one with a button to set a place. EventList then turns the sky into
 * rows by way of eventsOf, converting each instant with the clock it is given. Both branches use
 * the same EventList, which keeps the layout alike before and after a place is known.
 */
import { useMemo } from 'react';
import { formatMinuteOfDay } from '#calendar/clock-reading.ts';
import type { HorizonStatus, SkyDay } from '#calendar/sky-day.ts';
import type { ZoneClock } from '#calendar/zone-clock.ts';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { languageTagOf } from '#l10n/locales.ts';
import { clockText, withOwnClockMark } from '#l10n/names/date-words.ts';
import { localizedCityName } from '#l10n/names/places.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { nameByCity } from '#place/picker/locate-and-name.ts';
import { pickSolarPlace } from '#place/picker/pick-solar-place.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { useDay } from './day-context.ts';
import { DayLine } from './day-line.tsx';
import { clockOfPlace } from './day-place.ts';
import { skyDayAt } from './sky-day-at.ts';
import styles from './sky-section.module.css';

interface Event {
  /**
   * Message for the row's heading; the one in missing takes the place of the times when the day
   * has none.
   */
  readonly label: FixedMessageKey;
  readonly missing: FixedMessageKey;
  /**
   * A list, because a calendar day may hold no such event, and the moon for one often skips a day
   * between two risings.
   */
  readonly instantsMs: readonly number[];
  readonly status: HorizonStatus;
}

/**
 * Sun rows share one status and moon rows the other, so rising and setting always agree on whether
 * a missing time is put into words or shown as a dash.
 */
function eventsOf(sky: SkyDay): Readonly<Record<string, Event>> {
  const { sunStatus, moonStatus } = sky;
  return {
    sunrise: {
      label: 'daySunriseLabel',
      missing: 'dayNoSunrise',
      instantsMs: sky.sunrises,
      status: sunStatus,
    },
    sunset: {
      label: 'daySunsetLabel',
      missing: 'dayNoSunset',
      instantsMs: sky.sunsets,
      status: sunStatus,
    },
    moonrise: {
      label: 'dayMoonriseLabel',
      missing: 'dayNoMoonrise',
      instantsMs: sky.moonrises,
      status: moonStatus,
    },
    moonset: {
      label: 'dayMoonsetLabel',
      missing: 'dayNoMoonset',
      instantsMs: sky.moonsets,
      status: moonStatus,
    },
  };
}

/** Takes as much room as that of any place. */
const anySky: SkyDay = {
  sunStatus: 'rise_set',
  sunrises: [0],
  sunsets: [0],
  daylightMinutes: 720,
  civilDawns: [],
  civilDusks: [],
  moonStatus: 'rise_set',
  moonrises: [0],
  moonsets: [0],
  moonAgeDays: 0,
  moonPhaseName: '',
};

/** When sun and moon come and go at the user's place, or the way to set one. */
export function SkyEvents() {
  const { date, place } = useDay();
  const { location, platform } = useServices();
  const text = useText();
  const type = useType();
  // Memoized so that a new clock is made only when the place or the platform changes, not on every
  // render.
  const clock = useMemo(() => clockOfPlace(place, platform.zone), [place, platform]);
  if (place.fix)
    return (
      <EventList
        sky={skyDayAt(date, place.fix, clock)}
        clock={clock}
        isChosen={place.fix.source === 'city'}
      />
    );
  // The list in here is filled from anySky. Its instants are 0 and its daylight is 720 minutes, so
  // the figures belong to no real place and only hold the room that real ones will need.
  return (
    <div className={styles.noPlace} data-sought={place.sought}>
      <div className={styles.room}>
        <div>
          <EventList sky={anySky} clock={clock} isChosen={false} />
        </div>
      </div>
      <Pressable
        className={styles.setPlace}
        style={type.plain(12.5, { height: 1.6 })}
        testId="day-set-location"
        onTap={() => void pickSolarPlace(location, 'day')}
      >
        {text('placeSetLocation')} <ForwardChevron />
      </Pressable>
    </div>
  );
}

interface EventListProps {
  readonly sky: SkyDay;
  /** What clocks show where they are seen. */
  readonly clock: ZoneClock;
  /**
   * Picks the wording of the source line: a city the user chose, or a location that was found.
   */
  readonly isChosen: boolean;
}

function EventList({ sky, clock, isChosen }: EventListProps) {
  // City and fix come from the day context, not from props, so under the made-up sky the fix is
  // undefined and no city name is worked out.
  const { city, fix } = useDay().place;
  const text = useText();
  // The record is keyed by plain strings, so the compiler does not check these four names against
  // eventsOf. They have to be kept the same in both places, as the ! marks below take their
  // presence for granted.
  const { sunrise, sunset, moonrise, moonset } = eventsOf(sky);
  const line = (name: string, event: Event) => {
    // Used only when there are no times. A status of 'none' gives a bare dash; under any other
    // status the event is merely absent on this day, and the message says so.
    const missing = event.status === 'none' ? '—' : text(event.missing);
    const times = event.instantsMs.map((instantMs) => clockText(text, clock.toLocal(instantMs)));
    // Two instants on one day are both shown, joined. An empty text is falsy and so gives way to
    // the wording for a missing event.
    const value = joinTexts(text, times) || missing;
    return <EventLine name={name} label={text(event.label)} value={value} />;
  };
  // Stays undefined without a city, and nameByCity is then not called. Otherwise the name is
  // picked in the language of the current text, not that of the device.
  const cityName =
    city && localizedCityName(city, placeNameLanguageCode(languageTagOf(text.localeName)));
  const origin = text(isChosen ? 'solarCityChosen' : 'solarCityFromLocation');
  return (
    <>
      <dl className={styles.events}>
        {line('sunrise', sunrise!)}
        {line('sunset', sunset!)}
        <EventLine
          name="daylight"
          label={text('dayLengthLabel')}
          value={withOwnClockMark(text, formatMinuteOfDay(sky.daylightMinutes))}
        />
        {line('moonrise', moonrise!)}
        {line('moonset', moonset!)}
      </dl>
      <DayLine size={11} tone="faint" testId="day-sky-source">
        {joinTexts(text, [origin, cityName && fix && nameByCity(text, cityName, fix).name])}
      </DayLine>
    </>
  );
}

interface EventLineProps {
  readonly name: string;
  readonly label: string;
  readonly value: string;
}

/**
 * The name serves the data attributes only; what the reader sees is the label and the value.
 */
function EventLine({ name, label, value }: EventLineProps) {
  const type = useType();
  return (
    <div
      className={styles.event}
      data-event={name}
      style={type.plain(12.5, { height: 1.6 })}
      data-testid={`day-sky-${name}`}
    >
      <dt>{label}</dt>
      <dd>{value}</dd>
    </div>
  );
}
