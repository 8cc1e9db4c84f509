import { type Listenable, type Listener, Notifier } from '#base/notifier.ts';
import { logUsage } from '#base/usage-log.ts';
import { homeTimeZoneOf } from '#calendar/day-keys.ts';
import { canonicalZoneId } from '#calendar/time-zones.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import type { CityRecord } from '#place/location/city-index.ts';
import { birthZoneForCity } from '#place/location/city-zone.ts';
import { toHundredths } from '#place/location/location-fix.ts';
import type { AppServices } from '#services/services.ts';
import { type NatalChart, rememberedChart } from '#store/birth/natal-chart.ts';
import { type Birthplace, type NatalEntry, natalEntry } from '#store/birth/natal-entry.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';

export type DraftServices = Pick<AppServices, 'settings' | 'natal' | 'platform' | 'sound'>;

/** What can be read off the birth dial. */
export interface DialSelection {
  readonly year: number;
  readonly month?: number | undefined;
  readonly day?: number | undefined;
  readonly hour?: number | undefined;
}

/** Where somebody was probably born who doesn't say it. */
function defaultNatalZone(settings: AppSettings, device: DeviceZone): string {
  return canonicalZoneId(homeTimeZoneOf(settings, device)) || 'Asia/Shanghai';
}

/** A birth as it is being entered. It may hold an hour without a day: that isn't kept yet. */
export interface DraftFields extends Partial<DialSelection> {
  readonly minute?: number | undefined;
  readonly timezone: string;
  readonly birthplace?: Birthplace | undefined;
}

/** What of it would be kept. */
function entryOf({ year, month, day, hour, ...rest }: DraftFields): NatalEntry | undefined {
  if (year === undefined) return undefined;
  if (month === undefined || day === undefined) return natalEntry({ year, month });
  const { timezone, birthplace } = rest;
  const minute = hour === undefined ? undefined : rest.minute;
  return natalEntry({ year, month, day, hour, minute, timezone, birthplace });
}

/** The user's birth until it is saved. Tells when anything of it changes. */
export class NatalDraft implements Listenable {
  readonly #services: DraftServices;
  readonly #changes = new Notifier();
  readonly #chartOf = rememberedChart();
  readonly #openedIn: string;
  #fields: DraftFields;
  #entry: NatalEntry | undefined;
  #isSaving = false;

  constructor(services: DraftServices, { editExisting }: { readonly editExisting: boolean }) {
    this.#services = services;
    const { natal, settings, platform } = services;
    this.#openedIn = settings.pageScope;
    const kept: Partial<NatalEntry> = (editExisting && natal.shownEntry) || {};
    const { year, month, day, hour, minute, birthplace } = kept;
    const timezone = kept.timezone || defaultNatalZone(settings, platform.zone);
    this.#fields = { year, month, day, hour, minute, timezone, birthplace };
    this.#entry = entryOf(this.#fields);
  }

  listen(listener: Listener): () => void {
    return this.#changes.listen(listener);
  }

  get fields(): DraftFields {
    return this.#fields;
  }

  /** Nothing while no birth, or one that can't have been, is entered. */
  get chart(): NatalChart | undefined {
    return this.#entry && this.#chartOf(this.#entry, this.#services.settings.dayPolicy);
  }

  #change(change: Partial<DraftFields>): void {
    this.#fields = { ...this.#fields, ...change };
    this.#entry = entryOf(this.#fields);
    this.#changes.notify();
  }

  /** Without a minute the one that is there stays for as long as its hour does. */
  setDialSelection(
    { year, month, day, hour }: DialSelection,
    { minute, clearMinute = false }: { minute?: number | undefined; clearMinute?: boolean } = {},
  ): void {
    const before = this.#fields;
    const keptMinute = hour === before.hour ? before.minute : undefined;
    const selected = {
      year,
      month,
      day,
      hour,
      minute: hour === undefined || clearMinute ? undefined : (minute ?? keptMinute),
    };
    const names = Object.keys(selected) as (keyof typeof selected)[];
    if (names.some((name) => selected[name] !== before[name])) this.#change(selected);
  }

  setTimeZone(timezone: string): void {
    if (timezone !== this.#fields.timezone) this.#change({ timezone });
  }

  /** The time zone follows the city. */
  setBirthCity(city: Pick<CityRecord, 'id' | 'zone' | 'longitude'>): void {
    this.#change({
      birthplace: { cityId: city.id, lonE2: toHundredths(city.longitude) },
      timezone: birthZoneForCity(city),
    });
  }

  clearBirthplace(): void {
    if (this.#fields.birthplace) this.#change({ birthplace: undefined });
  }

  /** False where there is nothing to keep, or it is being kept. Fails where the device won't. */
  async save(): Promise<boolean> {
    const { natal, platform, settings, sound } = this.#services;
    if (this.#isSaving || !this.#entry || !this.chart) return false;
    const scope = settings.goingOn(this.#openedIn);
    this.#isSaving = true;
    const kept = natal.entryIn(scope);
    // The kept birth may bear the time of a clock that ran ahead; the edit is the later one still.
    const updatedAt = Math.max(Math.floor(platform.clock.now()), (kept?.updatedAt ?? -1) + 1);
    try {
      await natal.setEntry({ ...this.#entry, updatedAt, sync: kept?.sync ?? false }, scope);
    } finally {
      this.#isSaving = false;
    }
    logUsage('birth_set', { first: kept === undefined });
    sound.selectionHaptic();
    return true;
  }
}
