/*
 * Reads the server's answers about a sign-in into a typed state. Step, methods, target and times
 * are strict: if one is malformed, the whole answer gives undefined. Flags and challenges are
 * lenient, and fall back to false or undefined. The state before is needed for one member only,
 * which an answer may leave out without changing it.
 */
import { filledTextOf, integerOf, type JsonObject, objectIn, textOf } from '#base/json.ts';
import { type AuthProvider, parseAuthProvider } from '../session/account-profile.ts';

/**
 * One list serves both the type and the check at run time, so a step added here is known to both.
 * "entry" is left out, and an answer that names it is refused.
 */
const flowSteps = [
  'verify_new',
  'reauthenticate',
  'choose',
  'link_required',
  'choose_existing',
  'confirm',
  'login_ready',
  'conflict',
  'provider_occupied',
  'complete',
] as const;

/** Where the server has come to; `entry` is before it was asked. */
export type FlowStep = (typeof flowSteps)[number] | 'entry';

/** The method that somebody signs in with or adds, or the account that they have already. */
export type FlowRole = 'new' | 'existing';

export interface MethodHint {
  readonly provider: AuthProvider;
  readonly email: string | undefined;
}

/** A code that was mailed. Its times are of the server's clock. */
export interface EmailChallenge {
  readonly id: string;
  readonly expiresAtMs: number | undefined;
  readonly retryAtMs: number | undefined;
  readonly emailHint: string | undefined;
  readonly isExhausted: boolean;
}

export interface FlowState {
  readonly step: FlowStep;
  readonly isBind: boolean;
  /** Nobody needs to be asked where only one answer makes sense. */
  readonly isAutomatic: boolean;
  readonly multipleCandidates: boolean;
  readonly methods: readonly MethodHint[];
  readonly target: MethodHint | undefined;
  readonly newProvider: AuthProvider | undefined;
  /** The server knows the address, and the user needn't write it. */
  readonly emailFixed: boolean;
  readonly proofExpired: boolean;
  readonly targetMismatch: boolean;
  readonly challenges: Readonly<Partial<Record<FlowRole, EmailChallenge>>>;
}

/**
 * Its challenges have no keys at all, while a parsed state has both, perhaps undefined; so look at
 * the value and not at whether the key is there.
 */
export const noFlow: FlowState = {
  step: 'entry',
  isBind: false,
  isAutomatic: false,
  multipleCandidates: false,
  methods: [],
  target: undefined,
  newProvider: undefined,
  emailFixed: false,
  proofExpired: false,
  targetMismatch: false,
  challenges: {},
};

/**
 * Tells a member that was left out, which is often allowed, from one of the wrong kind, which
 * readers such as textOf also give as undefined.
 */
const isMissing = (value: unknown): boolean => value === undefined || value === null;

function methodIn(value: unknown): MethodHint | undefined {
  const method = objectIn(value);
  const provider = parseAuthProvider(method?.provider);
  const email = textOf(method?.email);
  // A method may come without an address, but an address that is no text, such as 5, makes it
  // unreadable.
  if (!provider || (email === undefined && !isMissing(method?.email))) return undefined;
  return { provider, email };
}

function methodsIn(value: unknown): readonly MethodHint[] | undefined {
  if (isMissing(value)) return [];
  if (!Array.isArray(value)) return undefined;
  const methods = value.map(methodIn).filter((method) => method !== undefined);
  // One unreadable entry spoils the list: of three with one bad, two are left, the lengths differ
  // and the result is undefined, not a shortened list.
  return methods.length === value.length ? methods : undefined;
}

export function challengeIn(value: unknown): EmailChallenge | undefined {
  const challenge = objectIn(value);
  const id = textOf(challenge?.challengeId);
  // Only the id is indispensable, and the other members may be missing.
  if (!challenge || id === undefined) return undefined;
  return {
    id,
    expiresAtMs: integerOf(challenge.challengeExpiresAt),
    retryAtMs: integerOf(challenge.retryAt),
    emailHint: filledTextOf(challenge.emailHint),
    isExhausted: challenge.attemptsExhausted === true,
  };
}

/**
 * Looked at only for their kind: a time that is there must be an integer, but none of them is kept
 * in the state.
 */
const times = ['serverTime', 'flowExpiresAt', 'newExpiresAt', 'targetExpiresAt'] as const;

/** Nothing for an answer that breaks a rule of the protocol. */
export function parseFlowState(answer: JsonObject, before: FlowState): FlowState | undefined {
  const step = flowSteps.find((known) => known === answer.step);
  const methods = methodsIn(answer.methods);
  const target = isMissing(answer.target) ? undefined : methodIn(answer.target);
  const hasTimes = times.every(
    (name) => isMissing(answer[name]) || integerOf(answer[name]) !== undefined,
  );
  // An undefined target can mean that none was sent or that it couldn't be read; only the second
  // makes the answer invalid.
  const isTargetKnown = isMissing(answer.target) || target !== undefined;
  if (!step || !methods || !isTargetKnown || !hasTimes) return undefined;
  const { multipleCandidates } = answer;
  // Anything but an object leaves both challenges undefined without refusing the answer. They
  // aren't carried over from the state before.
  const challenges = objectIn(answer.challenges);
  // If multipleCandidates is missing, the earlier value stays, so true remains true through
  // answers that don't mention it. Once it is sent, only a literal true counts, and the text
  // "true" gives false.
  return {
    step,
    isBind: answer.intent === 'bind',
    isAutomatic: answer.mode === 'automatic',
    multipleCandidates: isMissing(multipleCandidates)
      ? before.multipleCandidates
      : multipleCandidates === true,
    methods,
    target,
    newProvider: parseAuthProvider(answer.newProvider),
    emailFixed: answer.emailFixed === true,
    proofExpired: answer.proofExpired === true,
    targetMismatch: answer.targetMismatch === true,
    challenges: {
      new: challengeIn(challenges?.new),
      existing: challengeIn(challenges?.existing),
    },
  };
}

/** At these somebody shows that an account is theirs. */
export const isExistingRoleStep = (step: FlowStep): boolean =>
  step === 'reauthenticate' || step === 'link_required' || step === 'choose_existing';
