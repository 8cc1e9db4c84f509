/*
 * Leads an app through signing in or adding a method. Starting makes a flow in memory; later
 * requests find it by id and secret, do their work in inFlow and are answered with the whole state
 * of the flow. The step isn't stored but worked out anew from the proofs and the accounts. Methods
 * that were shown become proofs in prove, and finalize picks the ending that fits both the action
 * and the step. An ending sets flow.end, after which the answers carry the account.
 */
import { randomUUID } from 'node:crypto';
import type { FlowStep } from '../../src/backend/account/flow/flow-state.ts';
import type { DeviceInfo } from '../../src/backend/account/session/device-info.ts';
import { textOf } from '../../src/base/json.ts';
import {
  type ApiRequest,
  type ApiService,
  type BackendGround,
  Refusal,
} from '../ground/api-service.ts';
import { sessionOf } from '../ground/bearer.ts';
import { escaped } from '../ground/standin-page.ts';
import { switchOf } from '../ground/switch.ts';
import { deviceIn } from './device-in.ts';
import { type Challenge, MailedCodes } from './mailed-codes.ts';
import { nextStep } from './next-step.ts';
import {
  digestOf,
  isMethod,
  type Person,
  randomToken,
  type Session,
  type SignInMethod,
  tokenJson,
} from './people.ts';
import { providerPages } from './provider-pages.ts';
import { userJson } from './user-json.ts';

/**
 * Counted from the start and not extended. A proof lasts 10 minutes, so it can run out while its
 * flow goes on.
 */
const flowLifetimeMs = 30 * 60_000;
const proofLifetimeMs = 10 * 60_000;
/** Who signed in so recently needn't show once more that the account is theirs. */
const freshSessionMs = 10 * 60_000;
const wechatAppId = 'wx5a1d0000c0ffee';

/**
 * The new role is for the method to sign in with or to add, the existing role for a method of the
 * account it is to be joined to.
 */
type Role = 'new' | 'existing';

/** Something that was shown to be theirs, and what the app shows to say so. */
interface Proof {
  readonly method: SignInMethod;
  /**
   * Has to come back with finalize, which ties the conclusion to the proof that the app was told
   * of.
   */
  readonly token: string;
  readonly expiresAtMs: number;
}

interface Flow {
  readonly id: string;
  /**
   * A digest of the text that the app sent at the start; the text itself isn't kept.
   */
  readonly secret: string;
  readonly intent: 'login' | 'bind';
  readonly device: DeviceInfo;
  readonly expiresAtMs: number;
  /** Whoever adds a method. */
  readonly memberId: string | undefined;
  /** They needn't show an account of theirs, or have done so. */
  isTrusted: boolean;
  wantsExisting: boolean;
  /**
   * The method shown as existing belongs to another account than the expected one. The next proof
   * or a reset clears it.
   */
  isMismatch: boolean;
  isProofExpired: boolean;
  proofs: Partial<Record<Role, Proof>>;
  challenges: Partial<Record<Role, Challenge>>;
  wechatState?: string;
  /**
   * Once this is set, the step is complete. There is no session after adding a method, since the
   * member has one already.
   */
  end?: {
    readonly person: Person;
    readonly session?: Session;
    readonly facts: Readonly<Record<string, unknown>>;
  };
}

/**
 * Keeps the first character and everything from the @ on: maria before the @ becomes m•••. The
 * number of dots is fixed, so the length doesn't show.
 */
const masked = (email: string): string => email.replace(/^(.).*(?=@)/, '$1•••');

