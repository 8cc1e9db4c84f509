import { expect, onTestFinished, test, vi } from 'vitest';
import { sha256Hex } from '#base/digests.ts';
import { patience } from '#base/patience.fixture.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import { addSignPhoto } from '../readings/sign-photos.ts';
import { listIntents } from '../records/intents.ts';
import { listQueuedCommands } from '../records/outbox.ts';
import { putMeta } from '../records/record-meta.ts';
import { guestScope } from '../records/user-scope.ts';
import { tablesWith } from '../stores.fixture.ts';
import { SyncPassToken } from '../sync/sync-pass-token.ts';
import { deleteAll } from '../sync/synced-devices.fixture.ts';
import { askingDevices, sign } from './asking-devices.fixture.ts';
import { AskException } from './vocabulary.ts';

/** For machines that have much else to do. */
const eventually = (check: () => unknown) => vi.waitFor(check, patience);

/**
 * Consent is recorded here because `ask` is refused with `consentRequired` without it. Nothing has
 * been settled when this returns, so a case that needs a quiet start calls `settled` first.
 */
async function oneAsker() {
  const devices = askingDevices();
  const phone = await devices.asker();
  await phone.readings.restoreSignEntry(sign);
  await phone.confidant.recordAiConsent();
  return { ...devices, phone };
}

test('a question is answered in the texts of its own sign, on every device', async () => {
  const { asker, phone } = await oneAsker();
  // The blanks around the text must not survive: the stored `body` is compared with the bare `What
  // now?`.
  const question = await phone.ask('  What now?  ');
  await phone.settled();
  const [asked, answer] = await phone.messages();
  expect(asked).toMatchObject({ id: question, body: 'What now?', state: 'done', role: 'user' });
  expect(answer).toMatchObject({ replyTo: question, role: 'assistant' });
  expect(answer!.citations[0]).toMatchObject({ hexagram: sign.reading.primary.number });
  expect(answer!.followUps).toHaveLength(3);

  // This device has asked nothing itself, so one sync pass has to bring it both messages, in their
  // order.
  const other = await asker();
  await other.pass();
  expect((await other.messages()).map(({ body }) => body)).toEqual(['What now?', answer!.body]);
});

test('a question whose acceptance was lost goes out again as the same one', async () => {
  const { turn, phone, standInPage } = await oneAsker();
  turn('answers', 'lost');
  await phone.ask('Did you hear me?');
  await phone.settled();
  await phone.settled();
  expect((await phone.messages()).map(({ role }) => role)).toEqual(['user', 'assistant']);
  const page = await standInPage();
  // Two sends under one entry, together with the single answer checked above, show that the repeat
  // was recognised as the same question and not answered a second time.
  expect(page).toContain('Did you hear me?: sent 2 times, succeeded');
});

/** The service takes a question, its answer is lost, and then it isn't ready for any. */
async function askBeforeOutage() {
  const devices = await oneAsker();
  const { phone, turn, refuse, standInPage } = devices;
  await phone.settled();
  // The conversation is made and settled while timers are still real, and its id is passed to
  // `ask`, so that making it is no part of what happens under faked time.
  const conversationId = await phone.confidant.ensureConversation(sign.id);
  await phone.settled();
  turn('answerTime', 'after4min');
  turn('answers', 'lost');
  // With just these two faked, `Date` and promises run on, while a wait for a retry stands still
  // until time is advanced. `vi.waitFor` also moves faked timers a little at each of its checks,
  // so `eventually` is not neutral here.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const question = await phone.ask('Did you hear me?', { conversationId });
  // The outage may begin only after the service has the question. If `refuse` came earlier, it
  // could hit the first send, and there would be no taken question to test with.
  await eventually(async () => expect(await standInPage()).toContain('sent once'));
  turn('answers', 'well');
  await refuse(503, 'provider_unconfigured', true);
  const { store } = phone.allReadings.repository;
  // Each check moves time on by a second, until a retry has run into the outage and its error is
  // stored with the intent. How many seconds that takes is left open.
  await eventually(async () => {
    await vi.advanceTimersByTimeAsync(1000);
    const [intent] = await listIntents(store, phone.readings.scope);
    expect(intent?.error).toBe('provider_unconfigured');
  });
  // Timers are still faked at this point; the caller has to turn them back.
  return { ...devices, question };
}

