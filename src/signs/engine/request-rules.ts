/*
 * Settles which rules a request is computed by and refuses one whose record doesn't hold together.
 * rulesOfRequest first matches method and rule, then checks what a seeded cast has recorded, and
 * only after that resolves the hash, the lunar table, the day boundary, the clock and the solar
 * rule. No state is kept between calls, but the order of the checks decides which error is shown
 * for a request with several faults. Method, rule and snapshot faults are SignEngineErrors with a
 * code, while the day and clock policies throw ArgumentError.
 */
import { ArgumentError } from '#base/argument-error.ts';
import type { StringHash } from '#base/fnv1a.ts';
import { isUuidV4 } from '#base/uuid.ts';
import type { LunarRule } from '#calendar/lunar-date.ts';
import type { PillarDayPolicy } from '#calendar/pillars.ts';
import { checkSolarRule, type SolarRule } from '#calendar/solar-longitude.ts';
import type { CastingRequest } from './casting-request.ts';
import { normalizeQuestion } from './normalize-question.ts';
import { demandInput, SignEngineError } from './sign-engine-error.ts';
import { stringHashFor } from './string-hash.ts';

export interface RequestRules {
  readonly hash: StringHash;
  readonly lunarRule: LunarRule;
  readonly solarRule: SolarRule;
  readonly pillarDayPolicy: PillarDayPolicy;
}

/**
 * The rules that a request names; where it names none, those that held before rules were recorded.
 * Throws where this version can't compute the request as it was meant.
 */
export function rulesOfRequest(request: CastingRequest): RequestRules {
  // Called for its error alone. It comes before the snapshot check, so a rule that doesn't fit the
  // method gives 40004 even where fields are missing too.
  ruleIdFor(request);
  validateRuleSnapshot(request);
  checkSeeded(request);
  const hash = stringHashFor(request.hashRule);
  const lunarRule = lunarRuleOf(request);
  const pillarDayPolicy = pillarDayPolicyOf(request);
  checkClock(request);
  // An older request without a solar rule keeps this one; changing the default would change what
  // it was computed with.
  const solarRule = request.solarRule ?? 'solar-meeus-lp/1';
  checkSolarRule(solarRule);
  return { hash, lunarRule, solarRule, pillarDayPolicy };
}

type MethodRule =
  'time/1' | 'now/1' | 'legacy-dart-fnv-hour/1' | 'legacy-daily-fnv/1' | 'daily-seed/2';

const methodRules: ReadonlyMap<string, { readonly old: MethodRule; readonly seeded: MethodRule }> =
  new Map([
    ['time', { old: 'time/1', seeded: 'now/1' }],
    ['text', { old: 'legacy-dart-fnv-hour/1', seeded: 'now/1' }],
    ['daily', { old: 'legacy-daily-fnv/1', seeded: 'daily-seed/2' }],
  ]);

/** The rule that a cast goes by; a method that never changed has none. */
function ruleIdFor({
  methodKind,
  rule,
  hashRule,
}: Pick<CastingRequest, 'methodKind' | 'rule' | 'hashRule'>): MethodRule | undefined {
  const rules = methodRules.get(methodKind);
  // Texts were hashed only until there were hash rules.
  const mayBeOld = methodKind !== 'text' || hashRule === undefined;
  // A method outside the table, such as 'coins', gets undefined here, which is no error as long as
  // it names no rule.
  if (rule === undefined && mayBeOld) return rules?.old;
  // An old rule is never accepted by name: 'time/1' written into a request is refused, since old
  // casts are known by having no rule.
  if (rule !== undefined && rule === rules?.seeded) return rules.seeded;
  throw new SignEngineError(40004, `规则 ${rule ?? '（缺省）'} 不适用于方法 ${methodKind}`);
}

