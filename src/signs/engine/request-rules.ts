import { ArgumentError } from '#base/argument-error.ts';
import type { StringHash } from '#base/fnv1a.ts';
import type { LunarRule } from '#calendar/lunar-date.ts';
import type { PillarDayPolicy } from '#calendar/pillars.ts';
import { checkSolarRule, type SolarRule } from '#calendar/solar-longitude.ts';
import type { CastingRequest } from './casting-request.ts';
import { checkClockPolicy, ruleIdFor, validateRuleSnapshot } from './rule-snapshot.ts';
import { SignEngineError } from './sign-engine-error.ts';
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
  validateRuleSnapshot(request);
  ruleIdFor(request);
  checkSeeded(request);
  const hash = stringHashFor(request.hashRule);
  const lunarRule = lunarRuleOf(request);
  const pillarDayPolicy = pillarDayPolicyOf(request);
  checkClock(request);
  const solarRule = request.solarRule ?? 'solar-meeus-lp/1';
  checkSolarRule(solarRule);
  return { hash, lunarRule, solarRule, pillarDayPolicy };
}

/** The names of the seeded rules are no methods: under them a sign would be drawn without a seed. */
function checkSeeded({ rule, methodKind }: CastingRequest): void {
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
  if (pillarDayPolicy === undefined) return 'legacy_zi_coupled';
  if (pillarDayPolicy === 'civil_00' || pillarDayPolicy === 'zi_23') return pillarDayPolicy;
  throw new ArgumentError('未知日界政策', { name: 'pillarDayPolicy', value: pillarDayPolicy });
}

function checkClock({ clockPolicy = 'civil', solarDeltaSeconds }: CastingRequest): void {
  checkClockPolicy(clockPolicy);
  if (clockPolicy === 'apparent_solar' && solarDeltaSeconds === undefined) {
    throw new ArgumentError('apparent_solar 时钟政策必须提供 solarDeltaSeconds');
  }
  if (clockPolicy === 'civil' && solarDeltaSeconds !== undefined) {
    throw new ArgumentError('civil 时钟政策不能携带 solarDeltaSeconds');
  }
}