test('a question that was taken before an outage is not paid again after it', async () => {
  const { backend, phone, refuse, standInPage, question } = await askBeforeOutage();
  await eventually(async () => {
    await vi.advanceTimersByTimeAsync(5000);
    expect(await phone.stateOf(question)).toBe('failed');
  });
  vi.useRealTimers();
  await refuse();
  // 240,000 ms are the four minutes of `after4min`: by the service's clock the answer to the
  // question it took before the outage is due when the retry comes.
  backend.time.nowMs += 240_000;
  await phone.confidant.retryQuestion(question);
  await phone.settled();
  expect((await phone.messages()).map(({ role }) => role)).toEqual(['user', 'assistant']);
  // One match means one entry for this text on the page: the retry was joined to the question
  // already taken instead of being added as a new one.
  expect((await standInPage()).match(/Did you hear me\?: /g)).toHaveLength(1);
});

// Each row is a list within a list, because `test.each` spreads the outer array over the
// parameters. With a single pair of brackets `ends` would be just the first word.
test.each([
  [['stopped', 'failed']],
  [['stopped', 'done', 'failed']],
  [['done', 'stopped', 'failed']],
])('questions stand as they were asked, whatever an outage did to them: %j', async (ends) => {
  const { backend, phone, turn } = await oneAsker();
  await phone.settled();
  const conversationId = await phone.confidant.ensureConversation(sign.id);
  await phone.settled();
  const asked: string[] = [];
  for (const end of ends) {
    // The service is down for the stopped questions as well as for the failed ones; what tells
    // them apart is whether the user cancels or time runs out.
    turn('answers', end === 'done' ? 'well' : 'down');
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const question = await phone.ask(`To be ${end}?`, { conversationId });
    asked.push(question);
    const calls = () => phone.asked.filter((call) => call.endsWith('/turns')).length;
    // Asks for at least as many calls as there are questions, not for an exact number, since a
    // question may be sent repeatedly while the service is down.
    await eventually(() => expect(calls()).toBeGreaterThanOrEqual(asked.length));
    if (end === 'stopped') await phone.confidant.cancelQuestion(question);
    // Twenty seconds of faked time are enough for a question that can't be delivered to give up; a
    // shorter jump could leave it `queued`.
    if (end === 'failed') await vi.advanceTimersByTimeAsync(20_000);
    vi.useRealTimers();
    await eventually(async () => expect(await phone.stateOf(question)).toBe(end));
    await phone.settled();
  }
  turn('answers', 'well');
  // Phone and backend move by the same minute, so waiting periods pass on both sides without a gap
  // opening between their clocks.
  phone.later(60_000);
  backend.time.nowMs += 60_000;
  await phone.settled();
  await phone.settled();
  const shown = await phone.messages();
  expect(shown.filter(({ role }) => role === 'user').map(({ id }) => id)).toEqual(asked);
  // Every row ends with `failed`, so the last question is one that can be retried, and its retry
  // must still work after the stopped ones before it.
  const last = asked.at(-1)!;
  await phone.confidant.retryQuestion(last);
  await phone.settled();
  expect(await phone.stateOf(last)).toBe('done');
});

test('a question that is stopped during an outage is stopped at the service after it', async () => {
  const { phone, refuse, standInPage, question } = await askBeforeOutage();
  vi.useRealTimers();
  await phone.confidant.cancelQuestion(question);
  await refuse();
  phone.later(60_000);
  // The stop was made while the service was refusing, so it is still owed to the service; this
  // round delivers it, which `isCancelPending: false` confirms.
  await phone.settled();
  expect((await phone.messages())[0]).toMatchObject({ state: 'stopped', isCancelPending: false });
  // The pattern takes the wording with a number of times and not `sent once`, so the question must
  // have gone out again after its first send. The exact number depends on the retries and is left
  // open.
  expect(await standInPage()).toMatch(/: sent \d times, cancelled/);
});

