/*
 * Holds the checks on what a seeded cast has recorded, together with the helpers they rest on.
 * validateRuleSnapshot runs them in a fixed order: the rule against the method, the calendar
 * settings, the seed, the birth data, the question, and last the layer, which is derived from
 * fields already checked by then. Each failure throws at once, so a caller learns of the first
 * fault only. A request without a rule passes unchecked.
 */
import { ArgumentError } from '#base/argument-error.ts';
import { utf8Length } from '#base/utf8-length.ts';
import { isUuidV4 } from '#base/uuid.ts';
import type { CastingRequest } from './casting-request.ts';
import { demandInput, SignEngineError } from './sign-engine-error.ts';

export type MethodRule =
  'time/1' | 'now/1' | 'legacy-dart-fnv-hour/1' | 'legacy-daily-fnv/1' | 'daily-seed/2';

/**
 * Keyed by methodKind. 'time' and 'text' had different old rules but share one seeded rule, so the
 * rule alone doesn't tell the method.
 */
const methodRules: ReadonlyMap<string, { readonly old: MethodRule; readonly seeded: MethodRule }> =
  new Map([
    ['time', { old: 'time/1', seeded: 'now/1' }],
    ['text', { old: 'legacy-dart-fnv-hour/1', seeded: 'now/1' }],
    ['daily', { old: 'legacy-daily-fnv/1', seeded: 'daily-seed/2' }],
  ]);

/** The rule that a cast goes by; a method that never changed has none. */
export function ruleIdFor({
  methodKind,
  rule,
  hashRule,
}: Pick<CastingRequest, 'methodKind' | 'rule' | 'hashRule'>): MethodRule | undefined {
  const rules = methodRules.get(methodKind);
  // Texts were hashed only until there were hash rules.
  const mayBeOld = methodKind !== 'text' || hashRule === undefined;
  // A text cast with a hash rule but no rule is too new for the old way and falls through to the
  // error.
  if (rule === undefined && mayBeOld) return rules?.old;
  if (rule !== undefined && rule === rules?.seeded) return rules.seeded;
  throw new SignEngineError(40004, `规则 ${rule ?? '（缺省）'} 不适用于方法 ${methodKind}`);
}

/** 0 nothing personal, 1 the birth data, 2 a question. */
export function derivedLayer(natalToken: string | undefined, question: string | undefined) {
  if (question) return 2;
  return natalToken ? 1 : 0;
}

const questionByteLimit = 4096;

/**
 * Space, and tab to carriage return. The ideographic space U+3000, which `trim` would remove, is
 * kept.
 */
const isBlank = (unit: number) => unit === 0x20 || (unit >= 0x09 && unit <= 0x0d);

/** `trim` takes more away than seeds know of. */
function withoutOuterBlanks(text: string): string {
  let [start, end] = [0, text.length];
  while (start < end && isBlank(text.charCodeAt(start))) start += 1;
  // The bound keeps end from passing start, so a text of blanks alone gives the empty text.
  while (end > start && isBlank(text.charCodeAt(end - 1))) end -= 1;
  return text.slice(start, end);
}

/** The form of a question that the seed is made from: the same on every keyboard. */
export function normalizeQuestion(text: string): string {
  // With the u flag a proper pair is read as one character, so only a lone half matches. It has no
  // UTF-8 form, and the seed is made from UTF-8 bytes.
  if (/\p{Surrogate}/u.test(text)) throw new SignEngineError(40005, '所问含孤立代理项');
  // Composing makes e followed by U+0301 the same as é, so both ways of typing it lead to one
  // seed.
  const question = withoutOuterBlanks(text.normalize('NFC'));
  // The limit is in bytes and applies after trimming, so outer blanks don't count towards it.
  if (utf8Length(question) > questionByteLimit) {
    throw new SignEngineError(40005, '所问超过 4096 字节');
  }
  return question;
}

/** A seeded cast must say everything that its sign depends on. */
export function validateRuleSnapshot(request: CastingRequest): void {
  const { rule, natalToken, natalPrecision, natalStar, question } = request;
  if (rule === undefined) return;
  // Checks the pairing here as well, so that a caller needn't have done it before.
  ruleIdFor(request);

  const axes = [request.pillarDayPolicy, request.clockPolicy, request.solarRule];
  demandInput(
    !axes.includes(undefined),
    '新规则快照须记录 pillarDayPolicy、clockPolicy、solarRule',
  );
  // A missing seed becomes empty text, which is no UUID, and so gets the same message as a
  // malformed one.
  demandInput(isUuidV4(request.seedId ?? ''), 'seedId 不是小写 UUID v4');

  const missing = [natalToken, natalPrecision, natalStar].filter((field) => field === undefined);
  // Passes with none or all three missing; one or two missing leave a remainder.
  demandInput(missing.length % 3 === 0, 'natalToken、natalPrecision、natalStar 须同时出现');
  if (natalToken !== undefined && natalPrecision !== undefined && natalStar !== undefined) {
    demandInput(/^[0-9a-f]{64}$/.test(natalToken), 'natalToken 不是 64 位小写十六进制');
    demandInput(['y', 'ym', 'ymd', 'ymdh'].includes(natalPrecision), 'natalPrecision 不合法');
    demandInput(natalStar >= 1 && natalStar <= 9, 'natalStar 须为 1–9');
  }

  if (question !== undefined) {
    // Compares instead of repairing: a stored question that normalizing would still change is
    // refused. normalizeQuestion may also throw its own error here.
    const isNormal = question !== '' && question === normalizeQuestion(question);
    demandInput(isNormal, 'question 未规范化或全空白');
    demandInput(rule !== 'daily-seed/2', '晨签不得带所问');
  }
  if (request.methodKind === 'text') {
    const isInItsPlace = question !== undefined && request.text === '';
    demandInput(isInItsPlace, '写问新签的所问须在 question，text 须为空');
  }
  if (rule === 'daily-seed/2') {
    const isAnchored = request.anchorDate !== '' && request.homeTimezone !== '';
    demandInput(isAnchored, '晨签须记录 anchorDate 与 homeTimezone');
  }
  // With birth data and no question the layer must be 1; a question makes it 2 either way.
  demandInput(request.layer === derivedLayer(natalToken, question), 'layer 与字段推出的层不符');
}

export type ClockPolicy = 'civil' | 'apparent_solar';

/**
 * Narrows the caller's string to ClockPolicy when it returns.
 */
export function checkClockPolicy(policy: string): asserts policy is ClockPolicy {
  if (policy !== 'civil' && policy !== 'apparent_solar') {
    throw new ArgumentError('未知时钟政策', { name: 'clockPolicy', value: policy });
  }
}
