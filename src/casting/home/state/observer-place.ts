import { withinMs } from '#base/time-limit.ts';
import { placeNameLanguageCode } from '#l10n/content-language.ts';
import { localizedCityName } from '#l10n/names/places.ts';
import type { Text } from '#l10n/text.ts';
import { type LocationFix, readCachedDeviceLocation } from '#place/location/location-fix.ts';
import type { LocationService } from '#place/location/location-service.ts';
import { clockBasis, isSameBasis, resolveObserverBasis } from '#place/location/observer-basis.ts';
import {
  fixFromSavedCity,
  solarCityId,
  solarObserverMode,
  trueSolarTimeEnabled,
} from '#place/location/solar-observer.ts';
import { locateAndNameResult } from '#place/picker/locate-and-name.ts';
import {
  noPlace,
  type PlaceField,
  type PlacePickResult,
  placeAfterPick,
} from '#place/picker/place-field.ts';
import type { HomeCore } from './home-core.ts';

const refreshLimitMs = 2000;

/** Whose solar time counts. An old place is refreshed, but nobody waits long for that. */
export async function placeForObserver(service: LocationService): Promise<LocationFix | undefined> {
  const held = () => service.fix ?? readCachedDeviceLocation(service.settings);
  try {
    const chosen = await fixFromSavedCity(service);
    if (chosen) return chosen;
    const known = held();
    if (!known) return await service.readDevicePosition();
    if (!service.isCachedFixStale) return known;
    const refreshed = service.currentFix({ force: true, limitMs: refreshLimitMs });
    return (await withinMs(refreshed, refreshLimitMs)) ?? known;
  } catch {
    return held();
  }
}

async function placeOfCity(
  service: LocationService,
  cityId: number | undefined,
  text: Text,
): Promise<PlacePickResult | undefined> {
  const city = (await service.cityIndexOrNothing())?.cityById(cityId);
  if (!city) return undefined;
  const label = localizedCityName(city, placeNameLanguageCode(text.localeName));
  return { label, value: city.id, kind: 'city', near: false };
}

async function placeOfDevice(
  service: LocationService,
  text: Text,
): Promise<PlacePickResult | undefined> {
  if (service.permissionStatus !== 'authorized') return undefined;
  const languageTag = placeNameLanguageCode(text.localeName);
  return locateAndNameResult(service, { languageTag, text });
}

/** A place to begin with, so that most people never have to fill one in. It asks for nothing. */
async function defaultPlaceSuggestion(
  service: LocationService,
  text: Text,
): Promise<PlacePickResult | undefined> {
  const chosen = await fixFromSavedCity(service);
  const city = chosen && (await placeOfCity(service, chosen.cityId, text));
  return city ?? placeOfDevice(service, text);
}

const isSamePlace = (a: LocationFix, b: LocationFix | undefined): boolean =>
  a.latE2 === b?.latE2 && a.lonE2 === b.lonE2 && a.source === b.source;

interface ObserverHooks {
  /** The sky over the screen may be another one now. */
  readonly onBasis: () => void;
  /** The moment of the cast may have another double-hour now. */
  readonly onSolarPlace: () => void;
}

/** Keeps the home screen's places up to date. Of several requests the last one counts. */
export class ObserverPlace {
  readonly #core: HomeCore;
  readonly #hooks: ObserverHooks;
  #hasBasis = false;
  #basisRequest = 0;
  #placeRequest = 0;
  /** A place that was filled in unasked makes room for the next such one. */
  #guessed: PlaceField | undefined;

  constructor(core: HomeCore, hooks: ObserverHooks) {
    this.#core = core;
    this.#hooks = hooks;
  }