test('an answer that was awaited when the app was closed comes after the next start', async () => {
  const { backend, turn, phone } = await oneAsker();
  turn('answerTime', 'after25s');
  turn('turnStream', 'cutAfterAccepted');
  const question = await phone.ask('Still there?');
  // The restart has to meet a question that is already on its way. Restarting while it is still
  // `queued` would test an ordinary first send instead.
  await eventually(async () => expect(await phone.stateOf(question)).toBe('sending'));
  phone.restart();
  // The backend alone moves, by the same 25 seconds as `after25s`, so the answer is ready when the
  // restarted app asks for it.
  backend.time.nowMs += 25_000;
  await phone.settled();
  expect((await phone.messages()).map(({ state }) => state)).toEqual(['done', 'done']);
});

test('without a network no time runs, over a start and for days', async () => {
  const { backend, phone } = await oneAsker();
  phone.network.isThere.value = false;
  // Remembers how many calls there were before the question, so that the `slice` below looks at
  // nothing but calls made since then.
  const asked = phone.asked.length;
  const question = await phone.ask('Anybody?');
  await phone.confidant.drain();
  phone.restart();
  // Three days on the phone's clock would be far beyond any sending limit, yet the question must
  // still be `queued`: the time to give up doesn't run while the network is away.
  phone.later(3 * msPerDay);
  await phone.confidant.drain();
  expect(await phone.stateOf(question)).toBe('queued');
  expect(phone.asked.slice(asked).filter((call) => call.includes('turns'))).toEqual([]);
  phone.network.isThere.value = true;
  await phone.settled();
  expect((await phone.messages()).at(-1)?.role).toBe('assistant');
  expect(backend.told).toEqual([]);
});

test('a damaged question keeps no other from its answer', async () => {
  const { phone } = await oneAsker();
  // Offline, both questions stay on the device, which leaves time to damage the first one before
  // anything is sent.
  phone.network.isThere.value = false;
  const damaged = await phone.ask('Lost?');
  const { database } = phone.stores.readings.repository.store;
  // The statement has no `WHERE` and hits every intent stored so far, so it must run before the
  // second question is asked. A lone `{` is not complete JSON, which makes the payload unreadable.
  await database.run("UPDATE records_v3_intents SET payload='{'");
  await phone.ask('And this one?');
  phone.network.isThere.value = true;
  await phone.settled();
  const [first, ...others] = await phone.messages();
  expect(first).toMatchObject({ id: damaged, state: 'failed', fault: 'withheld' });
  expect(others.map(({ role }) => role)).toEqual(['user', 'assistant']);
});

test('a question that can not be sent in time fails, and is asked again once', async () => {
  const { turn, phone } = await oneAsker();
  await phone.settled();
  const conversationId = await phone.confidant.ensureConversation(sign.id);
  await phone.settled();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  turn('answers', 'down');
  const question = await phone.ask('Now?', { conversationId });
  // Checks first that the question goes back to `queued` after a failed send: it fails for good
  // when its time is up, not at the first error.
  await eventually(async () => expect(await phone.stateOf(question)).toBe('queued'));
  await vi.advanceTimersByTimeAsync(20_000);
  await eventually(async () => expect(await phone.stateOf(question)).toBe('failed'));
  vi.useRealTimers();
  expect((await phone.messages())[0]!.fault).toBe('network');

  turn('answers', 'well');
  const calls = phone.asked.length;
  // Both retries start before either has finished, like a double tap. The call count below must
  // rise by one `/turns` call, and the messages must show one question and one answer.
  await Promise.all([
    phone.confidant.retryQuestion(question),
    phone.confidant.retryQuestion(question),
  ]);
  await phone.settled();
  expect((await phone.messages()).map(({ role }) => role)).toEqual(['user', 'assistant']);
  expect(phone.asked.slice(calls).filter((call) => call.endsWith('/turns'))).toHaveLength(1);
});

