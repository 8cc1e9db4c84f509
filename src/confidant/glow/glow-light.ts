import { lerp, smoothstep } from '#base/numbers.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { AskGlowModel } from './ask-glow-model.ts';

/** A box on the glow's own ground, in its pixels. */
export interface DockBox {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
  readonly topRadius: number;
  readonly bottomRadius: number;
}

/** What the light lies behind. */
export interface GlowGround extends Size {
  readonly dock: DockBox | undefined;
  /** How far the dock is open for typing, from 0 to 1. */
  readonly expansion: number;
  /** How far it is narrowed to a pill. */
  readonly shrink: number;
}

interface Light {
  readonly x: number;
  readonly y: number;
  /** One over its radii squared. */
  readonly flatness: readonly [x: number, y: number];
  readonly weight: number;
}

/** All that is the same for every point of one picture. */
export interface GlowLight {
  readonly width: number;
  /** The light fills the lowest part of its ground. */
  readonly height: number;
  readonly dock: DockBox;
  readonly centreX: number;
  readonly centreY: number;
  readonly lights: readonly Light[];
  readonly brightness: number;
  readonly expansion: number;
  /** How much darker the sides are. */
  readonly hush: number;
  readonly tickBoost: number;
  /** How steeply rings and ticks fall off where there is little light. */
  readonly exponent: number;
}

type Row = readonly [
  xSpeed: number,
  ySpeed: number,
  xStart: number,
  yStart: number,
  xRadius: number,
  yRadius: number,
  weight: number,
];

// biome-ignore format: a table reads by its columns
const drifts: readonly Row[] = [
  [0.23, 0.31, 0.0, 1.3, 170, 62, 1.0],
  [0.17, 0.27, 2.1, 0.2, 150, 58, 0.85],
  [0.29, 0.21, 4.0, 2.6, 130, 54, 0.7],
  [0.13, 0.37, 5.2, 4.1, 110, 46, 0.5],
  [0.31, 0.19, 1.4, 5.5, 90, 40, 0.32],
];

/** The width of a phone, for which the figure was drawn. */
export const drawnWidth = 390;
const restingHeight = 210;

const usualDock = (width: number, height: number): DockBox => ({
  left: 8,
  top: height - 97,
  right: width - 8,
  bottom: height - 8,
  topRadius: 30,
  bottomRadius: 48,
});

/** Sets the light for one picture. */
export function setLight(model: AskGlowModel, ground: GlowGround): GlowLight {
  const { width, height: groundHeight, dock: given, expansion, shrink } = ground;
  const reach = given ? Math.max(200, groundHeight - given.top + 112) : 200;
  const height = Math.min(groundHeight, lerp(restingHeight, reach, expansion));
  const lift = groundHeight - height;
  const dock = given
    ? { ...given, top: given.top - lift, bottom: given.bottom - lift }
    : usualDock(width, height);
  const half = (Math.min(dock.bottom, height) - dock.top) / 2;
  const centreX = (dock.left + dock.right) / 2;
  const centreY = dock.top + lerp(half, Math.min(half, 44), expansion);
  const dim = shrink * (1 - expansion);
  const look = model.lookFor(expansion);
  const swell = 1 + 0.12 * expansion;
  const { phase } = model;
  const { gather, sink } = look;

  const lights = drifts.map((row, place): Light => {
    const [xSpeed, ySpeed, xStart, yStart, xRadius, yRadius, weight] = row;
    const x = width * (0.48 * Math.sin(phase * xSpeed + xStart) + 0.5);
    const y = centreY - 26 + 40 * Math.sin(phase * ySpeed + yStart);
    const breathes = 1 + 0.077 * Math.sin(phase * 0.41 + 1.7 * place);
    const alongX = xRadius * (width / drawnWidth) * breathes * (1 - 0.22 * gather);
    const alongY = yRadius * (1 + 0.099 * Math.cos(phase * 0.37 + 2.3 * place));
    return {
      x: x - 0.6 * gather * (x - centreX),
      y: y + 0.85 * gather * (centreY - 6 - y) + 34 * sink,
      flatness: [
        (alongX * swell * (1 - 0.25 * sink)) ** -2,
        (alongY * swell * (1 - 0.15 * gather)) ** -2,
      ],
      weight,
    };
  });

  return {
    width,
    height,
    dock,
    centreX,
    centreY,
    lights,
    brightness: look.brightness,
    expansion,
    hush: 0.5 * dim,
    tickBoost: 1 + 0.3 * dim,
    exponent: 2.1 - 0.3 * expansion,
  };
}

/** What one of the lights gives to a point; nothing where it is too far. */
export function shareOf({ x, y, flatness, weight }: Light, atX: number, atY: number): number {
  const far = (atX - x) ** 2 * flatness[0] + (atY - y) ** 2 * flatness[1];
  return far >= 9 ? 0 : weight * Math.exp(-far);
}

/** Along the lower edge there is always some. */
export const groundShare = (down: number): number => 0.22 * smoothstep(0.55, 1, down);

export const strengthOf = (sum: number): number => 1 - Math.exp(-1.5 * sum);

/** How brightly a line is lit at a point. */
export function lightAt({ height, lights, brightness }: GlowLight, x: number, y: number): number {
  const down = y / height;
  let sum = groundShare(down);
  for (const light of lights) sum += shareOf(light, x, y);
  return strengthOf(sum) * smoothstep(0, 0.62, down) * (brightness / 1.1);
}
