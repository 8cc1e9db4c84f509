import type { RingEmphasisKind, RingLayerId, RingSpec } from './ring-spec.ts';

/** How a ring stands at a moment: all that its painter knows of turning and of fingers. */
export interface RingPose {
  /** How far it is turned; whole turns add up. */
  readonly angle: number;
  layerAngle(id: RingLayerId): number;
  /** How large a layer is under a finger, 1 at rest. */
  layerScale(id: RingLayerId): number;
  /** How much a finger has taken hold of a layer, 0 at rest and about 1 at most. */
  layerEmphasis(id: RingLayerId): number;
  /** The swelling around a finger: about 1 under it, a little below 0 beside it. */
  bulgeAt(screenAngle: number): number;
  /** Whether things move outward where the ring swells. */
  readonly pushesOut: boolean;
  readonly pressAngle: number;
  readonly pressGlow: number;
  /** How far the inner circle gives way to the finger. */
  innerDentAt(screenAngle: number): number;
  /** Marks lean against the turning. */
  readonly tiltDegrees: number;
}

const emphasisScales: Readonly<Record<RingEmphasisKind, number>> = {
  inner: 0.9,
  band: 0.966,
  label: 0.984,
  center: 0.978,
};

/** How large what is held so firmly becomes. */
export const emphasisScale = (kind: RingEmphasisKind | undefined, emphasis: number): number =>
  kind ? 1 - (1 - emphasisScales[kind]) * emphasis : 1;

/** A ring that stands still and that nobody touches. */
export const stillPose = (spec: RingSpec, angle: number): RingPose => ({
  angle,
  layerAngle: (id) => restingAngle(spec, id, angle),
  layerScale: () => 1,
  layerEmphasis: () => 0,
  bulgeAt: () => 0,
  pushesOut: false,
  pressAngle: 0,
  pressGlow: 0,
  innerDentAt: () => 0,
  tiltDegrees: 0,
});

/** Where a layer comes to rest while its ring stands at an angle. */
export function restingAngle({ layers }: RingSpec, id: RingLayerId, ringAngle: number): number {
  const layer = layers[id];
  if (!layer || layer.follow === 'fixed') return 0;
  return layer.target?.(ringAngle) ?? ringAngle;
}