test('a question that the service failed to take once is answered within five seconds', async () => {
  const { phone, refuse } = await oneAsker();
  // A first exchange is completed in full, so the conversation exists and is synced, and the
  // second question is held up by nothing but the refusal.
  await phone.ask('What now?');
  await phone.settled();
  await phone.settled();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await refuse(500, 'internal');
  const question = await phone.ask('And then?');
  // Time may jump only once the waits are set: a timeout that is created after the jump would not
  // be reached by its 5,000 ms.
  await eventually(() => expect(vi.getTimerCount()).toBeGreaterThan(1));
  await vi.advanceTimersByTimeAsync(5000);
  vi.useRealTimers();
  await eventually(async () => expect(await phone.stateOf(question)).toBe('done'));
  expect((await phone.messages()).at(-1)).toMatchObject({ replyTo: question });
});

test('a service that was not ready once can be asked as soon as it takes the question', async () => {
  const { phone, refuse } = await oneAsker();
  await phone.settled();
  await refuse(503, 'policy_unavailable');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { access } = phone.confidant;
  const gates: string[] = [];
  // `listen` returns the function that ends the listening, and `onTestFinished` calls it even when
  // the test fails.
  onTestFinished(access.listen(() => gates.push(access.value.gate)));
  const question = await phone.ask('What now?');
  await eventually(async () => {
    await vi.advanceTimersByTimeAsync(1000);
    expect(await phone.stateOf(question)).toBe('done');
  });
  vi.useRealTimers();
  // The whole list is compared, so the gate has to close once and open once. A second
  // `unavailable`, or one extra notice with an unchanged gate, would fail the test.
  expect(gates).toEqual(['unavailable', 'none']);
});

test('who opens a paper hears that asking is possible again', async () => {
  const { phone, turn } = await oneAsker();
  const { access } = phone.confidant;
  turn('asking', 'isPaused');
  // `resume` makes the confidant look at the service again, so the pause is noticed without a
  // question being asked.
  phone.confidant.resume();
  await eventually(() => expect(access.value.gate).toBe('unavailable'));
  turn('asking', 'on');
  // Here nothing but the watching leads to a new look at the service: `resume` is not called
  // again. The function it returns ends the watch.
  const leave = phone.confidant.watchAccess();
  await eventually(() => expect(access.value.gate).toBe('none'));
  leave();
});

test.each(['damagedOnce', 'damaged'])(
  'an answer that comes %s is brought by the sync',
  async (how) => {
    const { turn, phone } = await oneAsker();
    // What is damaged is the result fetched for the question; the copy that comes with the sync
    // stays whole and has to stand in for it.
    turn('result', how);
    const question = await phone.ask('What now?');
    await phone.settled();
    await phone.settled();
    const [asked, ...answers] = await phone.messages();
    expect(asked).toMatchObject({ state: 'done' });
    // Comparing with a list of one also checks its length, so an answer that arrives by both ways
    // must not appear twice.
    expect(answers).toMatchObject([{ replyTo: question, role: 'assistant' }]);
    expect(answers[0]!.body).not.toBe('');
  },
);

test('a question whose answer is nowhere to be found can be asked again', async () => {
  const { turn, phone } = await oneAsker();
  const { send } = phone.http;
  turn('result', 'damaged');
  // Changes the replies to `/changes` alone, so that no message in them has the role `assistant`.
  // Together with the damaged result this closes both ways by which the answer could come.
  phone.http.send = async (request) => {
    const answer = await send(request);
    if (!request.url.includes('/changes')) return answer;
    const text = new TextDecoder().decode(answer.body).replaceAll('"assistant"', '"nobody"');
    return { ...answer, body: new TextEncoder().encode(text) };
  };
  const question = await phone.ask('Anybody?');
  // More than one round may be needed before the search is given up, so settling is repeated
  // within the check.
  await eventually(async () => {
    await phone.settled();
    expect(await phone.stateOf(question)).toBe('failed');
  });
});

