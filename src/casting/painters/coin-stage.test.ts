/*
 * Checks the poses and faces that `CoinStage` works out for a throw, under reduced motion and on
 * the card. Progress is a plain object with a value, so a test sets the moment it wants and no
 * clock runs.
 */
import { describe, expect, it } from 'vitest';
import { CoinStage, eachCoin } from './coin-stage.ts';

const settled = { value: 1 };

/**
 * The stage keeps the `toss` object itself, so a test can move the throw on by changing its value
 * afterwards.
 */
function openStage(
  toss = { value: 1 },
  cardEdge = () => undefined as { x: number; y: number } | undefined,
) {
  const stage = new CoinStage(
    {
      tossProgress: toss,
      moveProgress: settled,
      shakeAmount: { value: 0 },
      stageOpacity: settled,
      glowAmount: settled,
      fadeOut: { value: 0 },
    },
    cardEdge,
  );
  stage.places = {
    handCentres: [100, 160, 220].map((x) => ({ x, y: 500 })),
    handRadius: 20,
    tossCentre: { x: 160, y: 200 },
    stageSize: 300,
    hingeAngle: undefined,
    cardSlotSize: 58,
    cardSlotGap: 26,
  };
  return stage;
}

function throwCoins(stage: CoinStage, faces: readonly [boolean, boolean, boolean]): void {
  // A tumble needs three start poses; without them the stage would report the resting poses
  // straight away.
  stage.tossStartPoses = eachCoin((coin) => stage.handPose(coin));
  stage.startFaces = [true, true, true];
  stage.faces = faces;
  stage.where = 'pool';
}

describe('three coins', () => {
  it('rise, tumble and land where they rest, on the faces that were thrown', () => {
    const toss = { value: 0 };
    const stage = openStage(toss);
    const faces = [true, false, true] as const;
    throwCoins(stage, faces);

    // The first coin's delay is exactly 0.04, so it is still in the hand, while the second has no
    // delay and is already rising.
    toss.value = 0.04;
    expect(stage.tossFrame(0).pose).toEqual(stage.handPose(0));
    expect(stage.tossFrame(1).pose.centre.y).toBeLessThan(stage.handPose(1).centre.y);

    toss.value = 0.3;
    for (const { y } of stage.currentPoses()!.map(({ centre }) => centre))
      expect(y).toBeLessThan(200);

    // The last coin starts at 0.08 and flies for 0.7, so all have landed by now. The second makes
    // three half turns instead of two to change its face.
    toss.value = 0.9999;
    for (const coin of [0, 1, 2] as const) {
      const { pose, face, flip } = stage.tossFrame(coin);
      expect(face).toBe(faces[coin]);
      expect(flip).toBeCloseTo(0, 1);
      expect(pose.centre.x).toBeCloseTo(stage.restPose(coin).centre.x);
      expect(pose.centre.y).toBeCloseTo(stage.restPose(coin).centre.y);
    }
  });

  it('lie at their places at once under reduced motion', () => {
    // At 0.3 the coins would be in mid-air if motion were not reduced.
    const stage = openStage({ value: 0.3 });
    throwCoins(stage, [true, true, true]);
    stage.reducedMotion = true;
    expect(stage.currentPoses()).toEqual(eachCoin((coin) => stage.restPose(coin)));
  });

  it('sit in a row on the edge of their card, once that is laid out', () => {
    expect(openStage().currentPoses()).toBeUndefined();
    const onCard = openStage(settled, () => ({ x: 200, y: 700 }));
    // The spacing is 58 + 26 = 84, and the centres lie half a slot above the edge: 700 - 29 = 671.
    expect(onCard.currentPoses()!.map(({ centre }) => [centre.x, centre.y])).toEqual([
      [116, 671],
      [200, 671],
      [284, 671],
    ]);
  });
});
