/*
 * Turns a casting request into JSON and back. The table of readers drives both ways: its key order
 * is the order of writing, and its function for a field decides which JSON values are taken.
 * Writing leaves out absent fields, except two that become null; reading takes null as absent and
 * leaves defaults to castingRequest. The instant and the offset are read apart from the loop,
 * because an instant without an offset needs the other field, or the device's zone, to become a
 * moment.
 */
import { ArgumentError } from '#base/argument-error.ts';
import { instantOfReading } from '#calendar/clock-reading.ts';
import { instantText, parseInstantText } from '#calendar/instant-text.ts';
import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';
import { type CastingRequest, castingRequest } from './casting-request.ts';

export type Json = Readonly<Record<string, unknown>>;

type StoredField = Exclude<keyof CastingRequest, 'instantMs'>;
type Reader = (value: unknown) => unknown;

const text: Reader = (value) => (typeof value === 'string' ? value : undefined);
/**
 * Refuses 0.5 and integers too large to be exact, rather than rounding them.
 */
const whole: Reader = (value) => (Number.isSafeInteger(value) ? value : undefined);
const real: Reader = (value) => (typeof value === 'number' ? value : undefined);
/**
 * Entries are turned into text one by one, so ['rest', 4] gives ['rest', '4'].
 */
const texts: Reader = (value) => (Array.isArray(value) ? value.map(String) : undefined);
/**
 * One entry that is no number spoils the list; fractions are cut, so 9.9 becomes 9.
 */
const coins: Reader = (value) =>
  Array.isArray(value) && value.every((coin) => typeof coin === 'number')
    ? value.map(Math.trunc)
    : undefined;

/** In the order they are written in. */
const readers: Readonly<Record<StoredField, Reader>> = {
  tzOffsetMinutes: whole,
  tzLabel: text,
  scene: text,
  focus: texts,
  conditions: texts,
  place: text,
  origin: text,
  companion: text,
  companions: texts,
  facing: real,
  methodKind: text,
  a: whole,
  b: whole,
  c: whole,
  upper: whole,
  lower: whole,
  moving: whole,
  text: text,
  coins: coins,
  objectNumber: whole,
  directionTrigram: whole,
  anchorDate: text,
  homeTimezone: text,
  pillarDayPolicy: text,
  clockPolicy: text,
  solarRule: text,
  actionRule: text,
  libraryVersion: text,
  actionIds: texts,
  actionTexts: texts,
  easeId: text,
  eveningQuestionId: text,
  eveningQuestionText: text,
  rule: text,
  layer: whole,
  seedId: text,
  natalToken: text,
  natalPrecision: text,
  natalStar: whole,
  question: text,
  hashRule: text,
  lunarRule: text,
  solarDeltaSeconds: whole,
  eotVersion: text,
  observerLatE2: whole,
  observerLonE2: whole,
  observerSource: text,
  placeId: whole,
  facingReference: text,
  facingAccuracy: real,
  facingSource: text,
  declinationModel: text,
};

/**
 * String keys keep the order they were inserted in, so moving a line in the table changes the
 * written text.
 */
const storedFields = Object.keys(readers) as readonly StoredField[];
const nullWhenAbsent: ReadonlySet<StoredField> = new Set(['facing', 'c']);
const absentWhenEmpty: ReadonlySet<StoredField> = new Set(['actionIds', 'actionTexts']);

export function requestToJson(request: CastingRequest): Json {
  const json: Record<string, unknown> = { instant: instantText(request.instantMs) };
  for (const field of storedFields) {
    const value = request[field];
    // Absent is undefined only: 0 and empty text are written out.
    if (value === undefined) {
      if (nullWhenAbsent.has(field)) json[field] = null;
    } else if (!(absentWhenEmpty.has(field) && Array.isArray(value) && value.length === 0)) {
      json[field] = value;
    }
  }
  return json;
}

/**
 * Reads a request of any version; whether its values make sense shows when the sign is computed.
 * Very old ones give the instant as clocks showed it, at an offset or else in the device's zone.
 */
export function requestFromJson(json: Json, device: DeviceZone): CastingRequest {
  const { instant } = json;
  if (typeof instant !== 'string') throw unreadable('instant', instant);
  const { reading, offsetMinutes: writtenOffset } = parseInstantText(instant);
  // An offset that is no whole number counts as absent here and doesn't throw.
  const tzOffsetMinutes = whole(json.tzOffsetMinutes) as number | undefined;
  // An offset written in the instant wins over the field: 13:06:07+0800 is 05:06:07 UTC even where
  // the field is null.
  const offset = writtenOffset ?? tzOffsetMinutes;
  const instantMs =
    offset === undefined
      ? new ZoneClock('', device).fromLocal(reading)
      : instantOfReading(reading, offset);

  const fields: Record<string, unknown> = {};
  for (const field of storedFields) {
    // Makes null and a missing key the same, which lets the nulls from requestToJson be read
    // again.
    const value = json[field] ?? undefined;
    if (value === undefined || field === 'tzOffsetMinutes') continue;
    fields[field] = readers[field](value);
    // A reader answers undefined for a value of the wrong kind, so the error can name the field
    // and show the value.
    if (fields[field] === undefined) throw unreadable(field, value);
  }
  return castingRequest({ ...fields, instantMs, tzOffsetMinutes: tzOffsetMinutes ?? 0 });
}

function unreadable(field: string, value: unknown): ArgumentError {
  const found = value === undefined ? 'is missing' : `can't be ${JSON.stringify(value)}`;
  return new ArgumentError(`"${field}" ${found}`);
}
