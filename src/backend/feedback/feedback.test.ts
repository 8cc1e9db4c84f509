import { expect, test, vi } from 'vitest';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { Http } from '#platform/http.ts';
import { memoryFiles } from '#platform/memory-files.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { httpTo } from '../../../standin/ground/http-to.ts';
import type { Switch } from '../../../standin/ground/switch.ts';
import { testBackend } from '../../../standin/ground/test-backend.ts';
import { keepFeedbackDraft } from './feedback-draft.ts';
import { type FeedbackInput, FeedbackService } from './feedback-service.ts';
import { forgetWriter } from './forget-writer.ts';
import type { FeedbackReply } from './reply-poll.ts';

// A reply poll that fails logs a warning and gives 0 instead of throwing, so the log is muted
// here.
vi.spyOn(console, 'warn').mockImplementation(() => {});

const image = new Uint8Array([255, 216, 255]);
const message = (text: string, more: Partial<FeedbackInput> = {}): FeedbackInput => ({
  text,
  contact: ' ',
  images: [],
  includeDiagnostics: false,
  ...more,
});

/** A phone whose app can be started anew, by a guest unless it says whose it is. */
function phone() {
  const backend = testBackend();
  const preferences = memoryPreferences();
  const files = memoryFiles();
  // Both lists grow with each request, and a guest's request adds undefined to the keys.
  const network = { isThere: true, asked: [] as string[], keys: [] as unknown[] };
  const letters: FeedbackReply[] = [];
  const tokens = new Map<string | undefined, string>();
  /** Gives the id of somebody who has an account. */
  function person(name: string): string {
    const { id } = backend.people.create({ provider: 'email', subject: name }, name);
    const device = { id: name, platform: 'android', appVersion: '1.0.0' } as const;
    tokens.set(id, backend.people.startSession(id, device).tokens.accessToken);
    return id;
  }
  const reach = httpTo(backend);
  const http: Http = {
    ...reach,
    send(request) {
      // Recording comes before the network check, so attempts made offline are listed too. A test
      // that counts later requests has to empty the list first.
      network.asked.push(`${request.method ?? 'GET'} ${new URL(request.url).pathname}`);
      network.keys.push(request.headers?.Authorization);
      return network.isThere ? reach.send(request) : Promise.reject(new TypeError('no network'));
    },
  };
  // Builds a new service over the same preferences, files and backend. Anything a former service
  // held only in memory is gone, as after a real restart.
  const start = (accountId?: string) =>
    new FeedbackService({
      address: 'https://api.example',
      http,
      preferences,
      files,
      clock: { now: () => backend.time.nowMs },
      installId: 'phone',
      languageTag: () => 'en',
      diagnostics: async () => ({
        appVersion: '1.0.0',
        build: 1,
        platform: 'android',
        channel: 'web',
      }),
      // Somebody made by person() gets a real session token. Any other id serves as its own token,
      // so 'maria' shows up as 'Bearer maria', and a guest has none.
      accessToken: async () => tokens.get(accountId) ?? accountId,
      accountId: () => accountId,
      deliver: async (reply) => void letters.push(reply),
    });
  const turn = (name: string, value: string) => {
    (backend.switches[name] as Switch).value = value;
  };
  const panel = async () =>
    (await backend.answer(new Request('https://api.example/standin')))!.text();
  /** The makers answer everything that they have. */
  async function answerAll(reply: string) {
    // The ids are read from the forms on the panel. A message keeps its form after an answer, so a
    // second call answers it again.
    for (const [, id] of (await panel()).matchAll(/action="\/standin\/feedback\/([^"]+)"/g))
      await backend.answer(
        new Request(`https://api.example/standin/feedback/${id}`, {
          method: 'POST',
          body: new URLSearchParams({ reply }),
        }),
      );
  }
  // Counts quotes on the panel; match gives null when there are none, which becomes 0.
  const received = async () => (await panel()).match(/<blockquote/g)?.length ?? 0;
  const waiting = () => preferences.get('tessavel_feedback_pending') ?? [];
  return {
    backend,
    preferences,
    files,
    network,
    letters,
    start,
    turn,
    panel,
    answerAll,
    received,
    waiting,
    person,
  };
}