test('a question that follows an answer at once waits until the sync has heard of that', async () => {
  const { phone } = await oneAsker();
  await phone.settled();
  const { send } = phone.http;
  // The empty function is a placeholder: the promise's executor runs at once and puts `resolve` in
  // its place. Until `goOn` is called, every request for `/changes` hangs, while all others pass.
  let goOn = () => {};
  const isOn = new Promise<void>((resolve) => {
    goOn = resolve;
  });
  phone.http.send = async (request) => {
    if (request.url.includes('/changes')) await isOn;
    return send(request);
  };
  const first = await phone.ask('What now?');
  await eventually(async () => expect(await phone.stateOf(first)).toBe('done'));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const second = await phone.ask('And then?');
  // The state is checked after every second instead of once at the end, so that a send in between,
  // which might be over by the tenth second, would be seen.
  for (let seconds = 0; seconds < 10; seconds++) {
    await vi.advanceTimersByTimeAsync(1000);
    expect(await phone.stateOf(second)).toBe('queued');
  }
  vi.useRealTimers();
  // Has to come before `settled`, because until then no request for `/changes` comes to an end.
  goOn();
  await phone.settled();
  await phone.settled();
  expect(await phone.stateOf(second)).toBe('done');
});

test.each([-10, 10])(
  'questions stand as they were asked on a clock %i minutes ahead',
  async (ahead) => {
    const { backend, phone, refuse } = await oneAsker();
    const { store } = phone.allReadings.repository;
    // First evens out the difference to the backend, then adds the offset. With `ahead` 10 the
    // phone is 600,000 ms in front, with -10 as much behind.
    phone.later(backend.time.nowMs - store.now() + ahead * 60_000);
    const bodies = async () =>
      (await phone.messages()).filter(({ role }) => role === 'user').map(({ body }) => body);
    const ask = async (question: string) => {
      // Both clocks advance by one minute per question, so the gap between them stays as set and
      // no two questions share a time.
      backend.time.nowMs += 60_000;
      phone.later(60_000);
      const id = await phone.ask(question);
      // The order is read before any sync and compared again after it, which catches a question
      // that moves when the service's reply arrives.
      const asked = await bodies();
      await phone.settled();
      await phone.settled();
      // Neither its answer nor the service's own date moves it.
      expect(await bodies()).toEqual(asked);
      expect(asked.at(-1)).toBe(question);
      return id;
    };
    await refuse(422, 'refused', true);
    await ask('1');
    await refuse();
    await ask('2');
    await ask('3');
    await refuse(422, 'refused');
    // This one fails once and is retried before the next is asked. It must keep its place between
    // 3 and 5, although it is answered by a later send.
    const failed = await ask('4');
    await phone.confidant.retryQuestion(failed);
    await phone.settled();
    await phone.settled();
    expect(await phone.stateOf(failed)).toBe('done');
    await refuse(422, 'refused');
    // Refused and not retried, so this question stays without an answer while the next one gets
    // its own; it still has to stand before it.
    await ask('5');
    await ask('6');
    expect(await bodies()).toEqual(['1', '2', '3', '4', '5', '6']);
  },
);

test('questions stand as they were asked, also once a fast clock was set right', async () => {
  const { backend, phone, refuse } = await oneAsker();
  const { store } = phone.allReadings.repository;
  phone.later(backend.time.nowMs - store.now() + 3_600_000);
  const ask = async (question: string) => {
    await phone.ask(question);
    await phone.settled();
    await phone.settled();
    backend.time.nowMs += 60_000;
    phone.later(60_000);
  };
  await ask('1');
  // Sets the hour back. Question 1 was asked at 60 minutes past the backend's start, and a minute
  // later the phone reads 1 minute past it, so question 2 bears a time 59 minutes before question
  // 1. Sorting by the phone's clock alone would swap them.
  phone.later(-3_600_000);
  await ask('2');
  await refuse(422, 'refused');
  await ask('3');
  const questions = (await phone.messages()).filter(({ role }) => role === 'user');
  expect(questions.map(({ body }) => body)).toEqual(['1', '2', '3']);
});