/** A seeded cast must say everything that its sign depends on. */
function validateRuleSnapshot(request: CastingRequest): void {
  const { rule, natalToken, natalPrecision, natalStar, question } = request;
  // Casts from before the seeded rules carry no snapshot, so nothing is asked of them here.
  if (rule === undefined) return;

  const axes = [request.pillarDayPolicy, request.clockPolicy, request.solarRule];
  demandInput(
    !axes.includes(undefined),
    '新规则快照须记录 pillarDayPolicy、clockPolicy、solarRule',
  );
  demandInput(isUuidV4(request.seedId ?? ''), 'seedId 不是小写 UUID v4');

  // The three stand or fall together: 0 or 3 missing leave no remainder, while natalStar alone
  // leaves 2 missing, and 2 % 3 is 2.
  const missing = [natalToken, natalPrecision, natalStar].filter((field) => field === undefined);
  demandInput(missing.length % 3 === 0, 'natalToken、natalPrecision、natalStar 须同时出现');
  // The count above tells the compiler nothing about the single fields, so they are tested again
  // to narrow their types.
  if (natalToken !== undefined && natalPrecision !== undefined && natalStar !== undefined) {
    demandInput(/^[0-9a-f]{64}$/.test(natalToken), 'natalToken 不是 64 位小写十六进制');
    demandInput(['y', 'ym', 'ymd', 'ymdh'].includes(natalPrecision), 'natalPrecision 不合法');
    demandInput(natalStar >= 1 && natalStar <= 9, 'natalStar 须为 1–9');
  }

  if (question !== undefined) {
    // The empty text equals its own normal form and has to be excluded by itself. A leading space
    // fails the comparison, because normalizing takes it away.
    const isNormal = question !== '' && question === normalizeQuestion(question);
    demandInput(isNormal, 'question 未规范化或全空白');
    demandInput(rule !== 'daily-seed/2', '晨签不得带所问');
  }
  if (request.methodKind === 'text') {
    // The question has one place only; text left filled beside it would be a second, unchecked
    // copy.
    const isInItsPlace = question !== undefined && request.text === '';
    demandInput(isInItsPlace, '写问新签的所问须在 question，text 须为空');
  }
  if (rule === 'daily-seed/2') {
    // These two fields are empty text, not undefined, when a request leaves them out.
    const isAnchored = request.anchorDate !== '' && request.homeTimezone !== '';
    demandInput(isAnchored, '晨签须记录 anchorDate 与 homeTimezone');
  }
  // The layer is recorded but must follow from the fields: a question with layer 0 is refused,
  // because the fields give 2.
  demandInput(request.layer === derivedLayer(natalToken, question), 'layer 与字段推出的层不符');
}

/** 0 nothing personal, 1 the birth data, 2 a question. */
export function derivedLayer(natalToken: string | undefined, question: string | undefined) {
  // The question outranks the birth data, so a cast with both is layer 2. Empty text counts as
  // none.
  if (question) return 2;
  return natalToken ? 1 : 0;
}

/** The names of the seeded rules are no methods: under them a sign would be drawn without a seed. */
function checkSeeded({ rule, methodKind }: CastingRequest): void {
  // ruleIdFor lets these names through as methods that it has no entry for, so they are caught
  // here.
  if (rule === undefined && (methodKind === 'now/1' || methodKind === 'daily-seed/2')) {
    throw new SignEngineError(40005, `方法 ${methodKind} 须记录 rule 与 seedId`);
  }
}

function lunarRuleOf({ lunarRule = 'lunar-table/1' }: CastingRequest): LunarRule {
  if (lunarRule === 'lunar-table/1' || lunarRule === 'lunar-hko/2') return lunarRule;
  throw new SignEngineError(40004, `未知农历表规则 ${lunarRule}`);
}

function pillarDayPolicyOf({ clockPolicy, pillarDayPolicy }: CastingRequest): PillarDayPolicy {
  if (clockPolicy !== undefined && pillarDayPolicy === undefined) {
    throw new ArgumentError('clockPolicy 需与 pillarDayPolicy 一同记录');
  }
  // This name is only for requests that recorded no policy; one that writes it out is refused
  // below.
  if (pillarDayPolicy === undefined) return 'legacy_zi_coupled';
  if (pillarDayPolicy === 'civil_00' || pillarDayPolicy === 'zi_23') return pillarDayPolicy;
  throw new ArgumentError('未知日界政策', { name: 'pillarDayPolicy', value: pillarDayPolicy });
}

function checkClock({ clockPolicy = 'civil', solarDeltaSeconds }: CastingRequest): void {
  if (clockPolicy !== 'civil' && clockPolicy !== 'apparent_solar') {
    throw new ArgumentError('未知时钟政策', { name: 'clockPolicy', value: clockPolicy });
  }
  if (clockPolicy === 'apparent_solar' && solarDeltaSeconds === undefined) {
    throw new ArgumentError('apparent_solar 时钟政策必须提供 solarDeltaSeconds');
  }
  // The comparison is with undefined, so a delta of 0 is refused too. As the clock defaults to
  // civil, a delta without a clock policy also ends here.
  if (clockPolicy === 'civil' && solarDeltaSeconds !== undefined) {
    throw new ArgumentError('civil 时钟政策不能携带 solarDeltaSeconds');
  }
}