test('what was written offline arrives after the next start, once, and is answered', async () => {
  const { backend, network, letters, start, turn, panel, answerAll, received, waiting } = phone();
  network.isThere = false;
  const written = message('  The dial\n sticks ', { images: [image, image, image, image] });
  expect(await start().submit(written)).toBe('queued');
  expect(waiting()).toHaveLength(1);
  network.isThere = true;
  turn('feedback', 'lost');
  await start().flush();
  // The backend has the message, but its answer was lost, so the record still waits under its op_
  // id.
  expect([await received(), waiting()]).toMatchObject([1, [expect.stringContaining('op_')]]);
  await start().flush();
  // The next start empties the queue and the count stays at 1, so trying again makes no second
  // message.
  expect([await received(), waiting()]).toEqual([1, []]);
  // Four pictures were written, and three arrive.
  expect((await panel()).match(/<img/g)).toHaveLength(3);

  turn('feedback', 'well');
  turn('repliesAre', 'oneDamaged');
  await answerAll('Oil it.');
  const next = start();
  expect(await next.pollReplies()).toBe(1);
  // The outer blanks of the text are cut, while the line break inside stays.
  expect(letters).toMatchObject([
    { text: 'The dial\n sticks', reply: 'Oil it.', repliedAtMs: backend.time.nowMs },
  ]);
  // The first answer is often that they look into it.
  backend.time.nowMs += 179 * msPerDay;
  // At 179 days the message is still within the 180 for which its reply token is used, although
  // its record is closed by now.
  await answerAll('Or turn it by its edge.');
  await next.pollReplies();
  expect(letters[1]).toMatchObject({ reply: 'Or turn it by its edge.' });
  // This makes 179 + 1 = 180 days. The age must be below 180, so no token is left, and a guest
  // without tokens causes no request at all.
  backend.time.nowMs += msPerDay;
  network.asked.length = 0;
  expect(await next.pollReplies()).toBe(0);
  expect(network.asked).toEqual([]);
});

test('of many messages, those without an answer are asked about first', async () => {
  const { start, preferences, answerAll, letters } = phone();
  await start().submit(message('Hello'));
  const key = 'tessavel_feedback_sent';
  const [open] = preferences.get(key) as readonly string[];
  const answered = (place: number) =>
    JSON.stringify({ ...JSON.parse(open!), replyToken: `${place}`, closed: true });
  // The open record is the oldest of 21, and a poll asks about 20 at most. Newest first would put
  // it in place 21 and cut it off; sorting open ones before closed ones brings it to the front.
  await preferences.set(key, [open!, ...Array.from({ length: 20 }, (_, place) => answered(place))]);
  await answerAll('Thanks');
  await start().pollReplies();
  expect(letters).toMatchObject([{ text: 'Hello' }]);
});

test('what one person wrote never goes out in the name of the next', async () => {
  const { network, start } = phone();
  network.isThere = false;
  await start('lin').submit(message('of Lin'));
  await start().submit(message('of a guest'));
  network.isThere = true;
  // The failed attempts have left their keys here, Lin's among them, so only those of the flush
  // may count below.
  network.keys.length = 0;
  await start('maria').flush();
  expect(network.keys).toEqual([undefined, 'Bearer maria']);
});

test('an answer is for who wrote the message, and for who asks if nobody here did', async () => {
  const { start, answerAll, letters, preferences, person } = phone();
  // These need accounts that the backend knows, because their answers are also asked for by
  // session token.
  const [lin, maria] = [person('lin'), person('maria')];
  await start(lin).submit(message('of Lin'));
  await start().submit(message('of a guest'));
  await answerAll('Thanks');
  // Maria's poll carries the reply tokens kept on this phone, so it brings both answers. Each goes
  // to the writer named in the sent record, not to Maria.
  await start(maria).pollReplies();
  const ofGuest = { text: 'of a guest', accountId: undefined };
  expect(letters).toMatchObject([ofGuest, { text: 'of Lin', accountId: lin }]);
  // Without sent records there are no reply tokens, and only Lin's session can bring an answer. No
  // record names a writer any more, so it goes to the account that asks.
  await preferences.remove('tessavel_feedback_sent');
  await start(lin).pollReplies();
  expect(letters.slice(2)).toMatchObject([{ text: 'of Lin', accountId: lin }]);
});