// When the stop works, the question stands alone as `stopped`. When the answer overtakes it, the
// stop has no effect, and both question and answer are `done`.
test.each([
  ['works', ['stopped']],
  ['isOvertaken', ['done', 'done']],
] as const)('a question is stopped while it is answered: %s', async (cancelling, states) => {
  const { turn, phone } = await oneAsker();
  turn('answerTime', 'after4min');
  turn('cancelling', cancelling);
  const question = await phone.ask('Wait…');
  await eventually(async () => expect(await phone.stateOf(question)).toBe('sending'));
  await phone.confidant.cancelQuestion(question);
  await phone.settled();
  expect((await phone.messages()).map(({ state }) => state)).toEqual(states);
});

test('a question that is stopped on its way is stopped at the service, too', async () => {
  const { turn, phone, standInPage } = await oneAsker();
  turn('answerTime', 'after4min');
  turn('answers', 'lost');
  const question = await phone.ask('No, wait');
  // The service must have been called before the stop. As its reply is lost, the phone has to stop
  // a question without having heard whether it was taken.
  await eventually(() => expect(phone.asked.some((call) => call.endsWith('/turns'))).toBe(true));
  turn('answers', 'well');
  await phone.confidant.cancelQuestion(question);
  // Checked before anything is settled: the user sees the stop at once, and the service hears of
  // it in the round that follows.
  expect((await phone.messages())[0]).toMatchObject({ state: 'stopped' });
  await phone.settled();
  expect((await phone.messages())[0]).toMatchObject({ state: 'stopped', isCancelPending: false });
  const page = await standInPage();
  expect(page).toMatch(/No, wait: sent \d times, cancelled/);
});

test('what a guest was writing goes on in the account, until it is sent', async () => {
  const { phone } = await oneAsker();
  const { database } = phone.allReadings.repository.store;
  // Written straight into the guest's scope, not through `putDraft`, so the account can only show
  // it by falling back on what the guest left.
  await putMeta(database, guestScope, `draft:ask:${sign.id}`, { text: 'Should I', cursor: 3 });
  expect(await phone.confidant.readDraft(sign.id)).toMatchObject({ text: 'Should I', cursor: 3 });
  await phone.ask('Should I go?');
  // The draft `Should I` differs from the question sent, and is ended all the same: a question
  // asked without a `pick` counts as what the draft became.
  expect((await phone.confidant.readDraft(sign.id)).text).toBe('');
});

test('a suggestion ends the draft that says the same, and no other', async () => {
  const { phone } = await oneAsker();
  const pick = { kind: 'opening', index: 0 } as const;
  // The question sent is the same in both runs and comes from a suggestion; just the draft beside
  // it changes, so the comparison of the two texts decides what is left.
  const leftOf = async (text: string) => {
    phone.confidant.putDraft(sign.id, { text });
    await phone.ask('Should I go?', { pick });
    return (await phone.confidant.readDraft(sign.id)).text;
  };
  expect(await leftOf('Should I go?')).toBe('');
  expect(await leftOf('Should I')).toBe('Should I');
});

test('an account that deletes all its records leaves no question on the device', async () => {
  const { phone, refuse } = await oneAsker();
  await phone.ask('Flamingoes?');
  await phone.settled();
  // The lasting refusal keeps the second question from being answered, so there is an answered
  // one, an open one and a draft to delete, each containing the searched word.
  await refuse(503, 'provider_unconfigured', true);
  await phone.ask('Where are Flamingoes?');
  await phone.settled();
  phone.confidant.putDraft(sign.id, { text: 'Flamingoes again?' });
  // `putDraft` is not awaited, so the draft is written out here; otherwise the deletion might run
  // before there was anything in the database to find.
  await phone.confidant.flushDrafts();
  await deleteAll(phone);
  await phone.settled();
  expect(await tablesWith(phone.database, 'Flamingoes')).toEqual([]);
});

