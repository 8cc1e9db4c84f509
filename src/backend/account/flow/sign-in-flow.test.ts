/*
 * Plays whole sign-in flows, from the first question to a finished or refused sign-in, against a
 * backend and phones that the fixture supplies. A world holds one backend, and its open function
 * puts another phone with its own account service and flow on it, so two flows can meet in the
 * same accounts. Tests steer by changing shared state between steps: the backend's clock and
 * switches, the phone's http, and the name chosen in a window. They then compare the flow's step,
 * error and notice.
 */
import { expect, test } from 'vitest';
import { regionFeaturesFor } from '../../region-features.ts';
import { backendAddress, backendWithPhones } from '../session/signed-phone.fixture.ts';
import { SignInFlowClient } from './sign-in-flow-client.ts';
import { SignInFlowController } from './sign-in-flow-controller.ts';

/**
 * The paths need only be ones that the fixture's http answers, because the window below fetches
 * them through it and no browser opens.
 */
const pages = {
  googleClientId: 'client',
  googlePage: '/standin/google',
  googleTokens: '/standin/google/token',
  wechatPage: '/standin/wechat',
};

const start = { isBind: false, language: 'en' };

/** People who read their mail, and choose a name in the windows of other services. */
function world(zone: 'cn' | 'global' = 'global') {
  // One backend for the whole world: phones opened from it see the same people, clock and
  // switches.
  const { backend, phone } = backendWithPhones();

  function open() {
    const own = phone();
    const account = own.start();
    // Read afresh when a window opens or visits a page, so a test can change the name or block the
    // window between two calls of selectMethod on the same flow.
    const there = { chosen: 'lin', isBlocked: false };
    const flow = new SignInFlowController({
      ...own,
      account,
      zone,
      pages,
      client: new SignInFlowClient(backendAddress, own.http),
      regionFeatures: regionFeaturesFor(zone),
      returnAddress: `${backendAddress}/sign-in-return.html`,
      // Without a window object the flow has nothing to visit; the test of blocked windows expects
      // provider_unavailable then.
      openWindow: () =>
        there.isBlocked
          ? undefined
          : {
              close() {},
              async visit(url) {
                const page = await own.http.send({ url, timeoutMs: 1 });
                const html = new TextDecoder().decode(page.body);
                // Picks the link whose text begins with the chosen name and ends there. A name
                // that the page doesn't offer matches nothing, and visit then gives undefined,
                // just as for a window closed without a choice.
                const link = new RegExp(`href="([^"]+)">${there.chosen}<`).exec(html)?.[1];
                // The address stands in HTML, where characters may be written as numbers: "&#38;"
                // has to become "&" before the address is parsed, or the parameters would run
                // together.
                const address = link?.replace(/&#(\d+);/g, (_, code) => String.fromCharCode(code));
                return address === undefined ? undefined : new URL(address).searchParams;
              },
            },
    });
    // Takes the six digits that end the newest message. It runs anew whenever enter is called
    // without a code, so after a resend it finds the later one; before any message it throws.
    const newestCode = () => /\d{6}$/.exec(backend.told.at(-1)!)![0];
    async function enter(code = newestCode()) {
      flow.codes.setCode(code);
      await flow.verifyEmailCode();
    }
    async function byMail(email: string) {
      await flow.selectMethod('email');
      // When the flow has fixed the address, the argument is ignored, which is why some callers
      // pass an empty one.
      if (!flow.isEmailFixed) flow.codes.setEmail(email);
      await flow.sendEmailCode();
      await enter();
    }
    return { ...own, account, byMail, enter, flow, newestCode, there };
  }
  return { backend, open };
}

test('an address that nobody knows becomes an account, and leads to it the next time', async () => {
  const { backend, open } = world();
  const [first, second] = [open(), open()];
  await first.flow.startFlow(start);
  expect(first.flow.step).toBe('verify_new');
  // Typed with a capital and a trailing space, while the second phone types it plainly; both have
  // to lead to the same account.
  await first.byMail('Lin@example.com ');
  expect(first.flow).toMatchObject({ step: 'complete', notice: 'signedIn', error: undefined });
  await second.flow.startFlow(start);
  await second.byMail('lin@example.com');
  expect(second.account.accountId).toBe(first.account.accountId);
  expect(backend.people.sessionsOf(first.account.accountId!)).toHaveLength(2);
});

test('who could not find out how to sign in can try again', async () => {
  const { flow, http } = world().open();
  const { open } = http;
  // Loses only the question for the configuration and lets other requests through. A TypeError is
  // what fetch rejects with when the network fails.
  http.open = (request) =>
    request.url.endsWith('/config') ? Promise.reject(new TypeError('lost')) : open(request);
  await flow.startFlow(start);
  expect(flow).toMatchObject({ step: 'entry', error: 'network' });
  http.open = open;
  await flow.refreshFlow();
  expect(flow).toMatchObject({ step: 'verify_new', error: undefined });
  expect(flow.isProviderAvailable('email')).toBe(true);
});

test('five wrong codes lock a challenge, and a new one can be had after a minute', async () => {
  const { backend, open } = world();
  const { enter, flow, newestCode } = open();
  await flow.startFlow(start);
  await flow.selectMethod('email');
  flow.codes.setEmail('lin@example.com');
  await flow.sendEmailCode();
  // The real code might happen to be 000000, and then the wrong one has to be another.
  const wrong = newestCode() === '000000' ? '111111' : '000000';
  // The first code is one digit short and uses up no attempt: the four wrong ones here and the one
  // after the loop make the five that lock the challenge.
  for (const code of ['12345', wrong, wrong, wrong, wrong]) {
    await enter(code);
    expect(flow.error).toBe('code_incorrect');
  }
  await enter(wrong);
  expect(flow).toMatchObject({ error: 'attempts_exhausted', canVerifyCode: false });
  expect(flow.codes.retryAfterSeconds).toBe(60);
  await flow.sendEmailCode();
  expect(flow.error).toBe('resend_cooldown');
  // Moves the clock by the 60 seconds that retryAfterSeconds named, no more, so the end of the
  // wait itself must already allow a new code.
  backend.time.nowMs += 60_000;
  await flow.sendEmailCode();
  expect(flow).toMatchObject({ notice: 'resent', error: undefined });
  backend.time.nowMs += 10 * 60_000;
  expect(flow.codes.isExpired).toBe(true);
});

test('an unknown method whose address has an account is added to that account', async () => {
  const { open } = world();
  const [first, second] = [open(), open()];
  await first.flow.startFlow(start);
  await first.byMail('lin@example.com');
  await second.flow.startFlow(start);
  await second.flow.selectMethod('google');
  expect(second.flow).toMatchObject({
    step: 'link_required',
    codes: { role: 'existing' },
    isEmailFixed: true,
  });
  // The address came with the Google choice and is fixed, so only the code from the mail is needed
  // to show that the account is one's own.
  await second.byMail('');
  expect(second.flow.step).toBe('complete');
  expect(second.account.accountId).toBe(first.account.accountId);
  expect(second.account.state.profile?.providers).toEqual(['email', 'google']);
});

test('a window that is closed says nothing, and a blocked one that it is not available', async () => {
  const { open } = world();
  const { flow, there } = open();
  await flow.startFlow(start);
  // No link carries this name, so the window returns nothing, as if it had been closed.
  there.chosen = 'nobody';
  await flow.selectMethod('google');
  expect(flow.error).toBe('cancelled');
  there.isBlocked = true;
  await flow.selectMethod('google');
  expect(flow.error).toBe('provider_unavailable');
});

test('a method is added after one has shown the account, but not one of somebody else', async () => {
  const { backend, open } = world();
  const [lin, maria] = [open(), open()];
  // Maria's Google sign-in has to come first, so that it already belongs to her account when Lin
  // tries to add it.
  await maria.flow.startFlow(start);
  maria.there.chosen = 'maria';
  await maria.flow.selectMethod('google');
  await lin.flow.startFlow(start);
  await lin.byMail('lin@example.com');

  // After eleven minutes the earlier sign-in no longer counts as proof, and the flow asks to show
  // the account again before it adds a method.
  backend.time.nowMs += 11 * 60_000;
  await lin.flow.startFlow({ ...start, isBind: true });
  expect(lin.flow.step).toBe('reauthenticate');
  await lin.byMail('');
  expect(lin.flow).toMatchObject({
    step: 'verify_new',
    codes: { role: 'new' },
    activeProvider: undefined,
  });
  lin.there.chosen = 'maria';
  await lin.flow.selectMethod('google');
  expect(lin.flow.step).toBe('conflict');
  // Leaves the conflict without losing the proof just given: another Google identity can be added
  // at once.
  await lin.flow.resetRole('new');
  lin.there.chosen = 'wei';
  await lin.flow.selectMethod('google');
  expect(lin.flow).toMatchObject({ step: 'complete', notice: 'added' });
  expect(lin.account.state.profile?.providers).toEqual(['email', 'google']);
});

test('in the China zone WeChat signs in, and mail is added after it was shown again', async () => {
  const { backend, open } = world('cn');
  backend.switches.wechat!.value = 'on';
  const { account, byMail, flow } = open();
  await flow.startFlow(start);
  await flow.selectMethod('wechat');
  expect(account.state.profile?.providers).toEqual(['wechat']);
  backend.time.nowMs += 11 * 60_000;
  // The method to add is named beforehand, so after the proof the flow goes straight to mail;
  // without a name, as in the test above, activeProvider stays undefined.
  await flow.startFlow({ ...start, isBind: true, provider: 'email' });
  expect(flow.step).toBe('reauthenticate');
  await flow.selectMethod('wechat');
  expect(flow).toMatchObject({
    step: 'verify_new',
    activeProvider: 'email',
    codes: { role: 'new' },
  });
  await byMail('lin@example.com');
  expect(flow).toMatchObject({ step: 'complete', notice: 'added' });
});

test('with lost answers one still ends signed in, once', async () => {
  const { backend, open } = world();
  const { account, flow, newestCode } = open();
  backend.switches.signIn!.value = 'lost';
  await flow.startFlow(start);
  expect(flow).toMatchObject({ step: 'entry', error: 'network' });
  await flow.refreshFlow();
  await flow.selectMethod('email');
  flow.codes.setEmail('lin@example.com');
  await flow.sendEmailCode();
  flow.codes.setCode(newestCode());
  await flow.verifyEmailCode();
  expect(flow).toMatchObject({ step: 'complete', error: undefined });
  expect(account.state.status).toBe('signedIn');
  // Steps that were repeated after a lost answer must not have made a second account.
  expect(backend.people.all).toHaveLength(1);
});

test('a flow that is left goes on where it was, and begins anew when it is over', async () => {
  const { backend, open } = world();
  const { flow } = open();
  await flow.startFlow(start);
  await flow.selectMethod('email');
  flow.codes.setEmail('lin@example.com');
  await flow.sendEmailCode();
  // Starting again in the middle keeps the method and the challenge, so a code already sent can
  // still be used.
  await flow.startFlow(start);
  expect(flow).toMatchObject({ activeProvider: 'email', canVerifyCode: false });
  expect(flow.codes.challenge).toBeDefined();
  // An hour later the challenge is long over, and the same call now clears it without showing an
  // error.
  backend.time.nowMs += 60 * 60_000;
  await flow.startFlow(start);
  expect(flow).toMatchObject({
    step: 'verify_new',
    error: undefined,
    codes: { challenge: undefined },
  });
});
