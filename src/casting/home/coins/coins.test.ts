/*
 * Checks the coins in two stages: first the shake detector alone, fed samples whose times are made
 * up, then the whole home screen, opened through a fixture. On the home screen a test sends
 * movements or presses the button, lets time go by with `pass`, and reads the stored lines, the
 * footer and the opened signs. The waits are matched to the length of a throw and of the final
 * timeline, so changing those times can break the tests. These tests share one fixture variable
 * and the reduced motion flag, which are reset after each of them.
 */
import { afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { reducedMotion } from '#ui/motion/reduced-motion.ts';
import { type HomeFixture, openHome } from '../home.fixture.ts';
import { coinFooterOf } from './coin-footer.ts';
import { CoinShakeDetector } from './coin-shake-detector.ts';

describe('the shake detector', () => {
  /** What it tells of samples that come every 20 ms; each entry is a strength in g and a duration. */
  function tell(...movement: readonly (readonly [g: number, ms: number])[]) {
    // Strengths and throws go into one list, so the order in which they were told is checked too.
    const told: (number | 'throw')[] = [];
    const detector = new CoinShakeDetector({
      onShake: (strength) => told.push(Number(strength.toFixed(2))),
      onGesture: () => told.push('throw'),
    });
    let nowMs = 0;
    for (const [g, ms] of movement) {
      // The clock runs on from one entry to the next, and the end is left out: 60 ms from 0 gives
      // samples at 0, 20 and 40, and the next entry starts at 60.
      for (const end = nowMs + ms; nowMs < end; nowMs += 20) detector.onSample(g, 0, 0, nowMs);
    }
    return { told, detector };
  }

  // The first two cases differ by one sample. Both have their last strong sample at 200 ms and are
  // still from 220 ms on; the throw comes with the sample at 500 ms, which the shorter case,
  // ending at 480 ms, lacks.
  test.each([
    [
      'two shakes and stillness',
      [
        [1.2, 60],
        [0, 100],
        [1.2, 60],
        [0, 300],
      ],
      [0.18, 0.18, 'throw'],
    ],
    [
      'two shakes, not yet still',
      [
        [1.2, 60],
        [0, 100],
        [1.2, 60],
        [0, 280],
      ],
      [0.18, 0.18],
    ],
    [
      'one hard shake',
      [
        [2.3, 60],
        [0, 20],
      ],
      [0.82, 'throw'],
    ],
    [
      'one shake only',
      [
        [1.5, 60],
        [0, 1300],
      ],
      [0.35],
    ],
    [
      'a trembling hand',
      [
        [0.8, 500],
        [0, 500],
      ],
      [],
    ],
    [
      'a shake too soon after another',
      [
        [1.2, 40],
        [0, 40],
        [1.2, 40],
        [0, 100],
      ],
      [0.18],
    ],
    [
      'a hand that trembles between',
      [
        [1.2, 60],
        [0, 100],
        [1.2, 60],
        [0.6, 300],
        [0, 260],
      ],
      [0.18, 0.18],
    ],
  ] as const)('%s', (_, movement, expected) => {
    expect(tell(...movement).told).toEqual(expected);
  });

  // Two hard samples follow the resume, at 60 and 300 ms, but one strength is expected: the first
  // comes before any still sample, the second after the one at 80 ms.
  test('hears nothing while coins fly, and after that waits for stillness', () => {
    const { told, detector } = tell();
    const feed = (g: number, ms: number) => detector.onSample(g, 0, 0, ms);
    detector.pause();
    for (const ms of [0, 20, 40]) feed(3, ms);
    detector.resumeAfterThrow();
    for (const [g, ms] of [
      [3, 60],
      [0, 80],
      [3, 300],
      [0, 320],
    ] as const)
      feed(g, ms);
    expect(told).toEqual([1, 'throw']);
  });
});

describe('on the home screen', () => {
  beforeAll(ensureTimeZoneDatabase);

  let fixture: HomeFixture;
  afterEach(async () => {
    await fixture.close();
    reducedMotion.value = false;
  });

  /** The coins' page is open; every coin falls on the side that chance says. */
  async function openCoins(chance = () => 0): Promise<void> {
    // A chance of 0 makes each coin count 3, so a throw gives a 9 unless a test passes its own
    // chance.
    fixture = await openHome({ parts: { chance } });
    fixture.home.chooseCastMethod('coins');
    await fixture.pass(600);
  }

  async function shakeHard(): Promise<void> {
    // One hard peak between two still samples is enough for a throw, as in the detector's case of
    // one hard shake.
    for (const g of [0, 2.4, 0]) {
      fixture.motion.send(g);
      await fixture.pass(20);
    }
  }

  const lines = () => fixture.home.now.castInput.coins;
  const footer = () => coinFooterOf(fixture.home.now, fixture.home.panel.stepTracker.value.value);

  test.each([false, true])(
    'six shakes build the lines, and the sign opens by itself',
    async (still) => {
      // Three draws make a line: three times 0 gives 9, three times 0.9 gives 6.
      const sides = [0, 0, 0, 0.9, 0.9, 0.9];
      let thrown = 0;
      reducedMotion.value = still;
      await openCoins(() => sides[thrown++ % 6]!);
      // Whatever was drawn while the screen opened is forgotten, so the first coin thrown takes
      // the first side.
      thrown = 0;
      for (const count of [1, 2, 3, 4, 5, 6]) {
        await shakeHard();
        expect(lines()).toHaveLength(count);
        expect(fixture.home.now.coinsInHand).toBe(true);
        // 1400 ms outlast a flight of 1250 ms, so the next shake finds the coins landed. The sixth
        // throw gets no such wait, because the footer is read while it is in the air.
        if (count < 6) await fixture.pass(1400);
      }
      expect(lines()).toEqual([9, 6, 9, 6, 9, 6]);
      expect(footer()).toBe('sixthInAir');
      // Long enough for both forms: 1250 ms of flight and 2260 ms up to the cast, or 150 and 540
      // ms with reduced motion.
      await fixture.pass(5000);
      expect(fixture.opened.map((sign) => sign.content.transition)).toEqual(['既济 之 未济']);
      expect(fixture.motion.isHeard).toBe(false);
      await fixture.closeSign();

      fixture.home.openMethodPage();
      await fixture.pass(600);
      expect([footer(), lines().length]).toEqual(['open', 6]);
      expect(fixture.home.tryStartCast()).toBe(false);
      fixture.home.openCoinsResult();
      expect(fixture.opened).toHaveLength(2);
      await fixture.closeSign();

      fixture.home.openMethodPage();
      await fixture.pass(600);
      fixture.home.coins.rerollCoins();
      await fixture.pass(600);
      expect([footer(), lines()]).toEqual(['toss', []]);
      await shakeHard();
      expect(lines()).toHaveLength(1);
    },
  );

  // The second press, at 100 ms, cancels the timer of the first and throws 300 ms later, at 400
  // ms. The third comes at 1100 ms, while that throw still flies until 1650 ms, and is ignored.
  test('the button throws as a shake does, once for two quick taps', async () => {
    await openCoins();
    expect(footer()).toBe('toss');
    fixture.home.coins.tossNextLine();
    await fixture.pass(100);
    fixture.home.coins.tossNextLine();
    await fixture.pass(1000);
    expect(lines()).toEqual([9]);
    fixture.home.coins.tossNextLine();
    expect(lines()).toEqual([9]);
  });

  test('coins put back on their last flight wait to be cast', async () => {
    await openCoins();
    for (const _ of [1, 2, 3, 4, 5, 6]) {
      // The wait stands before the shake here, so that the sixth throw is still flying when the
      // panel collapses.
      await fixture.pass(1400);
      await shakeHard();
    }
    fixture.home.collapsePanel();
    await fixture.pass(6000);
    expect([fixture.opened.length, fixture.home.now.coinPhase]).toEqual([0, 'done']);
    fixture.home.openMethodPage();
    await fixture.pass(600);
    expect(footer()).toBe('cast');
    expect(fixture.home.tryStartCast({ withCue: true })).toBe(true);
    await fixture.pass(1000);
    expect(fixture.opened).toHaveLength(1);
  });

  test('a failed cast leaves six lines that can be cast again', async () => {
    await openCoins();
    const { readings } = fixture.services;
    const keep = readings.current.restoreSignEntry;
    vi.spyOn(console, 'warn').mockImplementationOnce(() => {});
    readings.current.restoreSignEntry = () => Promise.reject(new Error('The storage is full'));
    for (const _ of [1, 2, 3, 4, 5, 6]) {
      await shakeHard();
      await fixture.pass(1400);
    }
    await fixture.pass(5000);
    // The real function is put back before the checks, so the replaced one is gone even if a check
    // fails.
    readings.current.restoreSignEntry = keep;
    expect([fixture.opened.length, lines().length]).toEqual([0, 6]);
    expect([fixture.home.now.mode, footer()]).toEqual(['method', 'cast']);
  });

  test('nobody is told to shake a phone that may not tell of it', async () => {
    fixture = await openHome();
    // The refusal has to be in place before the method is chosen, since choosing the coins asks
    // for access; hence no openCoins here.
    vi.spyOn(fixture.motion, 'requestAccess').mockResolvedValue(false);
    const { shaking } = fixture.home.coins;
    expect(shaking.isHintVisible).toBe(true);
    fixture.home.chooseCastMethod('coins');
    await fixture.pass(600);
    expect(shaking.isHintVisible).toBe(false);
  });

  test('the phone is heard only where coins can be thrown', async () => {
    await openCoins();
    const { home, motion, lifecycle, pass } = fixture;
    expect([motion.isHeard, motion.calls]).toEqual([true, ['ask']]);
    await shakeHard();
    // The pause comes while the coins fly, so both the listening and the coins in the hand must
    // end at once, with no time passed.
    lifecycle.state.value = 'paused';
    expect([motion.isHeard, home.now.coinsInHand]).toEqual([false, false]);
    lifecycle.state.value = 'resumed';
    await pass(1500);
    expect(motion.isHeard).toBe(true);
    home.chooseCastMethod('numbers');
    expect(motion.isHeard).toBe(false);
  });
});
