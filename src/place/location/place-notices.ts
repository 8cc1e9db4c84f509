/*
 * Compares the place shown in a panel, and the place by which solar time is reckoned, with the
 * clock and the device, and publishes the result as one value of notices. A check starts when the
 * panel opens, or when a redraw finds that the settings, place or moment differ from the last
 * look. It compares time zones first and then, depending on whether solar time is on, either
 * examines the observer's place or considers offering solar time. Since these steps wait for the
 * device and the city index, each check carries a test of whether it still counts. What has been
 * warned of is kept in the preferences under keys of the current user, so later panels stay quiet.
 */
import { ValueNotifier } from '#base/notifier.ts';
import { roundHalfAwayFromZero } from '#base/numbers.ts';
import { solarTimeOffsetSeconds } from '#calendar/solar-time.ts';
import { resolveZoneOffset } from '#calendar/zone-clock.ts';
import { flagIn, textsIn } from '#platform/preferences.ts';
import { placePreferences } from '#store/records/place-preferences.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import type { PlaceField } from '../picker/place-field.ts';
import type { CityRecord } from './city-index.ts';
import type { LocationService } from './location-service.ts';
import { greatCircleMetres } from './nearest-city.ts';
import {
  resolveCurrentFix,
  setTrueSolarTime,
  solarCityId,
  solarObserverMode,
  trueSolarTimeEnabled,
} from './solar-observer.ts';

const zonesKey = placePreferences.warnedTzMismatches.key;
const citiesKey = placePreferences.warnedCitiesAway.key;
const solarPromptKey = placePreferences.solarPromptDismissed.key;

const textsOf = (settings: AppSettings, key: string): readonly string[] =>
  textsIn(settings.preferences, settings.userScopedKey(key)) ?? [];

/**
 * A text that is already listed causes no write, so the list keeps its order and holds no
 * duplicates through this path.
 */
async function addText(settings: AppSettings, key: string, text: string): Promise<void> {
  const texts = textsOf(settings, key);
  if (texts.includes(text)) return;
  await settings.preferences.set(settings.userScopedKey(key), [...texts, text]);
}

/** The time zones and cities of which the user has been warned. */
const warnedTimeZoneMismatches = (settings: AppSettings) => textsOf(settings, zonesKey);
/**
 * City ids are kept as decimal text, so a number must go through String before it is looked up
 * here.
 */
export const warnedCityAway = (settings: AppSettings) => textsOf(settings, citiesKey);
const markTimeZoneMismatchWarned = (settings: AppSettings, zone: string) =>
  addText(settings, zonesKey, zone);
const markCityAwayWarned = (settings: AppSettings, cityId: number) =>
  addText(settings, citiesKey, String(cityId));

const solarPromptDismissed = (settings: AppSettings): boolean =>
  flagIn(settings.preferences, settings.userScopedKey(solarPromptKey)) ?? false;
const markSolarPromptDismissed = (settings: AppSettings) =>
  settings.preferences.set(settings.userScopedKey(solarPromptKey), true);

/** What the panel of a cast by time shows, as far as its place is concerned. */
export interface PlacePanel {
  readonly place: PlaceField;
  /** The moment that was chosen; none while it is the present. */
  readonly chosenInstantMs?: number | undefined;
  /** The UTC offset of the clock above the panel. */
  readonly offsetMinutes: number;
}

/**
 * The parts are set separately, and the two optional ones count as absent when undefined. Within
 * one check awayCity and solarPromptMinutes exclude each other, as either branch clears the
 * other's notice first.
 */
export interface PlaceNotices {
  /** The place keeps another time than the clock that is shown. */
  readonly zoneMismatch: boolean;
  /** Solar time is on, but nobody knows where. */
  readonly noObserverPlace: boolean;
  /** Solar time follows this city, and the device is far from it. */
  readonly awayCity?: CityRecord | undefined;
  /** Solar time is off, and would move the clock by so much. */
  readonly solarPromptMinutes?: number | undefined;
}

export interface PlaceChecksParts {
  readonly service: LocationService;
  /**
   * A function, not a value: checks call it again after waiting and so see the panel as it is
   * then.
   */
  readonly panel: () => PlacePanel;
}

const noNotices: PlaceNotices = { zoneMismatch: false, noObserverPlace: false };

/**
 * The distance must be greater than this; exactly 50 km raises nothing.
 */
