/*
 * Computes a sign from a request, and ties reading and writing of requests to it in one object.
 * compute settles the rules first, then derives the calendar, casts, and builds the reading. From
 * these it forms the input key, whose hash goes into the id, the omen key and the choice of words.
 * Data flows one way and no state is kept between calls. Libraries reach only the content, after
 * the key is made, so they can't alter an id.
 */
import { mountainDirectionOf, nearestTrigramDirection } from '#calendar/directions.ts';
import { instantText } from '#calendar/instant-text.ts';
import { julianDayOf } from '#calendar/julian-day.ts';
import { lunarDateFromGregorian } from '#calendar/lunar-date.ts';
import { moonPhaseAt, moonPhaseName } from '#calendar/moon.ts';
import { computePillars } from '#calendar/pillars.ts';
import { solarTermAt } from '#calendar/solar-terms.ts';
import { castAt } from './cast.ts';
import { buildSignReading, type CastOutcome, type SignReading } from './casting-methods.ts';
import type { CastingRequest } from './casting-request.ts';
import type { ContentLibraries } from './content-libraries.ts';
import { eveningQuestionFor } from './evening-question.ts';
import { nayinHint } from './nayin-hint.ts';
import { requestFromJson, requestToJson } from './request-json.ts';
import { type RequestRules, rulesOfRequest } from './request-rules.ts';
import { castSceneFor, fillPlaceholders } from './scenes.ts';
import type { SignCalendar, SignContent, SignFacing, SignResult } from './sign-result.ts';
import { type HashWithKey, hex8 } from './string-hash.ts';
import { conditionGaps, libraryActions, selectBuiltinActions } from './suggested-actions.ts';

/**
 * This text is part of both the ids and the input key, so a change to it gives old requests new
 * ids.
 */
const rulesVersion = 'tessavel-rules-0.1.0';
const threeNumbersVersion = 'tessavel-rules-numbers3-0.2.0';
const contentVersion = 'tessavel-content-0.1.0';

/** The same request gives the same sign for ever; libraries only change the words around it. */
function compute(request: CastingRequest, libraries: ContentLibraries = {}): SignResult {
  // Comes first because it throws for requests that can't be computed; the steps below rely on the
  // rules it returns.
  const rules = rulesOfRequest(request);
  const calendar = calendarOf(request, rules);
  const outcome = castAt(request, calendar, rules.hash);
  const reading = buildSignReading(outcome);
  const inputKey = inputKeyOf(request, outcome, reading, calendar);
  const keyHash = rules.hash(inputKey);
  // Later hashes take the key's hash along, so the id and the picks depend on the whole input key
  // without hashing it again.
  const hashWithKey: HashWithKey = (more) => rules.hash(more, keyHash);
  const cast = [instantText(request.instantMs), request.place, request.companion];
  // The id adds instant, place and companion to the key, so two casts with the same key can still
  // differ. The conditions go only into omenKey, sorted, so the order in which they were ticked
  // doesn't matter. The layer is given only for seeded casts.
  return {
    id: `${rulesVersion}:${hex8(hashWithKey(`|${cast.join('|')}`))}`,
    omenKey: hex8(hashWithKey(`|${request.conditions.toSorted().join(',')}`)),
    rulesVersion,
    contentVersion,
    input: request,
    calendar,
    reading,
    facing: facingOf(request),
    content: contentOf(request, reading, calendar, hashWithKey, libraries),
    inputKey,
    layer: request.rule === undefined ? undefined : request.layer,
  };
}

function calendarOf(request: CastingRequest, rules: RequestRules): SignCalendar {
  const { instantMs, tzOffsetMinutes, solarDeltaSeconds } = request;
  const { solarRule, pillarDayPolicy, lunarRule } = rules;
  const pillars = computePillars(instantMs, tzOffsetMinutes, {
    solarRule,
    pillarDayPolicy,
    solarDeltaSeconds,
  });
  // The lunar date follows the day that the sign is based on, which the pillars settle, and not
  // the civil date directly.
  const { year, month, day } = pillars.signBasisDate;
  // Solar term and moon phase are taken from the instant itself, without the offset.
  const julianDay = julianDayOf(instantMs);
  return {
    civil: pillars.civil,
    lunarDate: lunarDateFromGregorian(year, month, day, { rule: lunarRule }),
    pillars,
    solarTerm: solarTermAt(julianDay, { solarRule }),
    moonPhase: moonPhaseName(moonPhaseAt(julianDay).elongation),
    solarLongitude: pillars.solarLongitude,
  };
}

