import { clamp, lerp } from '#base/numbers.ts';
import { cubic } from '#ui/motion/curves.ts';

export interface Point {
  readonly x: number;
  readonly y: number;
}

/** Anything that runs from 0 to 1, such as an `AnimatedValue`. */
export interface Progress {
  readonly value: number;
}

export interface CoinPose {
  readonly centre: Point;
  readonly radius: number;
  /** In radians, in the plane of the screen. */
  readonly tilt: number;
}

export interface CoinTossFrame {
  readonly pose: CoinPose;
  /** The inscribed side, worth 3, is up. */
  readonly face: boolean;
  /** In radians, about the coin's own axis. */
  readonly flip: number;
  /** The flight, from 0 to 1, and how high it is at the moment. */
  readonly progress: number;
  readonly height: number;
}

export type CoinWhere = 'card' | 'hand' | 'pool';
export type CoinMoveKind = 'none' | 'fadeIn' | 'toHand';

type Three<T> = readonly [T, T, T];
const coins = [0, 1, 2] as const;
export type CoinIndex = (typeof coins)[number];

export const eachCoin = <T>(make: (coin: CoinIndex) => T): Three<T> => [make(0), make(1), make(2)];

/** From one pose to another, over an arc of the given height. */
export function coinPoseBetween(a: CoinPose, b: CoinPose, share: number, lift = 0): CoinPose {
  return {
    centre: {
      x: lerp(a.centre.x, b.centre.x, share),
      y: lerp(a.centre.y, b.centre.y, share) - Math.sin(Math.PI * share) * lift,
    },
    radius: lerp(a.radius, b.radius, share),
    tilt: lerp(a.tilt, b.tilt, share),
  };
}

export const coinEase = cubic(0.42, 0, 0.58, 1);
const tumble = cubic(0.2, 0.5, 0.35, 1);

const restAngles = [-Math.PI / 2, Math.PI / 6, (5 * Math.PI) / 6] as const;
const tossDelays = [0.04, 0, 0.08] as const;
const tossTilts = [-0.12, 0.05, 0.14] as const;
const halfTurns = [3, 2, 3] as const;
const flightShare = 0.78;

export interface CoinAnimations {
  readonly tossProgress: Progress;
  /** The way of the coins into the hand. */
  readonly moveProgress: Progress;
  readonly shakeAmount: Progress;
  readonly stageOpacity: Progress;
  readonly glowAmount: Progress;
  readonly fadeOut: Progress;
}

/** What the layout of the home screen says about the coins, each time it changes. */
export interface CoinPlaces {
  readonly handCentres: readonly Point[];
  readonly handRadius: number;
  /** The middle of the place where they land. */
  readonly tossCentre: Point;
  readonly stageSize: number;
  readonly hingeAngle: number | undefined;
  readonly cardSlotSize: number;
  readonly cardSlotGap: number;
}

/**
 * Where the three coins are. The home screen moves them by setting the fields and running the
 * animations; the painter reads their poses on every frame.
 */
export class CoinStage {
  readonly animations: CoinAnimations;
  /** The middle of the card's lower edge, in the stage's coordinates; none until it is laid out. */
  readonly #cardEdge: () => Point | undefined;

  where: CoinWhere = 'card';
  useStageOpacity = false;
  reducedMotion = false;

  /** Set while the coins of a finished cast fade, over a part of a longer timeline. */
  fadingOut = false;
  fadeTotalMs = 1;
  fadeSpanMs = 320;

  glowEnabled = true;
  glowStrength = 0;

  startFaces: Three<boolean> = [true, true, true];
  faces: Three<boolean> = [true, true, true];
  shakeCount = 0;

  moveKind: CoinMoveKind = 'none';
  moveFrom: readonly CoinPose[] = [];
  moveLift = 0;
  /** Three poses during a throw. */
  tossStartPoses: readonly CoinPose[] = [];

  places: CoinPlaces = {
    handCentres: [],
    handRadius: 20,
    tossCentre: { x: 0, y: 0 },
    stageSize: 0,
    hingeAngle: undefined,
    cardSlotSize: 58,
    cardSlotGap: 26,
  };

  constructor(animations: CoinAnimations, cardEdge: () => Point | undefined) {
    this.animations = animations;
    this.#cardEdge = cardEdge;
  }

  get fadeFactor(): number {
    if (!this.fadingOut) return 1;
    const passedMs = this.animations.fadeOut.value * this.fadeTotalMs;
    return 1 - clamp(passedMs / this.fadeSpanMs, 0, 1);
  }

  /** How much of the coins in the hand or on the plate shows. */
  get visibility(): number {
    const stage = this.useStageOpacity ? clamp(this.animations.stageOpacity.value, 0, 1) : 1;
    return stage * this.fadeFactor;
  }

  get glow(): number {
    if (!this.glowEnabled) return 0;
    return clamp(this.glowStrength * this.animations.glowAmount.value, 0, 1);
  }