const awayMetres = 50_000;
/**
 * Compared with the rounded minutes and without regard to sign, so solar time may be ahead or
 * behind.
 */
const leastSolarMinutes = 30;

/**
 * Watches over the place of a panel, and raises each notice once. One that shows stays for
 * as long as its cause does, so that there is time to read it.
 */
export class PlaceChecks {
  readonly notices = new ValueNotifier<PlaceNotices>(noNotices);
  readonly #parts: PlaceChecksParts;
  /**
   * The look for which the latest check was started; a redraw with the same look does nothing.
   */
  #lastLook = '';
  /** The place and moment that the latest check of the time zone was about. */
  #checkedMoment = '';
  /**
   * Counts the checks begun. A check whose number is no longer the latest must not publish.
   */
  #run = 0;
  #isOpen = true;

  constructor(parts: PlaceChecksParts) {
    this.#parts = parts;
  }

  get #settings(): AppSettings {
    return this.#parts.service.settings;
  }

  #show(notices: Partial<PlaceNotices>): void {
    // Merges into a new object: a key left out keeps its notice, while a key given as undefined
    // clears it.
    this.notices.value = { ...this.notices.value, ...notices };
  }

  async startPlaceChecks(): Promise<void> {
    this.#lastLook = this.#look();
    await this.#check();
  }

  /** To be called when the panel is drawn again. */
  async onPanelUpdated(): Promise<void> {
    const look = this.#look();
    if (look === this.#lastLook) return;
    // Set before the wait, so that further redraws during the check do not start the same check
    // again.
    this.#lastLook = look;
    await this.#check();
  }

  dispose(): void {
    this.#isOpen = false;
  }

  /**
   * Sums up in one string what should cause a new check. JSON writes undefined inside an array as
   * null, so an unset mode or moment still holds its position.
   */
  #look(): string {
    const settings = this.#settings;
    const { place, chosenInstantMs } = this.#parts.panel();
    return JSON.stringify([
      trueSolarTimeEnabled(settings),
      solarObserverMode(settings),
      solarCityId(settings),
      place.value,
      place.kind,
      chosenInstantMs,
    ]);
  }

  /**
   * The time zone comes first because its check refreshes the permission status, which the look at
   * a distant city reads afterwards. A failure in the first part does not keep the second from
   * running.
   */
  async #check(): Promise<void> {
    this.#run += 1;
    const run = this.#run;
    const { scope } = this.#settings;
    // Holds until the checks are disposed, a newer check begins or another user's scope becomes
    // current. It is asked after waiting, so that notices and marks do not go to the wrong panel
    // or user.
    const isCurrent = () => this.#isOpen && run === this.#run && scope === this.#settings.scope;
    await this.#checkTimeZone(isCurrent).catch(() => {});
    if (!isCurrent()) return;
    const checkSolarTime = trueSolarTimeEnabled(this.#settings)
      ? this.#checkObserver(isCurrent)
      : this.#checkSolarPrompt(isCurrent);
    await checkSolarTime.catch(() => {});
  }

  async #checkTimeZone(isCurrent: () => boolean): Promise<void> {
    const { service, panel } = this.#parts;
    const status = await service.refreshPermissionStatus();
    const { place, chosenInstantMs, offsetMinutes } = panel();
    // Without permission no index is loaded, the zone stays empty and the notice is cleared below.
    const index = status === 'authorized' ? await service.loadCityIndex() : undefined;
    if (!isCurrent()) return;
    const zoneId = index?.cityById(place.value)?.zone ?? '';
    const { clock, zone: deviceZone } = service.platform;
    const instantMs = chosenInstantMs ?? clock.now();
    const there = zoneId && resolveZoneOffset(zoneId, instantMs, deviceZone);
    // Offsets are compared, not zone names: two zones with the same offset at this moment raise
    // nothing, while Tokyo's 540 differs from a clock at 480.
    const differs = there !== '' && there !== undefined && there.offsetMinutes !== offsetMinutes;
    const moment = `${place.value} ${chosenInstantMs}`;
    // Must be worked out before #checkedMoment is overwritten two lines on; otherwise each place
    // would seem to be the one already shown.
    const isShown = this.notices.value.zoneMismatch && moment === this.#checkedMoment;
    const isNew = !warnedTimeZoneMismatches(this.#settings).includes(zoneId);
    this.#checkedMoment = moment;
    // Marked as soon as it is raised, unlike the other notices, which wait for noteShown. The mark
    // names the zone, so a second city of the same zone is not warned of either.
    if (differs && isNew) void markTimeZoneMismatchWarned(this.#settings, zoneId);
    this.#show({ zoneMismatch: differs && (isNew || isShown) });
  }

  async #checkObserver(isCurrent: () => boolean): Promise<void> {
    const { service, panel } = this.#parts;
    this.#show({ solarPromptMinutes: undefined });
    // For a chosen moment both notices are taken down and no position is read.
    if (panel().chosenInstantMs !== undefined) {
      this.#show({ noObserverPlace: false, awayCity: undefined });
      return;
    }
    const fix = await resolveCurrentFix(service);
    // Only a saved city can be far from the device; a fix from the device itself has nothing to be
    // compared with.
    const awayCity = fix?.source === 'city' ? await this.#cityIfAway(fix) : undefined;
    if (isCurrent()) this.#show({ noObserverPlace: fix === undefined, awayCity });
  }

  async #cityIfAway(chosen: {
    readonly latE2: number;
    readonly lonE2: number;
    readonly cityId?: number | undefined;
  }): Promise<CityRecord | undefined> {
    const { service } = this.#parts;
    const isShown = this.notices.value.awayCity?.id === chosen.cityId;
    const isWarned = warnedCityAway(this.#settings).includes(String(chosen.cityId));
    // A city already warned of is passed over without reading the device, unless its notice still
    // shows. Then the distance is measured again, so the notice goes once the device is near.
    if (service.permissionStatus !== 'authorized' || (isWarned && !isShown)) return undefined;
    const device = await service.readDevicePosition();
    if (!device) return undefined;
    // Fixes hold hundredths of a degree, so 3569 becomes 35.69.
    const metres = greatCircleMetres(
      chosen.latE2 / 100,
      chosen.lonE2 / 100,
      device.latE2 / 100,
      device.lonE2 / 100,
    );
    if (metres <= awayMetres) return undefined;
    return (await service.cityIndexOrNothing())?.cityById(chosen.cityId);
  }

  async #checkSolarPrompt(isCurrent: () => boolean): Promise<void> {
    const { service, panel } = this.#parts;
    this.#show({ noObserverPlace: false, awayCity: undefined });
    // Asked before and after the position is awaited, as the prompt may be dismissed in between. A
    // prompt that already shows may stay even though noteShown has stored it as dismissed.
    const mayShow = () =>
      this.notices.value.solarPromptMinutes !== undefined || !solarPromptDismissed(this.#settings);
    const fix = mayShow() ? await resolveCurrentFix(service) : undefined;
    if (!isCurrent()) return;
    const { chosenInstantMs, offsetMinutes } = panel();
    const instantMs = chosenInstantMs ?? service.platform.clock.now();
    const seconds = fix ? solarTimeOffsetSeconds(instantMs, fix.lonE2, offsetMinutes) : 0;
    // Rounding comes before the limit: 1770 seconds are 29.5 minutes, which round to 30 and are
    // enough. Without a fix the offset is 0 and no prompt appears.
    const minutes = roundHalfAwayFromZero(seconds / 60);
    const isWorthIt = mayShow() && Math.abs(minutes) >= leastSolarMinutes;
    this.#show({ solarPromptMinutes: isWorthIt ? minutes : undefined });
  }

  /** To be called when a notice is drawn for the first time: the next panel won't raise it. */
  noteShown(notice: 'awayCity' | 'solarPrompt'): void {
    const { awayCity } = this.notices.value;
    // Only the mark is stored, without waiting; the notice itself remains on view. With no away
    // city showing there is nothing to mark.
    if (notice === 'solarPrompt') void markSolarPromptDismissed(this.#settings);
    else if (awayCity) void markCityAwayWarned(this.#settings, awayCity.id);
  }

  async dismissSolarPrompt(): Promise<void> {
    // Hidden before the mark is stored, so the prompt goes at once and a check under way finds no
    // shown prompt to keep.
    this.#show({ solarPromptMinutes: undefined });
    await markSolarPromptDismissed(this.#settings);
  }

  async enableSolarFromPrompt(): Promise<void> {
    const settings = this.#settings;
    await Promise.all([setTrueSolarTime(settings, true), this.dismissSolarPrompt()]);
    // Records the look with solar time on, so the next redraw does not repeat the check that
    // follows here. That check now takes the observer's branch.
    this.#lastLook = this.#look();
    await this.#check();
  }
}
