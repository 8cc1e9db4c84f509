/*
 * Drives the dial's state without a screen: the tests press, drag, fling and use keys directly,
 * while fake timers stand in for time and animation frames. Each test opens its dial through one
 * helper, which records sound cues, commits and taps and keeps the latest values so that the cast
 * sign can be read. Two configurations cover both ways to cast, at once when the charge is full or
 * only after the plate has come to rest. The clean-up disposes of the dials and lets the last
 * frame run before real timers return.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { browserWindow } from '#platform/window.ts';
import { hexagramChangeTitle } from '#signs/tables/cast-title.ts';
import { changedLines, hexagramForLines, linesOfTrigrams } from '#signs/tables/hexagram-lines.ts';
import type { SoundService } from '#ui/sound/sound-service.ts';
import type { CastDialConfig, DialValues } from './cast-dial.ts';
import { CastDialState } from './cast-dial-state.ts';
import { valuesAtRest } from './dial-values.ts';

const fullTurn = 2 * Math.PI;
const moment: CastDialConfig = {
  methodKey: 'time',
  required: fullTurn,
  settleBeforeCommit: false,
  enabled: true,
};
/**
 * Needs 3π radians of charge, and commits only after the plate has rested for the settle time.
 */
const dialMethod: CastDialConfig = {
  methodKey: 'dial',
  required: 1.5 * fullTurn,
  settleBeforeCommit: true,
  enabled: true,
};

/**
 * Flipping the one moving line gives the second hexagram: 升 with its top line changed becomes 蛊.
 */
const signOf = ({ upper, lower, moving }: DialValues): string => {
  const lines = linesOfTrigrams(upper, lower);
  const changed = hexagramForLines(changedLines(lines, [moving]));
  return hexagramChangeTitle('zh', { primary: hexagramForLines(lines), changed });
};

const opened: CastDialState[] = [];

/**
 * What onCommit returns decides whether the cast counts as accepted; mayStart decides whether a
 * gesture may charge the plate.
 */
function openDial(config: CastDialConfig, { accepts = true, mayStart = (): boolean => true } = {}) {
  let values = valuesAtRest;
  const cues: string[] = [];
  const sound = {
    playCue: ({ name }: { name: string }) => cues.push(name),
    selectionHaptic() {},
    lightHaptic() {},
    hapticHeavy() {},
  } as unknown as SoundService;
  const onCommit = vi.fn(() => accepts);
  const onTap = vi.fn();
  const dial = new CastDialState(sound, config, {
    mayStart,
    onCommit,
    onTap,
    // Values are kept as they come, and sign() reads them only when called, so it gives the latest
    // reading.
    onValues: (next) => {
      values = next;
    },
  });
  opened.push(dial);
  return { dial, cues, onCommit, onTap, sign: () => signOf(values) };
}

