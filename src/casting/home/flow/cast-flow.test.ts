/*
 * Drives a whole home screen from chosen method to opened sign, and checks what was asked for,
 * kept, shown and logged. A test opens its own fixture, usually sets a method and its input
 * through prepare, and starts the cast by button, pill or plate. Nothing moves on until
 * fixture.pass lets time run, so the milliseconds passed decide at which stage of a cast the next
 * step falls. The outcome is then read from the opened signs, the kept readings and the state of
 * the home screen.
 */
import { afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { setTrueSolarTime } from '#place/location/solar-observer.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { natalEntry } from '#store/birth/natal-entry.ts';
import { toasts } from '#ui/sheets/toast.ts';
import { type HomeFixture, openHome } from '../home.fixture.ts';
import type { CastInput } from '../state/cast-input.ts';
import { isMethodPageOpen } from '../state/home-view.ts';

beforeAll(ensureTimeZoneDatabase);

/**
 * Shared by the helpers below, so a test must assign it before it calls prepare or lastRequest;
 * afterEach closes whatever stands here.
 */
let fixture: HomeFixture;
afterEach(() => fixture.close());

/** The keys of the messages on screen. */
const told = () =>
  toasts.value.map(({ message }) =>
    typeof message === 'string' ? message : message(((key: string) => key) as never),
  );

/**
 * The method is chosen first and gets 500 ms before the input is merged in. Tests that count on an
 * exact time must reckon with that half second.
 */
async function prepare(method: string, input: Partial<CastInput> = {}): Promise<void> {
  fixture.home.chooseCastMethod(method);
  await fixture.pass(500);
  fixture.home.inputs.update(input);
}

/**
 * Reads the request out of the latest opened sign, so it still answers after that sign was closed,
 * but throws while none has been opened.
 */
const lastRequest = () => fixture.opened.at(-1)!.input;

// Only coins and numbers name a transition, since the others also depend on a seed. Coins count
// from the bottom line: 7 8 7 below is 离 and 8 7 9 above is 巽, which makes 家人; the 9 on top
// changes and gives 既济. Of the numbers, 8 is 坤 above, 9 less 8 is 乾 below, which makes 泰, and 7
// less 6 changes the first line, giving 升.
test.each<[string, Partial<CastInput>, string?]>([
  ['time', {}],
  ['text', { question: '今天去哪里？' }],
  ['daily', {}],
  ['coins', { coins: [7, 8, 7, 8, 7, 9] }, '家人 之 既济'],
  ['numbers', { numbers: [8, 9, 7] }, '泰 之 升'],
])('%s: what was put in becomes a kept sign that opens', async (method, input, transition) => {
  fixture = await openHome();
  await prepare(method, input);
  expect(fixture.home.tryStartCast({ withCue: true })).toBe(true);
  await fixture.pass(1000);
  const [sign] = fixture.opened;
  expect(sign!.input.methodKind).toBe(method);
  if (transition) expect(sign!.content.transition).toBe(transition);
  const { readings } = fixture.services;
  expect(readings.current.shelfSigns.map(({ id }) => id)).toEqual([sign!.id]);
  expect(fixture.steps()).toContain(`${method} draw_sign`);

  // Until here the sign lies open and resultOpening is true; closing it is what brings the screen
  // back.
  await fixture.closeSign();
  expect(fixture.home.now).toMatchObject({ busy: false, resultOpening: false, mode: 'today' });
  // The card of the day is set while the cast tidies up, and has to outlast the closing of the
  // sign.
  expect(fixture.home.now.guidance.todaySign?.id).toBe(sign!.id);
});

// Each row gets the same question and coins, but only text passes its question on to the layer:
// birth and question make 2, birth alone makes 1, neither makes 0. Coins aren't seeded, so they
// carry no star and no layer at all.
test.each([
  ['time', 1990, 1, 1],
  ['text', 1990, 1, 2],
  ['daily', 1990, 1, 1],
  ['coins', 1990, undefined, undefined],
  // The calendar can make nothing of this one.
  ['time', 1899, undefined, 0],
])('%s: a birth in %i has its part in the sign, or none', async (method, year, star, layer) => {
  fixture = await openHome();
  await fixture.services.natal.setEntry(natalEntry({ year }));
  await prepare(method, { question: '今天去哪里？', coins: [7, 8, 7, 8, 7, 9] });
  fixture.home.tryStartCast();
  await fixture.pass(1000);
  const { natalStar, layer: ownLayer } = lastRequest();
  expect([natalStar, ownLayer]).toEqual([star, layer]);
});

test.each([
  [0, '升 之 蛊'],
  [0.004, '益 之 家人'],
])(
  'the plate casts what comes to rest under its pointer, from wherever it began',
  async (chance, transition) => {
    // A constant chance makes the throw repeatable. The two rows differ by 0.004, which is already
    // enough for another transition.
    fixture = await openHome({ parts: { chance: () => chance } });
    await prepare('dial');
    fixture.home.core.dial.keyboardCommit();
    await fixture.pass(1000);
    expect(fixture.opened[0]!.content.transition).toBe(transition);
  },
);

/** Tells for which day the card was. */
async function castAndClose(): Promise<string> {
  fixture.home.startCastFromPill();
  await fixture.pass(3000);
  await fixture.closeSign();
  return lastRequest().anchorDate;
}

async function castByNumbers(): Promise<string> {
  // The new method must drop the hour chosen under the old one, so this card bears the day of the
  // clock.
  await prepare('numbers', { numbers: [1, 2, 3] });
  return castAndClose();
}

async function waitForTomorrow(): Promise<void> {
  // Casts nothing and returns nothing, hence the undefined in the table; the day alone must undo
  // the choice.
  fixture.home.collapsePanel();
  await fixture.pass(24 * 3_600_000);
}

// The two dates are that of the card cast during the step, if there is one, and that of the card
// after it. Only the first row casts while the chosen hour still counts, so only there is
// 2025-01-01 expected.
test.each([
  ['its card is kept', castAndClose, '2025-01-01', '2026-03-10'],
  ['another method is chosen', castByNumbers, '2026-03-10', '2026-03-10'],
  ['another day has begun', waitForTomorrow, undefined, '2026-03-11'],
])('an hour that was chosen counts no more once %s', async (_, happens, itsDay, nextDay) => {
  fixture = await openHome();
  await prepare('time');
  fixture.home.inputs.chooseCastTime({ year: 2025, month: 1, day: 1 }, 6);
  expect(await happens()).toBe(itsDay);
  // The moment shown has to follow the clock again before the next cast, not just because of it.
  expect(Date.now() - fixture.home.now.momentSnapshot.instantMs).toBeLessThan(60_000);
  await prepare('time');
  expect(await castAndClose()).toBe(nextDay);
});

test('a thing seen in the north is cast with the direction of the compass', async () => {
  fixture = await openHome();
  await prepare('observed', { objectNumber: 3 });
  // Two readings, 3 and 4 degrees, have to come out as a facing of 3.5. North is 坎, number 6, and
  // goes below; object 3 is 离 and goes above, which makes 未济.
  fixture.compass.send({ magnetic: 3, accuracy: 5 });
  await fixture.pass(100);
  fixture.compass.send({ magnetic: 4, accuracy: 5 });
  fixture.home.startCastFromPill();
  await fixture.pass(3000);
  expect(fixture.opened[0]!.reading.primary.name).toBe('未济');
  expect(lastRequest()).toMatchObject({
    directionTrigram: 6,
    facing: expect.closeTo(3.5),
    facingReference: 'magnetic_north',
    facingSource: 'device',
  });
  // After the cast the compass is let go and the object is cleared, so the next observation starts
  // from nothing.
  expect(fixture.compass.isHeard).toBe(false);
  expect(fixture.home.now.castInput).toMatchObject({ objectNumber: 0 });
});

test.each(['turns away', 'puts the phone beside a magnet'])(
  'what counts is the direction at the press, though one then %s',
  async (then) => {
    fixture = await openHome();
    await prepare('observed', { objectNumber: 3 });
    fixture.compass.send({ magnetic: 3, accuracy: 5 });
    await fixture.pass(100);
    fixture.home.startCastFromPill();
    await fixture.pass(100);
    // Either the heading swings to 90 degrees, or a reading arrives with a poor accuracy and no
    // heading. Both come 100 ms after the press and must leave the trigram of the north in place.
    fixture.compass.send(then === 'turns away' ? { magnetic: 90, accuracy: 5 } : { accuracy: 90 });
    await fixture.pass(3000);
    expect(fixture.opened[0]!.reading.primary.name).toBe('未济');
  },
);

test('a question written over midnight becomes a sign, and so does the next one', async () => {
  // 22:59 UTC is 23:59 in Berlin, so the two minutes that pass below lead from 10 to 11 March with
  // the question already written.
  fixture = await openHome({ nowMs: Date.parse('2026-03-10T22:59Z') });
  await prepare('text', { question: 'Where to?' });
  await fixture.pass(120_000);
  fixture.home.startCastFromPill();
  await fixture.pass(3000);
  expect(lastRequest()).toMatchObject({ question: 'Where to?', anchorDate: '2026-03-11' });
  await fixture.closeSign();
  await prepare('text', { question: 'And then?' });
  fixture.home.startCastFromPill();
  await fixture.pass(3000);
  expect(lastRequest().question).toBe('And then?');
  expect(fixture.home.now.castInput.question).toBe('');
});

test('a cast that waits for the plate goes on though the day turns', async () => {
  fixture = await openHome({ nowMs: Date.parse('2026-03-10T22:59:40Z') });
  await prepare('numbers', { numbers: [8, 9, 7] });
  // Counted from the clock as it stands, because prepare has used up half a second. This stops 100
  // ms before midnight in Berlin, and the 200 ms after the press then cross it while the cast is
  // waiting.
  await fixture.pass(Date.parse('2026-03-10T22:59:59.900Z') - Date.now());
  fixture.home.startCastFromPill();
  await fixture.pass(200);
  fixture.home.refreshDialSign();
  await fixture.pass(3000);
  expect(fixture.opened[0]!.content.transition).toBe('泰 之 升');
});

test('two quick presses make one sign', async () => {
  fixture = await openHome();
  await prepare('numbers', { numbers: [1, 2, 3] });
  // Both calls run without a pause between them. The second is refused because castCurrentMethod
  // sets busy before its first await; were busy set later, both would pass the gate.
  expect([fixture.home.tryStartCast(), fixture.home.tryStartCast()]).toEqual([true, false]);
  await fixture.pass(1000);
  // By now busy is over, and it is the open sign that refuses the press.
  expect(fixture.home.tryStartCast()).toBe(false);
  expect(fixture.services.readings.current.storedSigns).toHaveLength(1);
});

test('the second daily draw of a day opens the page with the first', async () => {
  fixture = await openHome();
  await prepare('daily');
  fixture.home.tryStartCast();
  await fixture.pass(1000);
  await fixture.closeSign();
  expect(fixture.home.core.dial.config.methodKey).toBe('daily');
  // The gate finds the day covered, logs the blocked attempt in a new session and opens the page
  // instead of casting.
  fixture.home.core.dial.keyboardCommit();
  await fixture.pass(1000);
  expect(fixture.opened).toHaveLength(1);
  expect(fixture.home.now.detailKey).toBe('method:daily');
  expect(fixture.home.dailyHistory().today?.id).toBe(fixture.opened[0]!.id);
  expect(fixture.steps().at(-1)).toBe('daily blocked already_cast');
});

test('a cast that could not be kept keeps its question, and one more press makes one sign', async () => {
  fixture = await openHome();
  const { readings } = fixture.services;
  await prepare('text', { question: 'Where to?' });
  // Only the first call rejects; the second reaches the real method, so the retry really stores
  // its sign.
  const keep = vi
    .spyOn(readings.current, 'restoreSignEntry')
    .mockRejectedValueOnce(new Error('The storage is full'));
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  fixture.home.startCastFromPill();
  await fixture.pass(1500);
  expect(told()).toEqual(['castFailedRetry']);
  expect(fixture.home.now).toMatchObject({ busy: false, castInput: { question: 'Where to?' } });
  // Input is cleared only after the sign is kept, which is why the question above is still there
  // while nothing was stored or opened.
  expect([fixture.opened, readings.current.storedSigns]).toEqual([[], []]);

  expect(isMethodPageOpen(fixture.home.now)).toBe(true);
  fixture.home.startCastFromPill();
  await fixture.pass(3000);
  expect(keep).toHaveBeenCalledTimes(2);
  expect([readings.current.storedSigns.length, fixture.opened.length]).toEqual([1, 1]);
  expect(fixture.home.now.castInput.question).toBe('');
  // The failed attempt and the retry belong to one flow, so every logged entry for text must share
  // a single flow_id.
  const flows = fixture.log.filter(({ cast_method }) => cast_method === 'text');
  expect(new Set(flows.map(({ flow_id }) => flow_id)).size).toBe(1);
  expect(fixture.steps().slice(-3)).toEqual([
    'text open',
    'text fail compute_error',
    'text draw_sign',
  ]);
});

test('once the sign is kept it opens, whatever fails after that', async () => {
  // Throws after the sign has been stored. The flow may only warn then: a failure message would
  // invite a second cast, and that would be another sign.
  const onSignKept = vi.fn(() => {
    throw new Error('No reminders');
  });
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  fixture = await openHome({ parts: { onSignKept } });
  fixture.home.tryStartCast();
  await fixture.pass(1000);
  expect(onSignKept).toHaveBeenCalledOnce();
  expect([fixture.opened.length, told()]).toEqual([1, []]);
});

test('the screen that closes while its panel goes down casts nothing, and lets prompts go', async () => {
  const holds = { acquireHold: vi.fn(), releaseHold: vi.fn() };
  fixture = await openHome({ parts: { holds } });
  await prepare('numbers', { numbers: [1, 2, 3] });
  fixture.home.tryStartCast();
  // The method page is open, so the cast first lowers the panel and waits 320 + 60 ms. Leaving
  // after 100 ms falls into that wait, before a sign is computed, and the hold must be released
  // all the same.
  await fixture.pass(100);
  fixture.leave();
  await fixture.pass(2000);
  expect(fixture.services.readings.current.storedSigns).toEqual([]);
  expect(holds.acquireHold).toHaveBeenCalledWith('home_cast');
  expect(holds.releaseHold).toHaveBeenCalledWith('home_cast');
});

test('a sign whose view fails to open leaves a plate that casts', async () => {
  // Fails once; later calls return undefined, which counts as a sign closed at once. If the
  // failure left resultOpening set, the gate would refuse the second round.
  const openSignViewer = vi.fn().mockRejectedValueOnce(new Error('No network for its page'));
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
  fixture = await openHome({ parts: { openSignViewer } });
  for (const casts of [1, 2]) {
    fixture.home.core.dial.keyboardCommit();
    await fixture.pass(1500);
    expect(fixture.services.readings.current.storedSigns).toHaveLength(casts);
  }
});

test.each([
  ['taps "Cast"', ({ home }: HomeFixture) => home.followGuidance()],
  ['holds the plate', ({ home }: HomeFixture) => home.dial.pressDown({ atMs: 0, onHub: true })],
])('who %s once more as soon as the sign has closed gets another', async (_, castAgain) => {
  let close = () => {};
  const openSignViewer = () =>
    new Promise<void>((resolve) => {
      close = resolve;
    });
  fixture = await openHome({ parts: { openSignViewer } });
  fixture.home.followGuidance();
  await fixture.pass(3000);
  close();
  // The first sign is closed, but its return takes 320 ms, during which resultOpening still holds.
  // A press after 50 ms has to end that return early or it would be refused.
  await fixture.pass(50);
  castAgain(fixture);
  await fixture.pass(3000);
  expect(fixture.services.readings.current.storedSigns).toHaveLength(2);
  // The second sign is never closed here. The first one's return runs out in the meantime and must
  // not clear the state that now belongs to the second.
  expect(fixture.home.now.resultOpening).toBe(true);
});

test('the sign belongs to whoever has cast it', async () => {
  fixture = await openHome();
  const { settings, readings } = fixture.services;
  await prepare('numbers', { numbers: [1, 2, 3] });
  fixture.home.tryStartCast();
  // The scope changes while the cast is under way. The flow took hold of the readings before its
  // first wait, so the sign still goes to the guest.
  settings.setCurrentScope('somebody-else');
  await fixture.pass(1000);
  expect(readings.ofScope('guest').storedSigns).toHaveLength(1);
  expect(readings.ofScope('somebody-else').storedSigns).toHaveLength(0);
});

describe('the request', () => {
  test('follows the Sun over the place of the device, but not for another time', async () => {
    fixture = await openHome();
    // The place is held in hundredths of a degree: 1158 is 11.58° east, 3.42° short of the
    // meridian at 15°, and at four minutes a degree that makes 13.7 minutes.
    fixture.position.answer = 'granted';
    await setTrueSolarTime(fixture.services.settings, true);
    fixture.home.tryStartCast();
    await fixture.pass(1500);
    expect(lastRequest()).toMatchObject({
      clockPolicy: 'apparent_solar',
      observerLatE2: 4814,
      observerLonE2: 1158,
      observerSource: 'device',
      eotVersion: 'eot-meeus/1',
    });
    // Munich lies 13.7 minutes west of its clock's meridian; in March a sundial is 10 late.
    expect(lastRequest().solarDeltaSeconds! / 60).toBeCloseTo(-24, 0);
    await fixture.closeSign();

    // On this day the clocks in Berlin jump from 02:00 to 03:00, so half of the 丑 hour doesn't
    // exist. A chosen time also keeps the civil clock, though solar time is still switched on.
    fixture.home.inputs.chooseCastTime({ year: 2026, month: 3, day: 29 }, 1);
    fixture.home.tryStartCast();
    await fixture.pass(1500);
    expect(lastRequest()).toMatchObject({ clockPolicy: 'civil' });
    expect(fixture.opened.at(-1)!.calendar.pillars.hourPair.name.at(-1)).toBe('丑');
  });

  test('of a daily draw is for today, whatever time is chosen', async () => {
    // 23:30 UTC on 10 March is already 00:30 on the 11th in Berlin; the draw takes its day from
    // the home time zone.
    fixture = await openHome({ nowMs: Date.UTC(2026, 2, 10, 23, 30) });
    fixture.home.inputs.chooseCastTime({ year: 2027, month: 1, day: 1 }, 6);
    await prepare('daily');
    fixture.home.tryStartCast();
    await fixture.pass(1000);
    expect(lastRequest()).toMatchObject({
      rule: 'daily-seed/2',
      anchorDate: '2026-03-11',
      homeTimezone: 'Europe/Berlin',
    });
  });

  test('says what was chosen on the panel, and gives the same sign when computed anew', async () => {
    fixture = await openHome();
    fixture.home.inputs.choosePlace({ label: 'Isar', kind: 'manual', near: false });
    fixture.home.inputs.chooseCompanion('朋友');
    await fixture.home.inputs.chooseScene('travel');
    fixture.home.tryStartCast();
    await fixture.pass(1000);
    expect(lastRequest()).toMatchObject({
      place: 'Isar',
      companion: '朋友',
      scene: 'travel',
      conditions: ['outdoor'],
    });
    // The request has to survive the way through JSON with everything the sign depends on, or the
    // id computed from it would differ.
    const again = SignEngine.fromJson(SignEngine.toJson(lastRequest()), fixture.device);
    expect(SignEngine.compute(again).id).toBe(fixture.opened[0]!.id);
  });

  test('for a date outside the calendar fails in words, and nothing is lost', async () => {
    fixture = await openHome();
    vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
    // The year is turned down as it is chosen, before any cast, so the input stays on the present
    // time.
    fixture.home.inputs.chooseCastTime({ year: 2150, month: 1, day: 1 }, 6);
    expect(told()).toEqual(['dateOutOfRange']);
    expect(fixture.home.now.castInput.timeMode).toBe('now');
  });
});