test('a question whose paper is left while it is stored does not come back as a draft', async () => {
  const { phone } = await oneAsker();
  const { store } = phone.allReadings.repository;
  // Bound before the spy takes its place, so that the replacement calls the real method and not
  // itself.
  const change = store.changeRecords.bind(store);
  vi.spyOn(store, 'changeRecords').mockImplementation(async (name, ...rest) => {
    await change(name, ...rest);
    if (name !== 'keepQuestion') return;
    // Comes after the question is stored but before `ask` goes on, as when the paper is closed at
    // that moment. The blank at the end makes the text differ from the stored question, and it
    // must still count as the same.
    phone.confidant.putDraft(sign.id, { text: 'Should I go? ' });
    await phone.confidant.flushDrafts();
  });
  await phone.ask('Should I go?');
  await phone.confidant.drain();
  expect((await phone.confidant.readDraft(sign.id)).text).toBe('');
});

test('an answer may draw on the note and the photos, which go before the question', async () => {
  const { phone } = await oneAsker();
  const bytes = new Uint8Array([0xff, 0xd8, 0xff, 0xd9]);
  // The id is the digest of the photo's bytes, so the same picture has the same id wherever it is
  // added.
  const photoId = sha256Hex(bytes);
  const { photos, repository } = phone.allReadings;
  await photos.writeSignPhotoFile(photoId, bytes);
  await addSignPhoto(repository, phone.readings.scope, sign.id, { photoId });
  await phone.readings.saveSignNote(sign.id, 'It rains');
  await phone.ask('What of this?', { contextFlags: { hasNote: true, hasPhotos: true } });
  await phone.settled();
  await phone.settled();
  const [question, answer] = await phone.messages();
  expect(question).toMatchObject({ state: 'done', fault: undefined, photos: [{ photoId }] });
  // The order of the kinds is part of the check: the question's own sign first, then the note,
  // then the photo.
  expect(answer!.sources.map(({ kind }) => kind)).toEqual(['asked', 'note', 'photo']);
});

test('a photo that a guest has asked with is the same one in the account', async () => {
  const { phone } = await oneAsker();
  const { photos, repository } = phone.allReadings;
  const bytes = new Uint8Array([0xff, 0xd8, 0xff, 0xd9]);
  const photoId = sha256Hex(bytes);
  await photos.writeSignPhotoFile(photoId, bytes);
  // The account already has this sign from `oneAsker`; now the guest has it too, but the photo
  // hangs on the guest's entry alone until it is brought over.
  await phone.allReadings.ofScope(guestScope).restoreSignEntry(sign);
  await addSignPhoto(repository, guestScope, sign.id, { photoId });
  for (const photo of phone.allReadings.ofScope(guestScope).signPhotoRefs(sign.id))
    await phone.confidant.bringAskPhoto(sign.id, photo);
  expect(phone.readings.signPhotoRefs(sign.id)).toMatchObject([{ photoId }]);
});

test('a reading may reach the service by itself while its question is on the way', async () => {
  const { phone } = await oneAsker();
  const { store } = phone.stores.readings.repository;
  const { query } = store.database;
  // Whenever the outbox is read by this query, the queued commands are pushed first. What the
  // reader was about to send may thus have reached the service already, and the question must cope
  // with that.
  vi.spyOn(store.database, 'query').mockImplementation(async (sql, args) => {
    if (sql.includes('FROM records_v3_outbox AS outbox')) {
      const token = new SyncPassToken(phone.members.session);
      for (const command of await listQueuedCommands(store.database, token.recordScope))
        await phone.engine.pushCommandOnce(token, command);
    }
    return query(sql, args);
  });
  const question = await phone.ask('Are you there already?');
  await phone.settled();
  expect(await phone.stateOf(question)).toBe('done');
});

