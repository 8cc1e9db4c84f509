/*
 * Turns the state of a `CoinStage` into pictures of coins. It first collects a pose, face, flip,
 * opacity and perhaps a shadow for each coin, depending on where the coins are, and then paints
 * the whole collection. The stage is only read, and the clock matters only for the shaking in the
 * hand. Coins glowing on the card and coins in the hand or on the plate can appear in the same
 * frame.
 */
import { clamp, lerp } from '#base/numbers.ts';
import { atOpacity, type Color, cssColor, mixColors } from '#ui/color/color.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { fillSoftDisc } from '#ui/texture/soft-shapes.ts';
import {
  type CoinIndex,
  type CoinPose,
  type CoinStage,
  coinEase,
  coinPoseBetween,
  eachCoin,
  type Point,
} from './coin-stage.ts';
import { fillCircle } from './plate-look.ts';

const black: Color = 0xff000000;

/**
 * `flip` turns the coin about its own axis and is 0 when it lies flat; the tilt in `pose` turns it
 * in the plane of the screen.
 */
interface DrawnCoin {
  readonly pose: CoinPose;
  /** The inscribed side is up. */
  readonly face: boolean;
  readonly flip: number;
  readonly opacity: number;
}

interface CoinShadow {
  readonly centre: Point;
  readonly radius: number;
  readonly opacity: number;
  readonly blur: number;
}

interface CoinWithShadow {
  readonly coin: DrawnCoin;
  readonly shadow?: CoinShadow;
}

/** The three coins wherever they are: glowing on their card, in the hand, in the air, on the plate. */
export function paintCoinStage(pen: Pen, stage: CoinStage, skin: Skin, nowMs: number): void {
  // Until the layout has given three places, `handPose` would put the coins at the landing place
  // instead.
  if (stage.places.handCentres.length !== 3) return;
  const drawn: CoinWithShadow[] = [];
  const glowPoses = stage.glow > 0.01 ? stage.glowPoses() : undefined;
  if (glowPoses)
    for (const coin of eachCoin((index) => index))
      drawn.push(lying(glowPoses[coin], stage.faces[coin], stage.glow));

  const { visibility, where } = stage;
  if (where !== 'card' && visibility > 0.01) {
    if (where === 'pool') paintEmptyPlaces(pen, stage, skin, 0.18 * visibility);
    const place = where === 'hand' ? coinInHand : coinOnPlate;
    drawn.push(...eachCoin((coin) => place(stage, coin, visibility, nowMs)));
  }
  // All shadows go down before the first coin, so none falls across a neighbour.
  for (const { shadow } of drawn) if (shadow) paintShadow(pen, shadow);
  for (const { coin } of drawn) paintCoin(pen, coin, skin);
}

const lying = (pose: CoinPose, face: boolean, opacity: number): CoinWithShadow => ({
  coin: { pose, face, flip: 0, opacity },
});

/**
 * Screen y grows downwards, so a positive height moves the coin up and a negative one moves it
 * down.
 */
const raised = (pose: CoinPose, height: number): CoinPose => ({
  ...pose,
  centre: { x: pose.centre.x, y: pose.centre.y - height },
});

function coinOnPlate(stage: CoinStage, index: CoinIndex, visible: number): CoinWithShadow {
  const rest = stage.restPose(index);
  const face = stage.faces[index];
  const toss = stage.animations.tossProgress.value;
  // A landed coin drifts up as it fades: at a fade factor of 0.5 it is 3 pixels above its rest.
  if (toss >= 1) return lying(raised(rest, (1 - stage.fadeFactor) * 6), face, visible);
  // Without a tumble, as under reduced motion, the coin fades in at its resting place with the
  // toss.
  if (!stage.isTumbling) return lying(rest, face, visible * toss);

  const { pose, flip, progress, height, face: shown } = stage.tossFrame(index);
  const coin = { pose, face: shown, flip, opacity: visible };
  // There is no shadow during the first quarter of the flight. A coin still waiting for its start
  // reports a progress of 1, so it gets none either.
  if (progress <= 0.25 || progress >= 1) return { coin };
  const appearing = clamp((progress - 0.25) / 0.35, 0, 1);
  // The higher the coin, the further off, wider, fainter and softer its shadow. At height 1, once
  // fully faded in, it has 1.3 times the coin's radius, an opacity of 0.18 and a blur of 20.
  return {
    coin,
    shadow: {
      centre: {
        x: rest.centre.x + 6 * height,
        y: rest.centre.y + 0.2 * rest.radius + 8 * height,
      },
      radius: rest.radius * (0.9 + 0.4 * height),
      opacity: (1 - 0.6 * height) * 0.45 * appearing * visible,
      blur: 4 + 16 * height,
    },
  };
}

const shakenTilts = [-0.12, 0.05, 0.14] as const;

