/*
 * Walks the user from the question of permission to a stored place and solar time switched on, and
 * publishes the present step with the name of the place. Opening starts whatever the first step
 * waits for, and coming back to the app can start it again. Finding the device or picking a city
 * stores the observer's choice first and then settles on 'known' or 'done'. Each longer task is
 * tied to a generation and to the user's scope at creation, so late answers do not change the
 * view.
 */
import { ValueNotifier } from '#base/notifier.ts';
import { localizedCityName } from '#l10n/names/places.ts';
import type { PlacePickResult } from '../picker/place-field.ts';
import type { LocationService } from './location-service.ts';
import {
  type ClockBasis,
  isObserverPolicySet,
  observerPlace,
  observerPlaceRevision,
  setObserver,
  setTrueSolarTime,
  trueSolarTimeEnabled,
} from './solar-observer.ts';
import { initialStep, type SolarPlaceStep, stepForStatus } from './solar-place-steps.ts';

export interface SolarPlaceView {
  readonly step: SolarPlaceStep;
  readonly placeName?: string | undefined;
}

export interface SolarPlaceFlowParts {
  readonly service: LocationService;
  readonly basis: ClockBasis;
  /** By which places are named. */
  readonly languageTag: string;
  /** Runs whenever something was stored. */
  readonly onChanged: () => void;
}

/**
 * The longest wait handed to the reading of the device's position.
 */
const locateLimitMs = 12_000;

/** Leads to a place whose solar time counts, one short step at a time. */
export class SolarPlaceFlow {
  readonly view: ValueNotifier<SolarPlaceView>;
  readonly #parts: SolarPlaceFlowParts;
  /**
   * Taken once at creation. If another user becomes current, this flow stops storing and showing.
   */
  readonly #scope: string;
  #isOpen = true;
  /** Rises with each request; what an older one brings comes too late. */
  #generation = 0;

  constructor(parts: SolarPlaceFlowParts) {
    const { service, basis } = parts;
    this.#parts = parts;
    this.#scope = service.settings.scope;
    const step = initialStep(basis, service.settings, service.permissionStatus);
    this.view = new ValueNotifier<SolarPlaceView>({ step, placeName: basis.placeLabel });
  }

  get #service(): LocationService {
    return this.#parts.service;
  }

  /** Begins what the first step waits for, and gives the call that ends it all. */
  open(): () => void {
    // Set again here so that a flow that was closed can be opened once more.
    this.#isOpen = true;
    const { step, placeName } = this.view.value;
    if (step === 'locating') void this.locateWithDevice();
    else if (step === 'done' && !placeName) void this.#loadCurrentPlaceName();
    else if (step === 'ask') void this.#refreshStep();
    const stopListening = this.#service.listenToReturns(() => {
      // Only steps that a changed permission could resolve react to a return; a place already
      // found or chosen is not disturbed.
      if (['ask', 'off', 'denied'].includes(this.view.value.step)) void this.#refreshStep();
    });
    // Closing also makes work under way stale, so its result is dropped when it arrives.
    return () => {
      this.#isOpen = false;
      stopListening();
    };
  }

  /** Tells whether the work begun now still counts when it is asked. */
  #begin(): () => boolean {
    // Beginning new work outdates all earlier work: if a pick is made while the device is being
    // located, the position that arrives later is ignored.
    this.#generation += 1;
    const generation = this.#generation;
    return () => this.#isWelcome && generation === this.#generation;
  }

  get #isWelcome(): boolean {
    return this.#isOpen && this.#service.settings.scope === this.#scope;
  }

  #show(view: Partial<SolarPlaceView>): void {
    this.view.value = { ...this.view.value, ...view };
  }

  /** Solar time may already be on; then nothing is left to be asked. */
  #settle(placeName: string | undefined): void {
    const step = trueSolarTimeEnabled(this.#service.settings) ? 'done' : 'known';
    this.#show({ placeName, step });
  }

  async askPermission(): Promise<void> {
    const isCurrent = this.#begin();
    this.#show({ step: 'locating' });
    const status = await this.#service.requestLocationPermission();
    if (!isCurrent()) return;
    // locateWithDevice begins a generation of its own, which outdates this one; nothing after it
    // may rely on isCurrent.
    if (status === 'authorized') await this.locateWithDevice();
    else this.#show({ step: stepForStatus(status, this.view.value.placeName) });
  }

  async locateWithDevice(): Promise<void> {
    const isCurrent = this.#begin();
    this.#show({ step: 'locating' });
    // A failed reading is treated like one that found nothing.
    const fix = await this.#service.readDevicePosition(locateLimitMs).catch(() => undefined);
    if (!isCurrent()) return;
    if (!fix) {
      // The status is looked at after the reading, to tell a location service that is switched off
      // from a place that was not found.
      const isOff = this.#service.permissionStatus === 'serviceDisabled';
      this.#show({ step: isOff ? 'off' : 'nofix' });
      return;
    }
    // Stored before the name is looked up. If the flow goes stale during that lookup, the choice
    // remains and only the view is left alone.
    await this.#applyObserverChoice(undefined);
    const city = (await this.#service.cityIndexOrNothing())?.cityById(fix.cityId);
    if (isCurrent()) this.#settle(city && localizedCityName(city, this.#parts.languageTag));
  }

  async takeKnownPlace(): Promise<void> {
    const { settings } = this.#service;
    if (!this.#isWelcome) return;
    // A choice the user has already made is kept. Only without one is it taken from the basis: its
    // city if that was the source, else the device.
    if (!isObserverPolicySet(settings)) {
      const { source, cityId } = this.#parts.basis;
      await this.#applyObserverChoice(source === 'city' ? cityId : undefined);
    }
    // Asked again because the user may have changed while the choice was being stored, and solar
    // time would then be switched on for the wrong one.
    if (!this.#isWelcome) return;
    await setTrueSolarTime(settings, true);
    this.#parts.onChanged();
    this.#show({ step: 'done' });
  }

  async takePick(result: PlacePickResult): Promise<void> {
    if (!this.#isWelcome || result.value === undefined) return;
    const isCurrent = this.#begin();
    // An 'auto' pick stands for the device even though it carries a value, so that value is not
    // stored as a city.
    await this.#applyObserverChoice(result.kind === 'auto' ? undefined : result.value);
    if (isCurrent()) this.#settle(result.label);
  }

  async #applyObserverChoice(cityId: number | undefined): Promise<void> {
    await setObserver(this.#service.settings, cityId);
    // Raised only after the choice is stored, so whoever listens can read the new place.
    observerPlaceRevision.value += 1;
    this.#parts.onChanged();
  }

  async #refreshStep(): Promise<void> {
    const isCurrent = this.#begin();
    const status = await this.#service.refreshPermissionStatus();
    if (!isCurrent()) return;
    if (status === 'authorized') await this.locateWithDevice();
    else if (status !== 'notDetermined') {
      this.#show({ step: stepForStatus(status, this.view.value.placeName) });
    }
  }

  async #loadCurrentPlaceName(): Promise<void> {
    const place = await observerPlace(this.#service);
    // This lookup begins no generation, so it does not outdate other work. Instead it checks that
    // no name has arrived meanwhile, as a pick made during the wait must not be overwritten.
    if (place && this.#isWelcome && !this.view.value.placeName) {
      this.#show({ placeName: localizedCityName(place.city, this.#parts.languageTag) });
    }
  }
}