/** Signing in, and adding a method to an account, one step after the other. */
export function signIn({ clock, people, tell }: BackendGround): ApiService {
  const flows = new Map<string, Flow>();
  const mail = new MailedCodes(clock, tell);
  const providers = providerPages();
  const wechat = switchOf('off', 'on');
  const choosing = switchOf('automatic', 'byHand');

  const candidatesOf = (flow: Flow) => people.byEmail(flow.proofs.new?.method.email);
  const ownerOf = (flow: Flow) => flow.proofs.new && people.byMethod(flow.proofs.new.method);
  // An account shown in this flow comes first, then the member who needn't show one. A login flow
  // has no memberId, so there the second way leads to nobody.
  const targetOf = (flow: Flow) =>
    (flow.proofs.existing && people.byMethod(flow.proofs.existing.method)) ??
    (flow.isTrusted ? people.byId(flow.memberId) : undefined);

  const stepOf = (flow: Flow): FlowStep =>
    nextStep({
      intent: flow.intent,
      isDone: flow.end !== undefined,
      hasMethod: flow.proofs.new !== undefined,
      ownerId: ownerOf(flow)?.id,
      targetId: targetOf(flow)?.id,
      wantsExisting: flow.wantsExisting,
      candidateCount: candidatesOf(flow).length,
    });

  /** The account that has to be shown next, where only one can be meant. */
  function expectedIn(flow: Flow): Person | undefined {
    // Whoever adds a method can only mean their own account, whatever addresses match.
    if (flow.intent === 'bind') return people.byId(flow.memberId);
    const candidates = candidatesOf(flow);
    // With several candidates, or after choose-existing, no single account is expected, and prove
    // then accepts a method of whichever account it leads to.
    return candidates.length === 1 && !flow.wantsExisting ? candidates[0] : undefined;
  }

  function dropOldProofs(flow: Flow): void {
    for (const role of ['new', 'existing'] as const) {
      const proof = flow.proofs[role];
      // A proof made at 12:00 still counts at 12:09 and is gone from 12:10 on. The step then falls
      // back by itself, for example from confirm to verify_new in a login flow.
      if (!proof || clock.now() < proof.expiresAtMs) continue;
      delete flow.proofs[role];
      flow.isProofExpired = true;
    }
  }

  function flowJson(flow: Flow) {
    // Comes before all else, because the step, the candidates and the proofs below are read from
    // what is left. A finished flow keeps its proofs.
    if (!flow.end) dropOldProofs(flow);
    const { intent, proofs, challenges, end } = flow;
    const anyMethod = [{ provider: 'google' }, { provider: 'email' }] as const;
    const expected = expectedIn(flow);
    // Names the ways into the expected account, with its addresses masked. Without such an
    // account, the general choice is offered instead.
    const methods = expected?.methods.map(({ provider, email }) => ({
      provider,
      ...(email && { email: masked(email) }),
    }));
    return {
      flowId: flow.id,
      step: stepOf(flow),
      intent,
      mode: choosing.value === 'automatic' ? 'automatic' : 'manual',
      multipleCandidates: candidatesOf(flow).length > 1,
      methods: methods ?? anyMethod,
      emailFixed: methods?.some(({ provider }) => provider === 'email') ?? false,
      serverTime: clock.now(),
      flowExpiresAt: flow.expiresAtMs,
      proofExpired: flow.isProofExpired,
      targetMismatch: flow.isMismatch,
      challenges: Object.fromEntries(
        Object.entries(challenges).map(([role, challenge]) => [
          role,
          challengeJson(role, challenge),
        ]),
      ),
      ...(!end &&
        proofs.new && {
          newProvider: proofs.new.method.provider,
          newProof: proofs.new.token,
          newExpiresAt: proofs.new.expiresAtMs,
        }),
      ...(!end &&
        proofs.existing && {
          target: {
            provider: proofs.existing.method.provider,
            ...(proofs.existing.method.email && { email: masked(proofs.existing.method.email) }),
          },
          targetProof: proofs.existing.token,
          targetExpiresAt: proofs.existing.expiresAtMs,
        }),
      // Said as often as it is asked for: the first answer may have been lost.
      ...(end?.session && tokenJson(people.repeatTokens(end.session))),
      ...(end && { ...end.facts, user: userJson(end.person) }),
    };
  }

  // An address for the new role was typed in by the person, so it can be repeated in full. One for
  // the existing role may have been filled in from the account, so it is masked.
  const challengeJson = (role: string, challenge: Challenge) => ({
    challengeId: challenge.id,
    challengeExpiresAt: challenge.expiresAtMs,
    retryAt: challenge.retryAtMs,
    emailHint: role === 'new' ? challenge.email : masked(challenge.email),
    attemptsExhausted: challenge.triesLeft === 0,
  });

  function flowIn({ body }: ApiRequest): Flow {
    const flow = flows.get(textOf(body.flowId) ?? '');
    // An unknown flow, a wrong secret and a flow that has run out all get the same answer.
    if (!flow || flow.secret !== digestOf(textOf(body.flowSecret) ?? ''))
      throw new Refusal(409, 'flow_expired');
    if (clock.now() < flow.expiresAtMs) return flow;
    flows.delete(flow.id);
    throw new Refusal(409, 'flow_expired');
  }

  // Whatever isn't exactly 'existing' counts as new, also a missing role.
  const roleIn = ({ body }: ApiRequest): Role => (body.role === 'existing' ? 'existing' : 'new');

  /** They have shown that a method is theirs: a new one, or one of the account that is meant. */
  function prove(flow: Flow, role: Role, method: SignInMethod): void {
    flow.isProofExpired = false;
    flow.isMismatch = false;
    // The challenge is gone even if the method is refused below, so one code can't be used for a
    // second proof.
    delete flow.challenges[role];
    if (role === 'existing') {
      const person = people.byMethod(method);
      if (!person) throw new Refusal(404, 'existing_not_found');
      const expected = expectedIn(flow);
      // Comparing by identity works because both lookups return objects from the same list of
      // people.
      if (expected && expected !== person) {
        // Returns and doesn't throw, so that the app gets the whole flow with targetMismatch set
        // and can let the person try another method.
        flow.isMismatch = true;
        return;
      }
    }
    const expiresAtMs = clock.now() + proofLifetimeMs;
    // Replaces an earlier proof of this role, with a new token and a new 10 minutes. It has to be
    // stored before the step is asked for below, which depends on it.
    flow.proofs[role] = { method, token: randomToken(), expiresAtMs };
    // Who is known has nothing left to decide.
    if (choosing.value === 'automatic' && stepOf(flow) === 'login_ready')
      begin(flow, ownerOf(flow)!, {});
  }

  function begin(flow: Flow, person: Person, facts: NonNullable<Flow['end']>['facts']): void {
    // The tokens that come with the session are left unused; flowJson asks for new ones with each
    // answer.
    const { session } = people.startSession(person.id, flow.device);
    // The facts come last, so that creating an account can turn isNewUser into true.
    flow.end = { person, session, facts: { isNewUser: false, ...facts } };
  }

  /** What can be concluded at each step. */
  const endings: Readonly<Record<string, (flow: Flow, method: SignInMethod) => void>> = {
    'login login_ready': (flow) => begin(flow, ownerOf(flow)!, {}),
    'use-existing provider_occupied': (flow) => begin(flow, ownerOf(flow)!, {}),
    'switch conflict': (flow) => begin(flow, ownerOf(flow)!, {}),
    'create choose': (flow, method) => begin(flow, people.create(method), { isNewUser: true }),
    'link confirm'(flow, method) {
      // The step confirm is reached only with a target, so there is a person here.
      const person = targetOf(flow)!;
      // True when a member adds a method that is already theirs: owner and target are then the
      // same, which isn't a conflict, and adding it again would list it twice.
      const alreadyAdded = person.methods.some((own) => isMethod(own, method));
      if (!alreadyAdded) people.addMethod(person, method);
      const facts = { operation: 'link', alreadyAdded };
      // A new session would end the one that the member has on this device.
      if (flow.intent === 'bind') flow.end = { person, facts };
      else begin(flow, person, facts);
    },
  };

  const inFlow = (work: (flow: Flow, request: ApiRequest) => unknown) => (request: ApiRequest) => {
    const flow = flowIn(request);
    // The work runs before flowJson, so the answer shows its effect. Object turns a missing result
    // into an empty object, and fields that the work returns win over those of the flow.
    const more = Object(work(flow, request));
    return { ...flowJson(flow), ...more };
  };

  return {
    name: 'signIn',
    switches: { wechat, choosing },
    openRoutes: {
      ...providers.routes,
      'GET /api/v2/auth/config': () => ({
        providers: ['google', 'email', ...(wechat.value === 'on' ? ['wechat'] : [])],
        ...(wechat.value === 'on' && { wechat: { appId: wechatAppId } }),
      }),
      'POST /api/v2/auth/flows/start'(request) {
        const { body } = request;
        const isBind = body.intent === 'bind';
        // The route is open to everybody, so a flow that adds a method has to find the member's
        // session itself.
        const session = isBind ? sessionOf(people, request) : undefined;
        // Decides once whether the member must show their account. With a session begun at 12:00,
        // a flow started at 12:09 goes straight to verify_new; one started at 12:10 asks to
        // reauthenticate first.
        const flow: Flow = {
          id: randomUUID(),
          secret: digestOf(textOf(body.flowSecret) ?? ''),
          intent: isBind ? 'bind' : 'login',
          device: deviceIn(body),
          expiresAtMs: clock.now() + flowLifetimeMs,
          memberId: session?.personId,
          isTrusted: session !== undefined && clock.now() < session.startedAtMs + freshSessionMs,
          wantsExisting: false,
          isMismatch: false,
          isProofExpired: false,
          proofs: {},
          challenges: {},
        };
        flows.set(flow.id, flow);
        return flowJson(flow);
      },
      'POST /api/v2/auth/flows/status': inFlow(() => {}),
      'POST /api/v2/auth/flows/cancel': inFlow((flow) => {
        // This request still gets the state of the flow; later ones find nothing and get
        // flow_expired.
        flows.delete(flow.id);
      }),
      'POST /api/v2/auth/flows/reset': inFlow((flow, request) => {
        const role = roleIn(request);
        delete flow.proofs[role];
        delete flow.challenges[role];
        flow.isMismatch = false;
        // The wish for an existing account was made for the method that is now dropped.
        if (role === 'new') flow.wantsExisting = false;
      }),
      'POST /api/v2/auth/flows/reauth': inFlow((flow, { body }) => {
        if (!flow.proofs.existing || flow.proofs.existing.token !== body.targetProof)
          throw new Refusal(409, 'proof_expired');
        // The proof is traded for a lasting mark. From here on the target comes from memberId and
        // no longer runs out after 10 minutes.
        delete flow.proofs.existing;
        flow.isTrusted = true;
      }),
      'POST /api/v2/auth/flows/choose-existing': inFlow((flow) => {
        // Leads from choose or link_required to choose_existing, and lifts the limit to a single
        // candidate.
        flow.wantsExisting = true;
      }),
      'POST /api/v2/auth/flows/request-email': inFlow((flow, request) => {
        const role = roleIn(request);
        const own = expectedIn(flow)?.methods.find(({ provider }) => provider === 'email');
        // Addresses are compared exactly later on, so spaces around them and capitals are removed
        // first.
        const given = textOf(request.body.email)?.trim().toLowerCase();
        // The expected account's own address wins over what was sent, as the app knows that
        // address only in masked form.
        const email = role === 'existing' ? (own?.email ?? given) : given;
        const challenge = mail.send(email ?? '', flow.challenges[role]);
        // The former challenge is replaced, so its code no longer works even if its mail is found
        // later.
        flow.challenges[role] = challenge;
        return challengeJson(role, challenge);
      }),
      'POST /api/v2/auth/flows/verify-email': inFlow((flow, request) => {
        const role = roleIn(request);
        const challenge = flow.challenges[role];
        mail.check(challenge, request.body.challengeId, request.body.code);
        // check refuses a missing challenge, so there is one here. The address is taken from it
        // and not from the request, since that is where the code went.
        const { email } = challenge!;
        prove(flow, role, { provider: 'email', subject: email, email });
      }),
      'POST /api/v2/auth/flows/oauth': inFlow((flow, request) => {
        if (request.body.provider !== 'google') throw new Refusal(400, 'unsupported_provider');
        prove(flow, roleIn(request), providers.googleIdentity(request.body.idToken));
      }),
      'POST /api/v2/auth/flows/wechat/start': inFlow((flow) => {
        // Starting again makes a new state, and the answer to an earlier window is then refused.
        flow.wechatState = randomToken();
        return { appId: wechatAppId, scope: 'snsapi_userinfo', state: flow.wechatState };
      }),
      'POST /api/v2/auth/flows/wechat': inFlow((flow, request) => {
        const { state, code } = request.body;
        if (!flow.wechatState || state !== flow.wechatState)
          throw new Refusal(400, 'wechat_state_invalid');
        // Cleared before the code is taken, so each state serves one attempt, also one that fails.
        flow.wechatState = undefined;
        prove(flow, roleIn(request), providers.wechatIdentity(code));
      }),
      'POST /api/v2/auth/flows/finalize': inFlow((flow, { body }) => {
        // Finalizing again concludes nothing anew; the answer repeats the ending with fresh tokens
        // if it has a session.
        if (flow.end) return;
        // Proofs that ran out since the last answer have to go first, or an ending could rest on
        // them.
        dropOldProofs(flow);
        const { new: proof, existing } = flow.proofs;
        const isShown = proof && proof.token === body.newProof;
        if (!isShown || (existing && existing.token !== body.targetProof))
          throw new Refusal(409, 'proof_expired');
        // The key joins action and step, as in 'link confirm'. If the step has moved on, say to
        // link_required while the app still sends create, there is no such key and the flow
        // answers flow_changed.
        const end = endings[`${body.action} ${stepOf(flow)}`];
        if (!end) throw new Refusal(409, 'flow_changed');
        end(flow, proof.method);
      }),
    },
    panel: () =>
      `<h2>Mailed codes</h2><ul>${
        mail.sent
          .slice(0, 10)
          .map(({ email, code }) => `<li>${escaped(email)}: <strong>${code}</strong></li>`)
          .join('') || 'None yet'
      }</ul>`,
  };
}
