/*
 * Checks the stage's layout as plain numbers, without drawing. Windows come from `windowOf`, and
 * `positionsIn` turns one into a complete set of positions in which a test overrides only what it
 * is about. One group moves a single value in small steps and compares neighbouring frames; the
 * others look at single frames for overlap, hiding and the place of a fold.
 */
import { describe, expect, it } from 'vitest';
import type { DeviceLayout } from '#ui/layout/device-layout.ts';
import { homeDialLayoutFor } from './home-dial-layout.ts';
import { stageLayoutFor } from './stage-layout.ts';
import type { StagePositions } from './stage-positions.ts';

const noEdges = { left: 0, top: 0, right: 0, bottom: 0 };
const windowOf = (
  width: number,
  height: number,
  more: Partial<DeviceLayout> = {},
): DeviceLayout => ({
  size: { width, height },
  padding: noEdges,
  displayFeatures: [],
  screen: 'unknown',
  duo: { isDuo: false, duoSource: 'none' },
  ...more,
});
const phone = windowOf(390, 844);
/**
 * The fold takes the band from 440 to 460, so the upper part of this window ends at 440 and the
 * lower one begins at 460.
 */
const tabletop = windowOf(600, 900, {
  displayFeatures: [
    {
      bounds: { left: 0, top: 440, right: 600, bottom: 460 },
      kind: 'fold',
      state: 'postureHalfOpened',
    },
  ],
});

/**
 * Fills in a stage at rest: nothing open, entrance finished, first step. The spread of `part`
 * comes last and so wins, but it does not recompute what was derived before it. A test that passes
 * its own `layout` must therefore pass matching `detentTops` too.
 */
function positionsIn(device: DeviceLayout, part: Partial<StagePositions> = {}): StagePositions {
  // Needed before the rest, as the layout itself is made for this keyboard height.
  const keyboardHeight = part.keyboardHeight ?? 0;
  const layout = homeDialLayoutFor(device, { keyboardHeight });
  const end = layout.availableHeight;
  return {
    layout,
    keyboardHeight,
    detentTops: [Math.min(layout.smallPanelTop, end - 160), 0.5 * end, 70],
    detentPosition: 0,
    stepTops: [Math.min(layout.smallPanelTop, end - 190), 0.55 * end, 110],
    stepPosition: 1,
    clampedStep: part.stepPosition ?? 1,
    stageProgress: 0,
    coinStage: 0,
    entrance: 1,
    entranceReduced: false,
    flowFade: 1,
    reducedMotion: false,
    casting: false,
    coinStageActive: false,
    shortCardSpace: false,
    placeHintHeight: 0,
    ...part,
  };
}

const steps = 600;
/**
 * With a panel key set, the step position counts; without one the layout treats the step as 0.
 */
const method = { panelKey: 'method:text' };

describe('the stage', () => {
  it.each<[string, (share: number) => Partial<StagePositions>]>([
    ['the panel rises', (share) => ({ detentPosition: 2 * share })],
    [
      'the panel rises over the keyboard',
      (share) => ({ detentPosition: 2 * share, keyboardHeight: 320 }),
    ],
    ['the keyboard comes', (share) => ({ detentPosition: 1, keyboardHeight: 330 * share })],
    [
      'the keyboard comes over an open page',
      (share) => ({ ...method, stageProgress: 1, stepPosition: 1, keyboardHeight: 330 * share }),
    ],
    ['a page opens', (share) => ({ ...method, stageProgress: share })],
    [
      'a page goes through its steps',
      (share) => ({ ...method, stageProgress: 1, stepPosition: 2 * share }),
    ],
    [
      'the coins are taken up',
      (share) => ({
        panelKey: 'method:coins',
        stageProgress: 1,
        coinStage: share,
        stepPosition: 0,
      }),
    ],
    ['the screen comes in', (share) => ({ entrance: share })],
  ])('never lets the plate jump when %s', (_, partAt) => {
    // The frame at share 0 is the first to compare with, so the loop starts at 1 and makes 600
    // comparisons, the last with share 1.
    let before = stageLayoutFor(positionsIn(phone, partAt(0)));
    for (let step = 1; step <= steps; step++) {
      const now = stageLayoutFor(positionsIn(phone, partAt(step / steps)));
      const [a, b] = [before.disc, now.disc];
      // What can't be seen may move at will.
      const seen = Math.min(a.opacity, b.opacity);
      expect(Math.abs(a.opacity - b.opacity)).toBeLessThan(0.04);
      // Weighted by the fainter of the two frames: a plate of opacity 0.1 may move nearly 40 in
      // one step, a full one less than 4. This lets it change places while it is invisible.
      expect(seen * Math.abs(a.centre.y - b.centre.y)).toBeLessThan(4);
      expect(seen * Math.abs(a.scale - b.scale)).toBeLessThan(0.02);
      expect(Math.abs(before.methodRow.opacity - now.methodRow.opacity)).toBeLessThan(0.1);
      before = now;
    }
  });

  it('shows no plate that a notice would cut', () => {
    const isHidden = (noticeHeight: number): boolean => {
      // The notice is modelled as padding at the top, which is what the layout measures the
      // plate's upper edge against.
      const small = windowOf(320, 568, { padding: { ...noEdges, top: noticeHeight } });
      const layout = homeDialLayoutFor(small, { topBlockHeight: 200 });
      const detentTops = [layout.smallPanelTop, 284, 70] as const;
      return stageLayoutFor(positionsIn(small, { layout, detentTops })).disc.hidden;
    };
    // `hidden` needs a presence of exactly 0, so a plate that is merely faint under the notice
    // would fail here.
    expect([0, 112].map(isHidden)).toEqual([false, true]);
  });

  it.each([
    ['phone', phone],
    ['small phone', windowOf(320, 568)],
    ['tablet', windowOf(1024, 768)],
    ['phone on its side', windowOf(844, 390)],
    ['small phone on its side', windowOf(667, 375)],
    ['half-open fold', tabletop],
  ])('keeps plate, captions and method row apart: %s', (_, device) => {
    const { disc, methodRow } = stageLayoutFor(positionsIn(device));
    // The plate is taken as 0.92 of its scaled box, and half of that is its radius.
    const radius = (disc.boxSide * 0.92 * disc.scale) / 2;
    expect(disc.centre.y - radius).toBeGreaterThanOrEqual(0);
    expect(disc.centre.y + radius).toBeLessThanOrEqual(methodRow.top);
    expect(radius).toBeGreaterThanOrEqual(60);
    // 58 is the height that the layout gives the row of methods.
    expect(methodRow.top + 58).toBeLessThanOrEqual(device.size.height);
  });

  it('has the plate gone under a full panel, and back in a corner of its own beside one', () => {
    const full = { detentPosition: 2 };
    // Fully up, the panel leaves a plate of scale 0.3 or less no presence at all.
    expect(stageLayoutFor(positionsIn(phone, full)).disc.hidden).toBe(true);
    expect(stageLayoutFor(positionsIn(windowOf(1024, 768), full)).disc.opacity).toBe(1);
  });

  it('stands above a half-open fold, the coins below it', () => {
    const { disc, coins } = stageLayoutFor(positionsIn(tabletop, { coinStage: 1 }));
    // Measured with the whole half box, which is stricter than the plate's own radius.
    expect(disc.centre.y + (disc.boxSide * disc.scale) / 2).toBeLessThanOrEqual(440);
    for (const { y } of coins.handCentres) expect(y).toBeGreaterThan(460);
  });
});
