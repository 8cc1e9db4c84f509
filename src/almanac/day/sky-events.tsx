import { formatHourMinute } from '#calendar/clock-reading.ts';
import type { HorizonStatus, SkyDay } from '#calendar/sky-day.ts';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { languageTagOf } from '#l10n/locales.ts';
import { localizedCityName } from '#l10n/names/places.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { pickSolarPlace } from '#place/picker/pick-solar-place.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { useDay } from './day-context.ts';
import { DayLine } from './day-line.tsx';
import { skyDayAt } from './sky-day-at.ts';

import styles from './sky-section.module.css';

const clockText = (minutes: number): string =>
  formatHourMinute({ hour: Math.floor(minutes / 60), minute: minutes % 60 });

interface Event {
  readonly label: FixedMessageKey;
  readonly missing: FixedMessageKey;
  readonly times: readonly number[];
  readonly status: HorizonStatus;
}

function eventsOf(sky: SkyDay): Readonly<Record<string, Event>> {
  const { sunStatus, moonStatus } = sky;
  return {
    sunrise: {
      label: 'daySunriseLabel',
      missing: 'dayNoSunrise',
      times: sky.sunrises,
      status: sunStatus,
    },
    sunset: {
      label: 'daySunsetLabel',
      missing: 'dayNoSunset',
      times: sky.sunsets,
      status: sunStatus,
    },
    moonrise: {
      label: 'dayMoonriseLabel',
      missing: 'dayNoMoonrise',
      times: sky.moonrises,
      status: moonStatus,
    },
    moonset: {
      label: 'dayMoonsetLabel',
      missing: 'dayNoMoonset',
      times: sky.moonsets,
      status: moonStatus,
    },
  };
}

/** When sun and moon come and go at the user's place, or the way to set one. */
export function SkyEvents() {
  const { date, place, almanac } = useDay();
  const { location } = useServices();
  const text = useText();
  const type = useType();
  if (place.fix)
    return <EventList sky={skyDayAt(date, place.fix, almanac.clock)} source={place.fix.source} />;
  return (
    <div className={styles.noPlace}>
      {!place.isSought && (
        <Pressable
          className={styles.setPlace}
          style={type.plain(12.5, { height: 1.6 })}
          testId="day-set-location"
          onTap={() => void pickSolarPlace(location, 'day')}
        >
          {text('placeSetLocation')} <ForwardChevron />
        </Pressable>
      )}
    </div>
  );
}

function EventList({ sky, source }: { readonly sky: SkyDay; readonly source: string }) {
  const { city } = useDay().place;
  const text = useText();
  const { sunrise, sunset, moonrise, moonset } = eventsOf(sky);
  const line = (name: string, event: Event) => {
    const missing = event.status === 'none' ? '—' : text(event.missing);
    const value = joinTexts(text, event.times.map(clockText)) || missing;
    return <EventLine name={name} label={text(event.label)} value={value} />;
  };
  const cityName =
    city && localizedCityName(city, placeNameLanguageCode(languageTagOf(text.localeName)));
  const origin = text(source === 'city' ? 'solarCityChosen' : 'solarCityFromLocation');
  return (
    <>
      <dl className={styles.events}>
        {line('sunrise', sunrise!)}
        {line('sunset', sunset!)}
        <EventLine
          name="daylight"
          label={text('dayLengthLabel')}
          value={clockText(sky.daylightMinutes)}
        />
        {line('moonrise', moonrise!)}
        {line('moonset', moonset!)}
      </dl>
      <DayLine size={11} tone="faint" testId="day-sky-source">
        {joinTexts(text, [origin, cityName])}
      </DayLine>
    </>
  );
}

interface EventLineProps {
  readonly name: string;
  readonly label: string;
  readonly value: string;
}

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