/** A finger that turns the plate by an angle in small steps. */
function drag(dial: CastDialState, angle: number): void {
  // No step is longer than 0.1, well below the π / 12 between ticks, so no tick is jumped over. An
  // angle of 0.5 makes five steps. The finger stays down afterwards, so a test that needs it
  // lifted calls letGo itself.
  const steps = Math.ceil(Math.abs(angle) / 0.1);
  dial.pressDown({ atMs: 0, onHub: false });
  dial.slipAway();
  for (let step = 0; step < steps; step++) dial.dragBy(angle / steps, { speed: 3, slipped: true });
}

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  vi.useFakeTimers();
  // Frames go through setTimeout, which is faked by now, so advancing the clock also moves the
  // animations on, one frame each 16 ms.
  vi.stubGlobal('requestAnimationFrame', (call: FrameRequestCallback) =>
    setTimeout(() => call(performance.now()), 16),
  );
});
afterEach(async () => {
  // Taking the dials out while disposing of them leaves the shared list empty for the next test.
  for (const dial of opened.splice(0)) dial.dispose();
  // The frame that was asked for last must come, or the loop would wait for it in the next test.
  await pass(20);
  // This value is shared by the whole module and would carry over from the test that sets it.
  browserWindow.reducedMotion.value = false;
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

describe('the plate', () => {
  it('casts 升 之 蛊 from rest, when a key completes the charge of the dial method', async () => {
    const { dial, onCommit, sign } = openDial(dialMethod);
    dial.keyboardCommit();
    // The key fills the missing charge in one go, and the settle timer of 300 ms starts; one
    // millisecond short of that, nothing may have been cast.
    await pass(299);
    expect(onCommit).not.toHaveBeenCalled();
    await pass(2);
    expect(onCommit).toHaveBeenCalledOnce();
    expect(sign()).toBe('升 之 蛊');
  });

  it('charges clockwise, and only ticks the other way', () => {
    const { dial, cues } = openDial(moment);
    drag(dial, Math.PI / 2);
    expect(dial.progress).toBeCloseTo(0.25);
    // Drops the ticks of the way forward, so that only those of the way back are counted.
    cues.length = 0;
    drag(dial, -Math.PI / 2);
    expect(dial.progress).toBeCloseTo(0.25);
    // A quarter turn crosses about six marks of π / 12; the looser bound allows for rounding at
    // the edges.
    expect(cues.filter((cue) => cue === 'tick').length).toBeGreaterThan(4);
  });

  it('runs out after a flick without charging', async () => {
    const { dial } = openDial(moment);
    drag(dial, 0.5);
    dial.letGo({ slipped: true });
    dial.fling(8);
    const turned = dial.turn;
    await pass(4000);
    expect(dial.turn).toBeGreaterThan(turned + 2);
    // The spin reports its movement with a charge of zero, so only the 0.5 that was dragged
    // remains.
    expect(dial.charge).toBeCloseTo(0.5);
    expect(dial.spin.isAnimating).toBe(false);
  });

  it("doesn't glow on after a tap that is over before the first frame", async () => {
    const { dial } = openDial(moment);
    dial.pressDown({ atMs: 0, onHub: true });
    dial.letGo({ slipped: false });
    await pass(2000);
    expect(dial.pressGlow).toBe(0);
  });

  it('rings and casts at once when a full turn is done, and is free again after a refusal', async () => {
    const { dial, cues, onCommit } = openDial(moment, { accepts: false });
    // The extra 0.01 makes sure that the sum of many small steps reaches the full turn despite
    // rounding.
    drag(dial, fullTurn + 0.01);
    expect(onCommit).toHaveBeenCalledOnce();
    expect(cues).toContain('strike');
    // The full arc stays for 120 ms and fades in 240, so by 500 ms the charge is gone and the
    // refusal has freed the plate.
    await pass(500);
    expect([dial.charge, dial.committed]).toEqual([0, false]);
  });

  it('stays locked after a cast until the screen resets it', async () => {
    const { dial, onCommit } = openDial(moment);
    drag(dial, fullTurn + 0.01);
    await pass(500);
    // The charge was taken back by now, but the accepted cast keeps the stage committed: this drag
    // turns the plate and charges nothing.
    drag(dial, fullTurn + 0.01);
    expect(onCommit).toHaveBeenCalledOnce();
    dial.resetAfterCast();
    drag(dial, fullTurn + 0.01);
    expect(onCommit).toHaveBeenCalledTimes(2);
  });

  it.each([
    [false, 1, 6],
    [true, 0, Math.PI / 8 + 0.01],
  ])(
    'coasts to rest before the dial method casts; reduced motion: %s',
    async (reduced, least, most) => {
      browserWindow.reducedMotion.value = reduced;
      const { dial, onCommit } = openDial(dialMethod);
      drag(dial, 1.5 * fullTurn + 0.01);
      const turned = dial.turn;
      dial.letGo({ slipped: true });
      dial.fling(9);
      // Even the short glide of reduced motion takes 220 ms, and the settle time comes on top.
      await pass(150);
      expect(onCommit).not.toHaveBeenCalled();
      await pass(5000);
      expect(onCommit).toHaveBeenCalledOnce();
      expect(dial.turn - turned).toBeGreaterThan(least);
      // Reduced motion cuts the way to at most π / 8, hence that bound in the table, with 0.01 to
      // spare.
      expect(dial.turn - turned).toBeLessThan(most);
    },
  );

  it('casts within a second when its middle is held, and not when the finger slips away', async () => {
    const held = openDial(moment);
    held.dial.pressDown({ atMs: 0, onHub: true });
    await pass(1000);
    expect(held.onCommit).toHaveBeenCalledOnce();

    const slipped = openDial(moment);
    slipped.dial.pressDown({ atMs: 0, onHub: true });
    await pass(400);
    slipped.dial.slipAway();
    await pass(2000);
    expect(slipped.onCommit).not.toHaveBeenCalled();
  });

  it('still casts when a touch stopped the charged plate and was taken away by the system', async () => {
    const { dial, onCommit } = openDial(dialMethod);
    drag(dial, 1.5 * fullTurn + 0.01);
    dial.letGo({ slipped: true });
    dial.fling(9);
    await pass(200);
    // The press stops the coasting, so its arrival no longer starts the settle timer; cancelPress
    // has to start it, and 400 ms are enough for its 300.
    dial.pressDown({ atMs: 0, onHub: false });
    dial.cancelPress();
    await pass(400);
    expect(onCommit).toHaveBeenCalledOnce();
  });

  it('turns but charges nothing for a gesture that was refused', () => {
    const mayStart = vi.fn((): boolean => false);
    const { dial, onTap } = openDial(moment, { mayStart });
    drag(dial, 2);
    expect([dial.turn, dial.charge]).toEqual([expect.closeTo(2), 0]);
    // The answer holds for the whole gesture: twenty steps of dragging ask only once.
    expect(mayStart).toHaveBeenCalledOnce();
    dial.letGo({ slipped: true });
    // The refused gesture ends without a tap. This new press lies off the hub, so it asks for no
    // permission, and letting go counts as a tap.
    dial.pressDown({ atMs: 0, onHub: false });
    dial.letGo({ slipped: false });
    expect(onTap).toHaveBeenCalledOnce();
  });

  it('charges by key again once nothing speaks against it any more', () => {
    let isReady = false;
    const { dial } = openDial(moment, { mayStart: () => isReady });
    dial.rotateByKey(0.3);
    isReady = true;
    dial.rotateByKey(0.3);
    // Both keys turn the plate, but only the second charges it, because a key after a refusal asks
    // again.
    expect([dial.turn, dial.charge]).toEqual([expect.closeTo(0.6), expect.closeTo(0.3)]);
  });

  it('casts from a button, whatever a key was refused before', async () => {
    const mayStart = vi.fn((): boolean => false);
    const { dial, onCommit } = openDial(moment, { mayStart });
    dial.keyboardCommit();
    // The button opens the gate without asking mayStart, which would still say no.
    dial.spinForCast();
    await pass(1000);
    expect(onCommit).toHaveBeenCalledOnce();
  });

  it('lets the charge of one method fade when another is chosen', async () => {
    const { dial } = openDial(moment);
    drag(dial, Math.PI);
    dial.letGo({ slipped: true });
    dial.configure(dialMethod);
    // The charge of π is gone at once, while the fading arc is measured against the new method's
    // 3π, hence a third and not a half.
    expect([dial.charge, dial.shownProgress]).toEqual([0, expect.closeTo(1 / 3)]);
    // The fade takes 240 ms; after it the arc is empty and fully visible again, ready for the next
    // charge.
    await pass(300);
    expect([dial.shownProgress, dial.chargeVisibility.value]).toEqual([0, 1]);
  });
});