  get #service(): LocationService {
    return this.#core.services.location;
  }

  async refreshObserverSource({ allowDeviceRead = false } = {}): Promise<void> {
    const request = ++this.#basisRequest;
    const basis = await resolveObserverBasis(this.#service, {
      allowDeviceRead,
      heldFix: this.#core.now.observerFix,
    }).catch(() => clockBasis);
    if (!this.#core.isOpen || request !== this.#basisRequest) return;
    const isSame = isSameBasis(basis, this.#core.now.observerBasis);
    if (this.#hasBasis && isSame) return;
    this.#hasBasis = true;
    if (!isSame) this.#core.change({ observerBasis: basis });
    this.#hooks.onBasis();
  }

  async refreshObservedPlace(): Promise<void> {
    const core = this.#core;
    const { settings } = core.services;
    const request = ++this.#placeRequest;
    if (!trueSolarTimeEnabled(settings)) {
      if (core.now.observerFix) this.#setFix(undefined);
      return;
    }
    const wishes = () =>
      [
        settings.scope,
        solarObserverMode(settings),
        solarCityId(settings),
        trueSolarTimeEnabled(settings),
      ].join();
    const before = wishes();
    const place = await placeForObserver(this.#service);
    if (!core.isOpen || request !== this.#placeRequest || wishes() !== before) return;
    const isChosen = solarObserverMode(settings) === 'city';
    const fallback = () => core.now.observerFix ?? readCachedDeviceLocation(settings);
    this.#setFix(isChosen ? place : (place ?? fallback()));
  }

  /** A cast has just found this place. */
  takeFix(fix: LocationFix): void {
    this.#core.change({ observerFix: fix });
  }

  #setFix(observerFix: LocationFix | undefined): void {
    this.#core.change({ observerFix });
    this.#hooks.onSolarPlace();
  }

  onLocationServiceChanged(): void {
    const core = this.#core;
    const { settings } = core.services;
    void this.refreshObserverSource();
    core.checkObservedLocation();
    const { fix } = this.#service;
    const followsDevice = trueSolarTimeEnabled(settings) && solarObserverMode(settings) !== 'city';
    if (followsDevice && fix && !isSamePlace(fix, core.now.observerFix)) this.#setFix(fix);
  }

  /** The city that the user has chosen for the cast. */
  get chosenCityId(): number | undefined {
    const { place } = this.#core.now.castInput;
    return place.kind === 'city' && place !== this.#guessed ? place.value : undefined;
  }

  /** Fills the place of the cast where nobody has. */
  async fillDefaultPlace(text: Text): Promise<void> {
    const core = this.#core;
    const { scope } = core.services.settings;
    const wasEmpty = core.now.castInput.place.label === '';
    const isOpenToGuesses = () => {
      const { place } = core.now.castInput;
      // Whoever has emptied it meanwhile wants none.
      return core.isOpen && (place === this.#guessed || (wasEmpty && place.label === ''));
    };
    if (!isOpenToGuesses()) return;
    try {
      await this.#service.refreshPermissionStatus();
      const guess = await defaultPlaceSuggestion(this.#service, text);
      if (!guess || !isOpenToGuesses() || core.services.settings.scope !== scope) return;
      this.#guessed = placeAfterPick(guess);
      core.changeInput({ place: this.#guessed });
    } catch {
      // Without a place one can cast as well.
    }
  }

  /** For who comes back: what the device has found may be far away by now. */
  async findPlaceAgain(text: Text): Promise<void> {
    const core = this.#core;
    if (core.now.castInput.place.kind === 'auto' && this.#service.isCachedFixStale) {
      this.#guessed = { ...noPlace };
      core.changeInput({ place: this.#guessed });
    }
    if (core.now.castInput.place === this.#guessed) await this.fillDefaultPlace(text);
    // Who wanted the phone's own place doesn't want a city that is chosen in the settings.
    else if (core.now.castInput.place.kind === 'auto') await this.renamePlace(text);
  }

  /** Calls the place of the cast by its name in another language; what was typed stays. */
  async renamePlace(text: Text): Promise<void> {
    const core = this.#core;
    const { place } = core.now.castInput;
    if (place.kind !== 'city' && place.kind !== 'auto') return;
    const renamed = await (place.kind === 'city'
      ? placeOfCity(this.#service, place.value, text)
      : placeOfDevice(this.#service, text)
    ).catch(() => undefined);
    if (!renamed || !core.isOpen || core.now.castInput.place !== place) return;
    const named = placeAfterPick(renamed);
    if (place === this.#guessed) this.#guessed = named;
    core.changeInput({ place: named });
  }
}