test('a reading that the server had refused is sent once more with its question', async () => {
  const { turn, asker } = await oneAsker();
  const phone = await asker('wu');
  await phone.confidant.recordAiConsent();
  // Set after the consent and before the sign is restored, so that the refusal meets the command
  // for the sign.
  turn('nextCommand', 'isRefused');
  await phone.readings.restoreSignEntry(sign);
  await phone.settled();
  const question = await phone.ask('Do you know it?');
  await phone.settled();
  // The question can't go without its reading, so the refused reading shows up as the question's
  // own fault.
  expect((await phone.messages())[0]).toMatchObject({ state: 'failed', fault: 'recordSyncFailed' });
  await phone.confidant.retryQuestion(question);
  await phone.settled();
  await phone.settled();
  expect((await phone.messages()).map(({ state }) => state)).toEqual(['done', 'done']);
});

test('who may not ask is refused before anything is written', async () => {
  const { asker, turn } = await oneAsker();
  // A second account, for which no consent has been recorded, unlike the one that `oneAsker`
  // prepares.
  const phone = await asker('wu');
  await phone.readings.restoreSignEntry(sign);
  expect(await phone.confidant.checkAccess()).toBe('needsConsent');
  const conversationId = await phone.confidant.ensureConversation(sign.id);
  // A function and not a promise, so that each check below makes a new attempt under the access
  // that holds by then.
  const ask = () => phone.ask('May I?', { conversationId });
  await expect(ask()).rejects.toThrow(new AskException('consentRequired'));
  expect(await phone.confidant.checkAccess({ recordConsent: true })).toBe('granted');
  turn('asking', 'isPaused');
  phone.confidant.resume();
  // Waits until the look that `resume` started is over, so that the pause is known before access
  // is checked.
  await phone.confidant.drain();
  expect(await phone.confidant.checkAccess()).toBe('unavailable');
  await expect(ask()).rejects.toThrow(new AskException('serviceUnavailable'));
  expect(await phone.messages()).toEqual([]);
});

test('a vote arrives with the value that it has by then', async () => {
  const { phone, standInPage } = await oneAsker();
  await phone.ask('Good?');
  await phone.settled();
  const answer = (await phone.messages())[1]!;
  phone.network.isThere.value = false;
  // Three votes are cast offline and the last one says helpful. What goes out later has to be the
  // value at that time, not an earlier one.
  await phone.confidant.setHelpful(answer.id, true);
  await phone.confidant.setHelpful(answer.id, false);
  await phone.confidant.setHelpful(answer.id, true);
  phone.network.isThere.value = true;
  await phone.confidant.drain();
  expect((await phone.messages())[1]!.isHelpful).toBe(true);
  const page = await standInPage();
  expect(page).toContain(`${answer.id}: helpful`);
});

test('a cleared conversation comes back whole, with the steps taken over from it', async () => {
  const { phone } = await oneAsker();
  await phone.ask('What next?');
  await phone.settled();
  const conversationId = await phone.confidant.ensureConversation(sign.id);
  const answer = (await phone.messages())[1]!;
  await phone.confidant.toggleStepAction(answer.id);
  await phone.settled();
  await phone.confidant.trashConversation(conversationId);
  const marks = phone.confidant.marksWatch();
  await marks.refresh();
  // A cleared conversation leaves no mark on its sign, even before the deletion has been settled.
  expect(marks.value.size).toBe(0);
  await phone.settled();
  await phone.confidant.restoreConversation(conversationId);
  // Restoring twice is refused, since after the first time the conversation is no longer in the
  // trash.
  await expect(phone.confidant.restoreConversation(conversationId)).rejects.toThrow(
    'restore_requires_trash',
  );
  await phone.settled();
  const messages = await phone.messages();
  expect(messages[1]!.step?.isAdopted).toBe(true);
  // The watch is refreshed by hand before it is read. It must then count one question, as before
  // the clearing, and not count the answer.
  await marks.refresh();
  expect(marks.value.get(sign.id)).toMatchObject({
    conversationId,
    questionCount: 1,
    firstQuestion: 'What next?',
  });
});
