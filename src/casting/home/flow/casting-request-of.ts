/*
 * Turns what was put in on the home screen, together with moment, zone, seed, birth and place,
 * into the one request a sign is computed from. castingRequestOf sets the fields common to all
 * methods, then lays the seeded, solar and observed fields over them. Those helpers return an
 * empty object where they don't apply, and the later spread wins, so their order matters. Nothing
 * here reads a clock or a setting: the caller has gathered it all beforehand.
 */
import { gregorianDateText } from '#calendar/gregorian.ts';
import { solarTimeOffsetSeconds } from '#calendar/solar-time.ts';
import { type DeviceZone, toZoneTime } from '#calendar/zone-clock.ts';
import type { LocationFix } from '#place/location/location-fix.ts';
import {
  type CastingRequest,
  type CastMethod,
  castingRequest,
} from '#signs/engine/casting-request.ts';
import { normalizeQuestion } from '#signs/engine/normalize-question.ts';
import { derivedLayer } from '#signs/engine/request-rules.ts';
import type { Condition } from '#signs/engine/scenes.ts';
import { natalPrecision } from '#store/birth/natal-key.ts';
import type { NatalStore } from '#store/birth/natal-store.ts';
import type { DialValues } from '../plate/cast-dial.ts';
import type { CastInput } from '../state/cast-input.ts';

export interface RequestParts {
  readonly method: CastMethod;
  readonly input: CastInput;
  readonly dialValues: DialValues;
  /**
   * The chosen time if there is one, otherwise the present. Offset, day and solar correction all
   * derive from this one instant, so they can't disagree.
   */
  readonly instantMs: number;
  readonly device: DeviceZone;
  /** Empty where neither the user nor the device names one. */
  readonly homeTimezone: string;
  readonly dayPolicy: string;
  /**
   * Enters the request only for the seeded methods, where it also yields the token of the birth.
   */
  readonly seedId: string;
  /** The birth of who casts. */
  readonly natal: KeptBirth | undefined;
  /** Set where apparent solar time counts. */
  readonly solarPlace: LocationFix | undefined;
}

type KeptBirth = Pick<NatalStore, 'entry' | 'chart' | 'natalTokenOf'>;

/** What a scene says of the day, for the choice of actions. */
const sceneConditions: Readonly<Record<string, readonly Condition[]>> = {
  travel: ['outdoor'],
  family: ['child', 'companion'],
};

/** Everything that a sign is computed from, by the rules of today. */
export function castingRequestOf(parts: RequestParts): CastingRequest {
  const { method, input, instantMs, device, dialValues } = parts;
  // Cuts towards zero where an offset isn't whole minutes: 53.5 becomes 53, and -53.5 becomes -53.
  const tzOffsetMinutes = Math.trunc(device.offsetMinutesAt(instantMs));
  // An empty id counts as none, hence || here and in the next line, where ?? would let the empty
  // text through.
  const tzLabel = device.id || device.abbreviationAt(instantMs);
  const homeTimezone = parts.homeTimezone || tzLabel;
  // With too few numbers, a and b fall back to 0 while c stays undefined: [8, 9] gives 8, 9 and no
  // third number.
  const [a = 0, b = 0, c] = input.numbers;
  return castingRequest({
    instantMs,
    tzOffsetMinutes,
    tzLabel,
    scene: input.scene,
    conditions: sceneConditions[input.scene] ?? [],
    place: input.place.label,
    placeId: input.place.value,
    companion: input.companion,
    methodKind: method,
    a,
    b,
    c: method === 'numbers' ? c : undefined,
    ...dialValues,
    text: isSeeded(method) ? '' : input.question,
    coins: [...input.coins],
    anchorDate: gregorianDateText(toZoneTime(instantMs, homeTimezone, device)),
    homeTimezone,
    pillarDayPolicy: parts.dayPolicy,
    clockPolicy: 'civil',
    solarRule: 'solar-vsop87d-189/2',
    hashRule: 'fnv1a-scalar/2',
    lunarRule: 'lunar-hko/2',
    ...seedFields(parts),
    ...solarFields(parts, tzOffsetMinutes),
    ...(method === 'observed' && observedFields(input)),
  });
}

/**
 * These methods pass no text. The question of a text cast travels normalized in its own field
 * instead.
 */
const isSeeded = (method: CastMethod): boolean =>
  method === 'time' || method === 'text' || method === 'daily';

function seedFields({ method, input, seedId, natal }: RequestParts): Partial<CastingRequest> {
  if (!isSeeded(method)) return {};
  const question = method === 'text' ? normalizeQuestion(input.question) : undefined;
  const rule = method === 'daily' ? 'daily-seed/2' : 'now/1';
  const birth = natalFields(natal, seedId);
  // Runs without a birth too: the layer is then derived from the question alone, or from nothing,
  // which gives 0.
  return { rule, seedId, question, ...birth, layer: derivedLayer(birth.natalToken, question) };
}

/** All three or none: a birth that the calendar can make nothing of stays out of the cast. */
function natalFields(natal: KeptBirth | undefined, seedId: string): Partial<CastingRequest> {
  const natalToken = natal?.natalTokenOf(seedId);
  // An entry alone isn't enough. For a birth in 1899 it exists, yet no star may reach the request.
  if (!natal?.entry || !natal.chart || natalToken === undefined) return {};
  return {
    natalToken,
    natalPrecision: natalPrecision(natal.entry),
    natalStar: natal.chart.nineStar,
  };
}

function solarFields(
  { instantMs, solarPlace }: RequestParts,
  tzOffsetMinutes: number,
): Partial<CastingRequest> {
  // Without a place the request keeps the civil clock set before; with one, clockPolicy is
  // overwritten.
  if (!solarPlace) return {};
  const { latE2, lonE2, source } = solarPlace;
  return {
    clockPolicy: 'apparent_solar',
    solarDeltaSeconds: solarTimeOffsetSeconds(instantMs, lonE2, tzOffsetMinutes),
    eotVersion: 'eot-meeus/1',
    observerLatE2: latE2,
    observerLonE2: lonE2,
    observerSource: source,
  };
}

function observedFields({ objectNumber, observed }: CastInput): Partial<CastingRequest> {
  const { trigramNumber, isFromCompass, ...reading } = observed.input;
  const common = { objectNumber, directionTrigram: trigramNumber };
  // By hand there is no heading to report. A trigram number below 1 means that no direction was
  // picked, so no source is named either.
  if (!isFromCompass) return { ...common, facingSource: trigramNumber >= 1 ? 'manual' : undefined };
  return {
    ...common,
    facing: reading.heading,
    facingReference: reading.reference,
    facingAccuracy: reading.accuracyDegrees,
    facingSource: 'device',
    declinationModel: reading.declinationSource,
  };
}
