/*
 * Opens a sheet in which a place is searched by name, typed freely or taken from the device, and
 * gives back the pick. Each of these ways ends by closing the layer with a result, while closing
 * it without a choice gives undefined. The city index comes late and further names later still, so
 * rows, spinner and note are worked out from the query and the state of both on each render. For a
 * form, the pick is then turned into the field that the form keeps.
 */
import { useMemo, useRef, useState } from 'react';
import { logUsage, type UsageWord } from '#base/usage-log.ts';
import { localizedCityName } from '#l10n/names/places.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { classNames } from '#ui/controls/class-names.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushSheetRoute } from '#ui/sheets/sheet-route.tsx';
import type { CityIndex } from '../location/city-index.ts';
import type { LocationService } from '../location/location-service.ts';
import { useCityIndex, useMoreNames } from '../location/use-city-index.ts';
import { useLocationStatus } from '../location/use-location-status.ts';
import { searchCities } from './city-search.ts';
import type { LocateFailure } from './locate-and-name.ts';
import { PickerSheet } from './picker-sheet.tsx';
import {
  clearedPlace,
  type PlaceField,
  type PlacePickResult,
  placeAfterPick,
} from './place-field.ts';
import styles from './place-picker.module.css';
import { ProgressRing } from './progress-ring.tsx';
import { SearchList, type SearchRow, SearchRowText } from './search-list.tsx';
import { placePickerLanguage, shownCities } from './shown-names.ts';
import { useLocate } from './use-locate.ts';

export interface PlacePickerOptions {
  readonly service: LocationService;
  readonly initialText?: string;
  /** The city that the text speaks of: it is searched by its name alone. */
  readonly initialCityId?: number | undefined;
  /** Only a city or the device's own place will do: nothing typed, nothing cleared. */
  readonly cityOnly?: boolean;
}

/**
 * A share of the window's height, used both as the limit and, once searching, as the fixed height.
 */
const tallest = 0.82;

/**
 * The record type demands an entry for each kind of failure, so a new one won't compile until it
 * has a word in the log.
 */
const outcomes: Record<LocateFailure, UsageWord<'location_step', 'outcome'>> = {
  notAuthorized: 'refused',
  serviceDisabled: 'unavailable',
  noFix: 'timeout',
};

/**
 * Gives undefined while the index is loading, after it failed, and for an id that isn't found, so
 * that the caller can fall back to the text it was given.
 */
function nameOfCity(
  index: CityIndex | 'failed' | undefined,
  id: number | undefined,
  text: Text,
): string | undefined {
  const city = typeof index === 'object' ? index.cityById(id) : undefined;
  return city && localizedCityName(city, placePickerLanguage(text.localeName));
}

function PlacePicker(options: PlacePickerOptions) {
  const { service, initialText = '', initialCityId, cityOnly = false } = options;
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const index = useCityIndex(service);
  // Undefined means untouched, which is not the same as emptied: an empty string is kept by the ??
  // below, so clearing the field doesn't bring the first text back.
  const [edited, setEdited] = useState<string>();
  // What the user typed wins. Before that, the field shows the initial text until the index is
  // there, and then the city's plain name. A label such as "Name · Region · Country" would thus be
  // searched by "Name" alone.
  const query = edited ?? nameOfCity(index, initialCityId, text) ?? initialText;
  // A sheet as high as its hits would jump with every letter.
  const [isSearching, setIsSearching] = useState(initialText !== '');
  const typed = query.trim();
  const close = (result: PlacePickResult) => layer?.close(result);
  // Over a keyboard, large letters would leave no room for what is found.
  const isLarge = useWindowData().textScale > 1.4;
  // At a text scale of 1.5 the row goes once something is typed and returns when the field is
  // emptied. It also stays beside a text that the field was opened with.
  const mayLocate = !isLarge || edited === undefined || typed === '';

  const { namesRead, areNamesComing } = useMoreNames(index, typed);
  // biome-ignore lint/correctness/useExhaustiveDependencies: more names find more cities
  const cities = useMemo(() => {
    // An empty query finds nothing rather than everything. A loading and a failed index give the
    // same empty list; isLoading and the note tell them apart later.
    if (typed === '' || typeof index !== 'object') return [];
    const language = placePickerLanguage(text.localeName);
    return shownCities(searchCities(index, typed, language), language);
  }, [index, typed, text, namesRead]);

  // Serves both the row for the typed text and Enter with no row marked. Where only a city will
  // do, Enter does nothing and the sheet stays open.
  const takeTyped = () => {
    if (!cityOnly && typed !== '') close({ label: typed, kind: 'manual', near: false });
  };
  const rows: SearchRow[] = cities.map(({ city, title, subtitle }) => ({
    key: city.id,
    content: <SearchRowText title={title} subtitle={subtitle} />,
    // The label is the title as shown, so a city that shares its name with another hit keeps its
    // region and country in the label.
    onTake: () => close({ label: title, value: city.id, kind: 'city', near: false }),
  }));
  if (!cityOnly && typed !== '') {
    const content = (
      <span className={styles.typed}>
        <span style={type.plain(15)}>{text('placeUseTyped', { typed })}</span>
        <span className={styles.tag} style={type.plain(12)}>
          {text('placeTypedTag')}
        </span>
      </span>
    );
    // Put first, so one press of the down arrow marks it and the hits follow. Its key can't clash
    // with the numeric city ids. The hit count is taken from the cities and leaves this row out.
    rows.unshift({ key: 'typed', content, onTake: takeTyped });
  }

  // No hits while more names are being read counts as loading, so that nothing is said to be
  // missing too early. Hits already found are shown without waiting. A failed index is not
  // loading, so its note can appear.
  const isLoading = index === undefined || (cities.length === 0 && areNamesComing);
  const isSearched = typed !== '' && !isLoading;
  const isWithoutHit = isSearched && cities.length === 0;
  // The sheet opens at full height when there was an initial text, otherwise at the height of its
  // content until the field takes the focus. It doesn't shrink back afterwards, even if the field
  // is emptied.
  return (
    <PickerSheet
      maxHeight={tallest}
      height={isSearching ? tallest : undefined}
      bottomGap={24}
      header={
        <>
          <h2 className={styles.title} style={type.plain(11.5, { em: 0.1 })}>
            {text(cityOnly ? 'chooseCity' : 'placeTitle')}
          </h2>
          {!cityOnly && initialText !== '' && (
            <Pressable
              className={styles.clear}
              style={type.plain(13)}
              testId="place-clear"
              onTap={() => close(clearedPlace)}
            >
              {text('placeSearchClear')}
            </Pressable>
          )}
        </>
      }
    >
      {mayLocate && <LocateRow service={service} logsSteps={cityOnly} onLocated={close} />}
      <SearchList
        hint={text(cityOnly ? 'natalSearchCities' : 'placeSearchHint')}
        query={query}
        onQuery={setEdited}
        onFocus={() => setIsSearching(true)}
        onSubmit={takeTyped}
        rows={rows}
        isLoading={typed !== '' && isLoading}
        hitCount={isSearched ? cities.length : undefined}
        note={
          isWithoutHit
            ? text(index === 'failed' ? 'cityListUnavailable' : 'natalNearestCityHint')
            : undefined
        }
      />
    </PickerSheet>
  );
}