test('an answer from days to come is one of now, and the next ones arrive as well', async () => {
  const { backend, start, answerAll, letters, preferences, person } = phone();
  const lin = person('lin');
  const now = backend.time.nowMs;
  await start(lin).submit(message('first'));
  // The answer is given at a time far ahead, and the clock then goes back before the poll, which
  // lowers the reply's time to now.
  backend.time.nowMs = now * 1000;
  await answerAll('From afar');
  backend.time.nowMs = now;
  await start(lin).pollReplies();
  expect(letters).toMatchObject([{ reply: 'From afar', repliedAtMs: now }]);

  // What an earlier version kept of such a time counts no more.
  await preferences.set(`tessavel_feedback_replies_since_${lin}`, now * 1000);
  // With the sent record gone, the answer can come only through the account. The stored time lies
  // ahead of now and is ignored, so the poll asks without a lower bound and finds it.
  await preferences.remove('tessavel_feedback_sent');
  expect(await start(lin).pollReplies()).toBe(1);
});

test('with an account goes what was written with it, sent or waiting', async () => {
  const { start, network, preferences, files, answerAll, person } = phone();
  const lin = person('lin');
  await start().submit(message('of a guest'));
  await start(lin).submit(message('of Lin'));
  await answerAll('Thanks');
  // Stores the time of Lin's latest answer, one more entry that has to go with the account.
  await start(lin).pollReplies();
  network.isThere = false;
  await start(lin).submit(message('of Lin', { images: [image] }));
  await start().submit(message('of a guest'));
  await keepFeedbackDraft(preferences, { accountId: lin, text: 'of Lin', contact: '' });
  await forgetWriter({ preferences, files }, lin);
  const ofGuest = [expect.stringContaining('of a guest')];
  // Two keys remain, the sent and the waiting messages, each with just the guest's record. Lin's
  // draft and reply time have lost their keys.
  expect(preferences.keys().map((key) => preferences.get(key))).toEqual([ofGuest, ofGuest]);
  expect(await files.list('/documents/feedback_outbox')).toEqual([]);
});

test('a start meets a submission that is under way', async () => {
  const { start, network, received, preferences } = phone();
  const feedback = start();
  const flushes: Promise<void>[] = [];
  // Each stored change starts a flush, so flushes run in the middle of the submission. They must
  // not send the message a second time.
  preferences.changes.listen(() => flushes.push(feedback.flush()));
  expect(await feedback.submit(message('Hello'))).toBe('sent');
  await Promise.all(flushes);
  expect(network.asked).toHaveLength(1);
  expect(await received()).toBe(1);
  expect(preferences.get('tessavel_feedback_sent')).toHaveLength(1);
});

test.each([
  ['refused', 'rejected'],
  ['overTheDailyLimit', 'rateLimited'],
])('what is %s leaves nothing behind', async (answer, status) => {
  const { start, turn, waiting, files } = phone();
  turn('feedbackIs', answer);
  const remove = vi.spyOn(files, 'removeFolder');
  expect(await start().submit(message('Hello', { images: [image] }))).toBe(status);
  expect(waiting()).toEqual([]);
  // A final refusal removes the picture folder as well as the record, and does so once.
  expect(remove).toHaveBeenCalledOnce();
});

test('nothing is asked before the message is stored', async () => {
  const { start, preferences, network, files, waiting } = phone();
  // The store reports a failed write by giving false, not by throwing, and submit has to turn that
  // into an error.
  vi.spyOn(preferences, 'set').mockResolvedValue(false);
  await expect(start().submit(message('Hello', { images: [image] }))).rejects.toThrow('full');
  vi.spyOn(files, 'write').mockRejectedValue(new Error('full'));
  await expect(start().submit(message('Hello', { images: [image] }))).rejects.toThrow('full');
  expect([network.asked, waiting()]).toEqual([[], []]);
});

test('a message has up to 4000 characters', async () => {
  const { start, received } = phone();
  // The blanks around the text don't count: 4002 characters become 4000, which is just allowed.
  expect(await start().submit(message(` ${'a'.repeat(4000)} `))).toBe('sent');
  expect(await start().submit(message('a'.repeat(4001)))).toBe('rejected');
  // Nothing but white space counts as empty.
  expect(await start().submit(message(' \n '))).toBe('rejected');
  expect(await received()).toBe(1);
});