  get hasVisibleCoins(): boolean {
    if (this.places.handCentres.length !== 3) return false;
    return this.glow > 0.01 || (this.where !== 'card' && this.visibility > 0.01);
  }

  restPose(coin: CoinIndex): CoinPose {
    const { tossCentre, stageSize } = this.places;
    const angle = restAngles[coin];
    const reach = 0.1 * stageSize;
    return {
      centre: {
        x: tossCentre.x + reach * Math.cos(angle),
        y: tossCentre.y + reach * Math.sin(angle) + 2,
      },
      radius: 0.075 * stageSize,
      tilt: (coin - 1) * 0.35,
    };
  }

  handPose(coin: CoinIndex): CoinPose {
    const { handCentres, handRadius, tossCentre } = this.places;
    return { centre: handCentres[coin] ?? tossCentre, radius: handRadius, tilt: 0 };
  }

  handMovePose(coin: CoinIndex): CoinPose {
    const pose = this.handPose(coin);
    const progress = this.animations.moveProgress.value;
    const from = this.moveFrom[coin];
    if (this.moveKind !== 'toHand' || progress >= 1 || !from) return pose;
    return coinPoseBetween(from, pose, coinEase(progress), this.moveLift);
  }

  /** The coins in a row on the lower edge of the card. */
  glowPoses(): Three<CoinPose> | undefined {
    const edge = this.#cardEdge();
    if (!edge) return undefined;
    const { cardSlotSize, cardSlotGap } = this.places;
    return eachCoin((coin) => ({
      centre: {
        x: edge.x + (coin - 1) * (cardSlotSize + cardSlotGap),
        y: edge.y - cardSlotSize / 2,
      },
      radius: cardSlotSize / 2,
      tilt: 0,
    }));
  }

  currentPoses(): Three<CoinPose> | undefined {
    switch (this.where) {
      case 'card':
        return this.glowPoses();
      case 'hand':
        return eachCoin((coin) => this.handMovePose(coin));
      case 'pool':
        return this.isTumbling
          ? eachCoin((coin) => this.tossFrame(coin).pose)
          : eachCoin((coin) => this.restPose(coin));
    }
  }

  get isTumbling(): boolean {
    return (
      !this.reducedMotion &&
      this.animations.tossProgress.value < 1 &&
      this.tossStartPoses.length === 3
    );
  }

  tossFrame(coin: CoinIndex): CoinTossFrame {
    const start = this.tossStartPoses[coin] ?? this.handPose(coin);
    const toss = this.animations.tossProgress.value;
    const progress = clamp((toss - tossDelays[coin]) / 0.7, 0, 1);
    const startFace = this.startFaces[coin];
    if (progress <= 0) return { pose: start, face: startFace, flip: 0, progress: 1, height: 0 };

    const end = this.restPose(coin);
    const flight = Math.min(1, progress / flightShare);
    const settling = clamp((progress - flightShare) / (1 - flightShare), 0, 1);
    const way = 1 - (1 - flight) ** 6;
    const height = Math.sin(Math.PI * flight);
    const pose: CoinPose = {
      centre: {
        x: lerp(start.centre.x, end.centre.x, way),
        y:
          lerp(start.centre.y, end.centre.y, way) -
          height * this.arcHeight(coin) +
          this.#bounce(settling),
      },
      radius: lerp(start.radius, end.radius, way),
      tilt: tossTilts[coin] + end.tilt * way,
    };

    const angle = this.#halfTurnsOf(coin) * Math.PI * tumble(progress);
    const turned = Math.round(angle / Math.PI);
    const wobble = settling > 0 ? (1 - settling) * 0.06 * Math.PI * Math.sin(20 * settling) : 0;
    return {
      pose,
      face: turned % 2 === 1 ? !startFace : startFace,
      flip: angle - turned * Math.PI + wobble,
      progress: flight,
      height,
    };
  }

  /** The coins rise one above the other, and higher the more a folding phone is closed. */
  arcHeight(coin: CoinIndex): number {
    if (this.reducedMotion) return 0;
    const angle = clamp(this.places.hingeAngle ?? 110, 80, 150);
    return (20 * coin + 90) * (((150 - angle) / 70) * 0.5 + 0.85);
  }

  #bounce(settling: number): number {
    if (this.reducedMotion || settling <= 0 || settling >= 1) return 0;
    const wave = Math.sin(2 * Math.PI * settling);
    return -(wave > 0 ? 5 : 2) * Math.abs(wave) * (1 - settling);
  }

  /** As many as it takes to land on the face that was thrown. */
  #halfTurnsOf(coin: CoinIndex): number {
    const turns = halfTurns[coin];
    const mustChange = this.startFaces[coin] !== this.faces[coin];
    return (turns % 2 === 1) === mustChange ? turns : turns + 1;
  }
}