/**
 * Called for failures alone, and only where the row was told to log; a successful locating writes
 * nothing here.
 */
function logFailedLocating(failure: LocateFailure, ms: number): void {
  const outcome = outcomes[failure];
  logUsage('location_step', { step: 'result', via: 'device', outcome, ms: Math.round(ms) });
}

interface LocateRowProps {
  readonly service: LocationService;
  readonly logsSteps: boolean;
  readonly onLocated: (result: PlacePickResult) => void;
}

/**
 * Offers the device's own place. While the service is off or the permission can't be asked for, a
 * notice stands in place of the button; the status is watched, so the button returns when that
 * changes.
 */
function LocateRow({ service, logsSteps, onLocated }: LocateRowProps) {
  const text = useText();
  const type = useType();
  const status = useLocationStatus(service);
  const [isLost, setIsLost] = useState(false);
  // Kept in a ref because it is only read when the attempt ends and must not cause a render.
  const startMs = useRef(0);
  const { isBusy, locate } = useLocate(service, (outcome) => {
    const { failure } = outcome;
    // A success hands the result on, which closes the picker. Only 'noFix' raises the hint below
    // the button; any other outcome, success included, takes it down.
    if (failure === undefined) onLocated(outcome.result);
    else if (logsSteps) logFailedLocating(failure, performance.now() - startMs.current);
    setIsLost(failure === 'noFix');
  });

  // Any other status keeps the button, so that a tap can still lead to a question for permission.
  if (status === 'serviceDisabled' || status === 'permanentlyDenied' || status === 'restricted') {
    const isOff = status === 'serviceDisabled';
    return (
      <p
        className={classNames(styles.locate, styles.refused, styles.hint)}
        style={type.plain(13, { height: 1.5 })}
        data-testid={isOff ? 'place-location-service-off' : 'place-location-blocked'}
        role="status"
      >
        <Icon name="locate_off" size={20} />
        <span>{text(isOff ? 'locationServicesOff' : 'locationBlocked')}</span>
      </p>
    );
  }
  return (
    <>
      <Pressable
        className={styles.locate}
        enabled={!isBusy}
        press={{ scale: 0.98, opacity: 1 }}
        style={type.plain(15)}
        testId="place-locate"
        onTap={() => {
          // The old hint goes before the new attempt. If that fails too, the alert enters the page
          // afresh and can be announced again.
          setIsLost(false);
          startMs.current = performance.now();
          return locate();
        }}
      >
        <Icon name="locate" size={20} />
        <span>{text(isBusy ? 'locatingProgress' : 'useCurrentLocation')}</span>
        {isBusy && <ProgressRing size={14} />}
      </Pressable>
      {isLost && (
        <p
          className={styles.hint}
          style={type.plain(12, { height: 1.4 })}
          data-testid="place-locate-hint"
          role="alert"
        >
          {text('locationNotFound')}
        </p>
      )}
    </>
  );
}

/** Lets the user say where; gives nothing when the sheet was closed without a choice. */
export const showPlacePicker = (
  options: PlacePickerOptions,
): Promise<PlacePickResult | undefined> =>
  pushSheetRoute<PlacePickResult>(<PlacePicker {...options} />, {
    screen: 'placePicker',
    tall: true,
  });

/** Lets the user change the place of a form; gives the field as it then is. */
export async function editPlaceField(
  field: PlaceField,
  service: LocationService,
): Promise<PlaceField> {
  // A place typed by hand has no value, so the search starts from its label instead of a city's
  // name.
  const { label: initialText, value: initialCityId } = field;
  const result = await showPlacePicker({ service, initialText, initialCityId });
  // Clearing is a result too: its label is empty, so placeAfterPick gives noPlace. Only a sheet
  // closed without a choice leaves the field as it was.
  return result ? placeAfterPick(result) : field;
}
