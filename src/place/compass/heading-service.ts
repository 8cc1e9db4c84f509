import {
  cosDeg,
  degreesPerRadian,
  signedAngleDiff,
  sinDeg,
  wrapDegrees,
} from '#calendar/angles.ts';
import type { HeadingEvent } from '#platform/heading.ts';
import type { Platform } from '#platform/platform.ts';
import type { LocationFix } from '../location/location-fix.ts';
import { type GeomagResult, wmm2025Field } from './magnetic-field.ts';

export interface HeadingOk {
  readonly kind: 'ok';
  /** Degrees clockwise from magnetic north, in 0 to 360. */
  readonly magnetic: number;
  /** From true north; known once the place is. */
  readonly true?: number | undefined;
  readonly accuracyDegrees: number;
  /** So near a magnetic pole that the compass wavers. */
  readonly caution: boolean;
  readonly declinationSource?: 'wmm2025' | undefined;
}

export type HeadingState =
  | HeadingOk
  | { readonly kind: 'calibrating' }
  | {
      readonly kind: 'unavailable';
      /** Not for want of a compass, but because it points nowhere near a magnetic pole. */
      readonly isPolarDisabled: boolean;
    };

interface HeadingSample {
  readonly atMs: number;
  readonly magnetic: number;
}

const noCompass: HeadingState = { kind: 'unavailable', isPolarDisabled: false };
const polar: HeadingState = { kind: 'unavailable', isPolarDisabled: true };
const calibrating: HeadingState = { kind: 'calibrating' };

const silenceMs = 2000;
const averagedMs = 500;
const worstAccuracy = 25;
const refreshLocationMs = 60_000;

export function circularMeanDeg(degrees: readonly number[]): number {
  if (degrees.length === 0) throw new RangeError('degs cannot be empty');
  const east = degrees.reduce((sum, angle) => sum + sinDeg(angle), 0);
  const north = degrees.reduce((sum, angle) => sum + cosDeg(angle), 0);
  if (Math.abs(east) < 1e-12 && Math.abs(north) < 1e-12) return 0;
  return wrapDegrees(Math.atan2(east, north) * degreesPerRadian);
}

export const angularDistanceDeg = (a: number, b: number): number => Math.abs(signedAngleDiff(a, b));

/** The year with its passed share: 2026.5 in the night to the 2nd of July. */
function decimalYearOf(instantMs: number): number {
  const year = new Date(instantMs).getUTCFullYear();
  const startMs = Date.UTC(year, 0);
  return year + (instantMs - startMs) / (Date.UTC(year + 1, 0) - startMs);
}

const isReliable = ({ accuracy, accuracyLevel }: HeadingEvent): boolean =>
  (accuracy === undefined || (accuracy >= 0 && accuracy <= worstAccuracy)) &&
  (accuracyLevel === undefined || accuracyLevel >= 2);

/** The compass, steadied and turned to true north. */
export class HeadingService {
  readonly #platform: Pick<Platform, 'clock' | 'heading'>;
  readonly #findPlace: () => Promise<LocationFix | undefined>;
  #fix: LocationFix | undefined;
  #lastAttemptMs: number | undefined;
  #isRefreshing = false;

  constructor(
    platform: Pick<Platform, 'clock' | 'heading'>,
    findPlace: () => Promise<LocationFix | undefined>,
  ) {
    this.#platform = platform;
    this.#findPlace = findPlace;
  }

  /** To be called inside a tap: some phones let the compass be read only after such a question. */
  requestAccess(): Promise<boolean> {
    return this.#platform.heading.requestAccess();
  }

  async refreshLocation(): Promise<void> {
    if (this.#isRefreshing) return;
    this.#isRefreshing = true;
    try {
      this.#fix = await this.#findPlace();
    } catch {
      // The place known before still serves.
    } finally {
      this.#lastAttemptMs = this.#platform.clock.now();
      this.#isRefreshing = false;
    }
  }

  /** Tells every state of the compass from now on, until the returned call ends it. */
  headingStream(onState: (state: HeadingState) => void): () => void {
    const { clock, heading } = this.#platform;
    let samples: readonly HeadingSample[] = [];
    let watchdog: ReturnType<typeof setTimeout> | undefined;
    const stopWatchdog = () => clearTimeout(watchdog);
    const tell = (state: HeadingState) => {
      stopWatchdog();
      // A compass that falls silent has lost its bearings; one that is missing stays so.
      if (state.kind !== 'unavailable')
        watchdog = setTimeout(() => onState(calibrating), silenceMs);
      onState(state);
    };

    void this.refreshLocation();
    const stop = heading.listen((event) => {
      const { magnetic } = event;
      if (event.unavailable) return tell(noCompass);
      if (magnetic === undefined || Number.isNaN(magnetic)) return;
      if (!isReliable(event)) return tell(calibrating);
      const nowMs = clock.now();
      samples = [...samples, { atMs: nowMs, magnetic }].filter(
        ({ atMs }) => nowMs - atMs <= averagedMs,
      );
      if (nowMs - (this.#lastAttemptMs ?? -Infinity) >= refreshLocationMs) {
        void this.refreshLocation();
      }
      tell(this.#stateOf(circularMeanDeg(samples.map((sample) => sample.magnetic)), event, nowMs));
    });
    return () => {
      stopWatchdog();
      stop();
    };
  }

  #stateOf(magnetic: number, event: HeadingEvent, nowMs: number): HeadingState {
    const accuracyDegrees = event.accuracy ?? (event.accuracyLevel === 3 ? 5 : 15);
    const field = this.#fieldAt(nowMs);
    if (!field) return { kind: 'ok', magnetic, accuracyDegrees, caution: false };
    if (field.zone === 'disabled') return polar;
    return {
      kind: 'ok',
      magnetic,
      true: wrapDegrees(magnetic + field.declinationDegrees),
      accuracyDegrees,
      caution: field.zone === 'warning',
      declinationSource: 'wmm2025',
    };
  }

  #fieldAt(nowMs: number): GeomagResult | undefined {
    if (!this.#fix) return undefined;
    try {
      return wmm2025Field(this.#fix.latE2 / 100, this.#fix.lonE2 / 100, decimalYearOf(nowMs));
    } catch {
      // The model holds for a few years only.
      return undefined;
    }
  }
}
