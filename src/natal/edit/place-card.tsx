/*
 * Draws a birth's city and time zone as two rows to tap, and the hint that goes with them. Both
 * exported components look up the city record through the same hook and read everything else off
 * the draft's fields. They change nothing themselves: a tap goes to pickCity or pickZone, which
 * alter the draft.
 */
import { useText } from '#l10n/use-text.tsx';
import { birthZoneForCity, hasXinjiangTime } from '#place/location/city-zone.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { birthplaceLabel } from '../birth-summary.ts';
import type { NatalDraft } from '../natal-draft.ts';
import { useCities } from '../use-cities.ts';
import styles from './birth-time-sheet.module.css';
import type { EditedBirth } from './edited-birth.ts';
import { birthZoneText } from './zone-texts.ts';

/**
 * Either result can be undefined although a birthplace is set, as when there is no city index to
 * ask. Callers therefore test the birthplace itself to learn whether one was chosen, and the city
 * just for what its record adds.
 */
function useBirthCity({ fields: { birthplace } }: NatalDraft) {
  const cities = useCities(birthplace !== undefined);
  return { cities, city: cities?.cityById(birthplace?.cityId) };
}

/** The city of a birth, and the time zone of its record. */
export function PlaceCard({ clock, draft, pickCity, pickZone }: EditedBirth) {
  const text = useText();
  const type = useType();
  const { platform } = useServices();
  const { birthplace, timezone } = draft.fields;
  const { cities, city } = useBirthCity(draft);
  // Compares zones instead of remembering who set them. Right after setBirthCity the two agree and
  // the note shows; another zone picked by hand takes it away, and picking the city's zone again
  // brings it back.
  const isFromCity = city && birthZoneForCity(city) === timezone;
  return (
    <div className={styles.card} style={type.plain(15, { height: 1.35 })}>
      <PlaceRow
        title={text('birthCityLabel')}
        value={birthplace ? birthplaceLabel(text, birthplace, cities) : text('notSet')}
        testId="natal-field-city"
        onTap={pickCity}
      />
      <PlaceRow
        title={text('birthPlaceTimeZone')}
        value={birthZoneText(text, timezone, clock.dial.selection, {
          device: platform.zone,
          cities,
          country: city?.countryCode,
        })}
        note={isFromCity && text('natalFromBirthCity')}
        testId="birth-tp-tz"
        onTap={pickZone}
      />
    </div>
  );
}

interface PlaceRowProps {
  readonly title: string;
  readonly value: string;
  /**
   * False and undefined are let in so that a caller can write a condition before the text, as
   * PlaceCard does with isFromCity.
   */
  readonly note?: string | false | undefined;
  readonly testId: string;
  readonly onTap: () => Promise<void>;
}

function PlaceRow({ title, value, note, testId, onTap }: PlaceRowProps) {
  const type = useType();
  const { sound } = useServices();
  return (
    <Pressable
      className={styles.row}
      press={{ scale: 1 }}
      testId={testId}
      onTap={() => {
        // Comes before onTap, whose promise may settle much later, so that the tap is felt at
        // once.
        sound.selectionHaptic();
        void onTap();
      }}
    >
      <span>{title}</span>
      <span className={styles.value} style={type.plain(14, { height: 1.35 })}>
        <bdi>{value}</bdi>
        {note && <span style={type.plain(11.5, { height: 1.35 })}>{note}</span>}
      </span>
    </Pressable>
  );
}

/** Tells of the other time of Xinjiang, or what a city would be good for. */
export function PlaceHint({ draft, pickCity }: Pick<EditedBirth, 'draft' | 'pickCity'>) {
  const text = useText();
  const type = useType();
  const { city } = useBirthCity(draft);
  const { birthplace, timezone } = draft.fields;
  const style = type.plain(12, { height: 1.6 });
  // Asks for the birthplace and not for the city, or the invitation to add one would appear while
  // a chosen city has no record at hand.
  if (!birthplace)
    return (
      <Pressable
        className={styles.hint}
        style={style}
        testId="natal-city-hint"
        onTap={() => void pickCity()}
      >
        {text('natalAddBirthCityHint')}
      </Pressable>
    );
  // The draft's zone counts as well as the city's. A city in Asia/Urumqi is entered with
  // Asia/Shanghai, which brings the note; once the user picks another zone, there is nothing left
  // to explain.
  if (!city || !hasXinjiangTime(city.zone) || timezone !== 'Asia/Shanghai') return null;
  return (
    <p className={styles.hint} style={style} data-testid="natal-tz-xinjiang">
      {text('natalXinjiangTimeNote')}
    </p>
  );
}