function coinInHand(
  stage: CoinStage,
  index: CoinIndex,
  visible: number,
  nowMs: number,
): CoinWithShadow {
  const pose = stage.handPose(index);
  const face = stage.faces[index];
  const coming = stage.animations.moveProgress.value;
  if (stage.moveKind !== 'none' && coming < 1) {
    const share = coinEase(coming);
    // Coins on their way to the hand follow the arc from where they were. Otherwise they fade in,
    // rising from 16 pixels below, or staying in place under reduced motion.
    if (stage.moveKind === 'toHand' && !stage.reducedMotion)
      return lying(stage.handMovePose(index), face, visible);
    const from = stage.reducedMotion ? pose : raised(pose, -16);
    return lying(coinPoseBetween(from, pose, share), face, visible * share);
  }

  const shaken = stage.reducedMotion ? 0 : stage.animations.shakeAmount.value;
  if (shaken <= 0) return lying(pose, face, visible);
  const { x, y } = pose.centre;
  // The index keeps the coins out of step with each other, and each count of the shake shifts the
  // whole pattern.
  const phase = 2.2 * stage.shakeCount + 1.9 * index + nowMs / 90;
  // The outer coins close in on the middle one by an eighth of the distance at full shake: from
  // 100 towards 160 that is 107.5, before a sway of up to 2 pixels.
  const centre = {
    x:
      lerp(x, stage.handPose(1).centre.x, 0.125 * shaken) +
      2 * shaken * Math.sin(1.3 * phase + index),
    y: y - 4 * shaken + 2 * shaken * Math.cos(1.7 * phase + 2 * index),
  };
  const tilt = 0.5 * shaken * shakenTilts[index] + 0.06 * shaken * Math.sin(phase);
  return {
    coin: { pose: { centre, radius: pose.radius, tilt }, face, flip: 0, opacity: visible },
    shadow: {
      centre: { x: centre.x + 2 * shaken, y: centre.y + 0.2 * pose.radius + 5 * shaken },
      radius: pose.radius,
      opacity: 0.35 * shaken * visible,
      blur: 3 + 4 * shaken,
    },
  };
}

/** Dashed circles where the coins in the hand were. */
function paintEmptyPlaces(pen: Pen, stage: CoinStage, skin: Skin, opacity: number): void {
  // The saved state keeps the dashes from reaching strokes painted later.
  pen.save();
  pen.setLineDash([3, 4]);
  pen.lineWidth = 1;
  pen.strokeStyle = cssColor(atOpacity(skin.accent, opacity));
  for (const { centre, radius } of eachCoin((coin) => stage.handPose(coin))) {
    pen.beginPath();
    pen.arc(centre.x, centre.y, radius - 1, 0, 2 * Math.PI);
    pen.stroke();
  }
  pen.restore();
}

function paintShadow(pen: Pen, { centre, radius, opacity, blur }: CoinShadow): void {
  if (opacity <= 0) return;
  pen.save();
  pen.translate(centre.x, centre.y);
  // Flattens the disc to about 0.8 of the coin's radius in height against 0.98 in width. The
  // translation comes first, so the scale does not move the centre.
  pen.scale(1, 1.6 / 1.96);
  fillSoftDisc(pen, { x: 0, y: 0 }, 0.98 * radius, blur / 2, atOpacity(black, opacity));
  pen.restore();
}

/** A bronze coin with a square hole; four points mark its inscribed side. */
function paintCoin(pen: Pen, { pose, face, flip, opacity }: DrawnCoin, skin: Skin): void {
  const { centre, radius, tilt } = pose;
  if (radius <= 0 || opacity <= 0) return;
  const { accent, accentBright } = skin;
  pen.save();
  // Multiplies, so that an opacity already set on the pen still counts.
  pen.globalAlpha *= clamp(opacity, 0, 1);
  pen.translate(centre.x, centre.y);
  // The rotation comes before the squeeze, so a turning coin narrows across its own tilted axis
  // and not across the screen's.
  pen.rotate(tilt);
  // Turned on its edge a coin is thin, but never gone.
  pen.scale(1, Math.max(0.06, Math.abs(Math.cos(flip))));

  // The coin's thickness is a ring set slightly lower. The face is painted over it, which leaves
  // only the lower edge in view.
  if (Math.abs(Math.sin(flip)) > 0.02) {
    pen.beginPath();
    pen.arc(0, 0.0722 * radius, radius, 0, 2 * Math.PI);
    pen.lineWidth = 1.2;
    pen.strokeStyle = cssColor(atOpacity(accent, 0.45));
    pen.stroke();
  }
  // The light sits towards the upper left, and the gradient runs to twice the radius, so the rim
  // never reaches the darkest colour.
  const metal = pen.createRadialGradient(-0.3 * radius, -0.35 * radius, 0, 0, 0, 2 * radius);
  metal.addColorStop(0, cssColor(mixColors(skin.raised, accent, 0.16)));
  metal.addColorStop(1, cssColor(mixColors(skin.deep, accent, 0.06)));
  fillCircle(pen, { x: 0, y: 0 }, radius, metal);

  pen.beginPath();
  pen.arc(0, 0, radius - 0.5, 0, 2 * Math.PI);
  // Coins with a radius of up to 26 keep a rim 1 wide, and larger ones get a thicker one in
  // proportion.
  pen.lineWidth = Math.max(1, radius / 26);
  pen.strokeStyle = cssColor(face ? accent : atOpacity(accent, 0.6));
  pen.stroke();

  pen.lineWidth = Math.max(1, radius / 30);
  pen.strokeStyle = cssColor(atOpacity(accent, face ? 0.9 : 0.45));
  pen.strokeRect(-0.28 * radius, -0.28 * radius, 0.56 * radius, 0.56 * radius);

  if (face) {
    const mark = cssColor(atOpacity(accentBright, 0.75));
    for (const [x, y] of [
      [0, -0.62],
      [0, 0.62],
      [-0.62, 0],
      [0.62, 0],
    ] as const)
      fillCircle(pen, { x: x * radius, y: y * radius }, 0.055 * radius, mark);
  }
  pen.restore();
}
