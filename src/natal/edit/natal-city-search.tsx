/*
 * Shows a sheet in which a city of birth is searched for, taken or cleared, and hands the choice
 * back as a promise. With an empty query it lists cities near the chosen time zone; with a typed
 * one it searches the city index. The rows are built from whichever list applies, and a tap closes
 * the sheet's layer with the result. The index may still be loading or may have failed, and a
 * present city can be cleared in either case.
 */
import { useMemo, useState } from 'react';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import type { CityIndex, CityRecord } from '#place/location/city-index.ts';
import { birthZoneForCity } from '#place/location/city-zone.ts';
import { useCityIndex, useMoreNames } from '#place/location/use-city-index.ts';
import { searchCities } from '#place/picker/city-search.ts';
import { PickerSheet } from '#place/picker/picker-sheet.tsx';
import { SearchList, SearchRowText } from '#place/picker/search-list.tsx';
import { countryDisplayName, placePickerLanguage } from '#place/picker/shown-names.ts';
import { useServices } from '#services/use-services.ts';
import type { Birthplace } from '#store/birth/natal-entry.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushSheetRoute } from '#ui/sheets/sheet-route.tsx';
import { birthplaceLabel, cityDisplayName } from '../birth-summary.ts';
import styles from './natal-city-search.module.css';
import { nearbyCities } from './nearby-cities.ts';
import { zoneTimeText } from './zone-texts.ts';

interface CitySearchOptions {
  readonly zoneId: string;
  readonly birthplace: Birthplace | undefined;
}

/** Without a city the present one is to be taken away. */
export interface CitySearchResult {
  /**
   * Three outcomes have to be told apart: a result with a city takes it, an empty result clears
   * the present one, and no result at all means that the sheet was closed without a choice.
   */
  readonly city?: CityRecord;
}

const tallest = 0.82;
/**
 * Limits typed searches only; the cities offered for an empty query don't pass through it.
 */
const mostHits = 40;

/** Cities with what tells them apart: those of one name say in which region they lie. */
function cityRows(text: Text, cities: readonly CityRecord[], index: CityIndex | undefined) {
  // Titles are made for the whole list first, since a title can only be known as repeated by
  // comparing it with the others. The comparison uses the names as shown, so two cities that
  // differ in another language still count as repeated here. Each title is checked against all,
  // which suits short lists.
  const language = placePickerLanguage(text.localeName);
  const titles = cities.map((city) => cityDisplayName(text, city));
  return cities.map((city, place) => {
    const title = titles[place]!;
    const isRepeated = titles.filter((other) => other === title).length > 1;
    const region = (isRepeated || languageOfText(text) === 'en') && city.region;
    const country = countryDisplayName(city, language);
    const people = { cities: index, country: city.countryCode };
    const zone = zoneTimeText(text, birthZoneForCity(city), people);
    return { city, title, subtitle: joinTexts(text, [region, country, zone]) };
  });
}

function NatalCitySearch({ zoneId, birthplace }: CitySearchOptions) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const { location } = useServices();
  const index = useCityIndex(location);
  // The index is undefined while it loads, the word 'failed' when it couldn't be read, and an
  // object once it is there. Only the object may be asked for cities.
  const known = typeof index === 'object' ? index : undefined;
  const home = known?.cityById(birthplace?.cityId);
  // The birthplace's country counts only while the chosen zone is that city's own. Someone born in
  // Hanoi who has set Europe/Berlin gets no country here, so the cities offered for Berlin's zone
  // aren't picked with Vietnam in mind.
  const country = home && birthZoneForCity(home) === zoneId ? home.countryCode : undefined;
  const [query, setQuery] = useState('');
  const typed = query.trim();
  const close = (result: CitySearchResult) => layer?.close(result);

  // More names may arrive after the first search. namesRead is a dependency below so that the same
  // query is then searched again; without it, cities found only by the new names would stay
  // missing.
  const { namesRead, areNamesComing } = useMoreNames(index, typed);
  // biome-ignore lint/correctness/useExhaustiveDependencies: more names find more cities
  const cities = useMemo(() => {
    if (!known) return [];
    if (typed === '') return nearbyCities(known, zoneId, country);
    return searchCities(known, typed, placePickerLanguage(text.localeName), mostHits);
  }, [known, typed, zoneId, country, text, namesRead]);

  // An empty list counts as loading while names are still on their way, so the user isn't told too
  // early that nothing was found. A failed index is not loading in itself, and the note below the
  // list then says so.
  const isLoading = index === undefined || (cities.length === 0 && areNamesComing);
  const rows = cityRows(text, cities, known).map(({ city, title, subtitle }) => {
    // Without a birthplace the right side is undefined, which equals no city's id, so no row is
    // marked.
    const isChosen = city.id === birthplace?.cityId;
    return {
      key: city.id,
      isChosen,
      testId: `natal-city-${city.id}`,
      onTake: () => close({ city }),
      content: (
        <>
          <SearchRowText title={title} subtitle={subtitle} isChosen={isChosen} />
          {isChosen && <Icon name="check" size={20} />}
        </>
      ),
    };
  });
  // The present city and its clear button need only the birthplace, not the index, so they also
  // work offline. The line about nearby cities appears only above an unsearched list that has
  // rows.
  const heading = (
    <>
      {birthplace && (
        <div className={styles.current} style={type.plain(14, { height: 1.4 })}>
          <span>
            {text('natalCurrentCity', { city: birthplaceLabel(text, birthplace, known) })}
          </span>
          <Pressable className={styles.clear} testId="natal-city-clear" onTap={() => close({})}>
            {text('natalClearBirthCity')}
          </Pressable>
        </div>
      )}
      {typed === '' && cities.length > 0 && (
        <p className={styles.nearby} style={type.plain(12, { height: 1.4 })}>
          {text('natalRegionMajorCities', {
            region: zoneTimeText(text, zoneId, { cities: known, country }),
          })}
        </p>
      )}
    </>
  );
  // The number of hits is given only for a typed query whose search is done; otherwise it stays
  // undefined, so that a passing zero isn't taken for a result.
  return (
    <PickerSheet
      height={tallest}
      bottomGap={18}
      header={
        <h2 className={styles.title} style={type.plain(17)}>
          {text('birthCityLabel')}
        </h2>
      }
    >
      <SearchList
        hint={text('natalSearchCities')}
        query={query}
        onQuery={setQuery}
        heading={heading}
        rows={rows}
        isLoading={isLoading}
        hitCount={typed !== '' && !isLoading ? rows.length : undefined}
        note={text(index === 'failed' ? 'cityListUnavailable' : 'natalNearestCityHint')}
      />
    </PickerSheet>
  );
}

/** Lets the user say in which city they were born; nothing when the sheet was closed without. */
export const showNatalCitySearch = (
  options: CitySearchOptions,
): Promise<CitySearchResult | undefined> =>
  pushSheetRoute<CitySearchResult>(<NatalCitySearch {...options} />, {
    screen: 'natalCity',
    tall: true,
  });