/** Ids and picks hang on this text: it only ever grows by parts that older requests don't have. */
function inputKeyOf(
  request: CastingRequest,
  outcome: CastOutcome,
  { primary, movingLines }: SignReading,
  { pillars }: SignCalendar,
): string {
  const { pillarDayPolicy, clockPolicy = 'civil', solarDeltaSeconds, rule } = request;
  // Undefined parts are dropped below, but a delta of 0 stays: zi_23 with apparent_solar and 0
  // gives "calendar-axes/1:zi_23:apparent_solar:0".
  const axes = ['calendar-axes/1', pillarDayPolicy, clockPolicy, solarDeltaSeconds];
  // An absent part is spread from an empty list and leaves no empty slot, since even one more
  // separator would change the key of an older request. The order is fixed for the same reason.
  return [
    rulesVersion,
    ...(request.c === undefined ? [] : [threeNumbersVersion]),
    ...(pillarDayPolicy === undefined ? [] : [axes.filter((part) => part !== undefined).join(':')]),
    ...(rule === undefined ? [] : [`${rule}:${outcome.seedHex}`]),
    contentVersion,
    request.scene,
    request.focus.join(','),
    primary.number,
    movingLines.join(''),
    pillars.dayPair.name,
  ].join('|');
}

function facingOf(request: CastingRequest): SignFacing | undefined {
  const { facing } = request;
  // Compared with undefined because 0 degrees is a facing like the others.
  if (facing === undefined) return undefined;
  return {
    degrees: facing,
    shan: mountainDirectionOf(facing).name,
    bafang: nearestTrigramDirection(facing).trigram,
    reference: request.facingReference,
    source: request.facingSource,
  };
}

function contentOf(
  request: CastingRequest,
  { primary, changed }: SignReading,
  { pillars }: SignCalendar,
  hashWithKey: HashWithKey,
  { library, eveningLibrary }: ContentLibraries,
): SignContent {
  const scene = castSceneFor(request.scene);
  const fill = (text: string) => fillPlaceholders(text, request, scene);
  const { conditions, focus } = request;
  // Without a chosen focus the hexagram's own themes serve as the intents.
  const wishes = {
    conditions,
    intents: focus.length > 0 ? focus : primary.themes,
    hexagramThemes: primary.themes,
    scene: request.scene,
  };
  // A recorded action rule means that the actions were chosen at the cast, so they are looked up
  // and not picked anew, and no gaps are counted.
  const usesLibrary = request.actionRule !== undefined;
  const { total, gaps } = usesLibrary
    ? { total: 0, gaps: [] }
    : conditionGaps(request.scene, conditions);
  // The hint belongs to the hour pair, whereas the input key holds the day pair. A sign without a
  // changed hexagram is marked 静 in the transition.
  return {
    title: fill(scene.titleTemplate),
    sceneName: scene.label,
    image: primary.image,
    theme: primary.gloss,
    transition: changed ? `${primary.name} 之 ${changed.name}` : `${primary.name} 静`,
    actions: usesLibrary
      ? libraryActions(request, library, fill)
      : selectBuiltinActions(wishes, hashWithKey, fill),
    gaps,
    gapTotal: total,
    nayin: pillars.hourPair.nayin,
    nayinHint: nayinHint(pillars.hourPair.nayin),
    evening: eveningQuestionFor(request, eveningLibrary, hashWithKey),
  };
}

/**
 * The one object that callers use; its functions hold no state, so they can be called in whatever
 * order.
 */
export const SignEngine = { compute, toJson: requestToJson, fromJson: requestFromJson } as const;
