/**
 * How a layer follows its ring: exactly, not at all, trailing on a spring, or from one place of its
 * own to the next.
 */
export type RingLayerKind = 'semantic' | 'fixed' | 'lag' | 'target';

export type RingLayerId = 'rim' | 'label' | 'band' | 'inner' | 'center';

/** What shrinks under a finger, each by its own amount. */
export type RingEmphasisKind = 'inner' | 'band' | 'label' | 'center';

export interface RingLayerSpec {
  readonly follow: RingLayerKind;
  readonly emphasis?: RingEmphasisKind;
  /** Shares of the usual spring, for a layer that trails. */
  readonly stiffness?: number;
  readonly damping?: number;
  /** Where it goes while the ring stands at an angle. */
  readonly target?: (ringAngle: number) => number;
}

/** All angles of a ring are degrees, clockwise from the top. */
export interface RingSpec {
  /** The ring ticks from slot to slot and always comes to rest on one. */
  readonly slots: number;
  /** Where the first slot lies. */
  readonly offset: number;
  /** How many slots a layer may trail behind. */
  readonly maxLag: number;
  readonly layers: Readonly<Partial<Record<RingLayerId, RingLayerSpec>>>;
}

export const slotDegrees = ({ slots }: RingSpec): number => 360 / slots;

export const eclipticRing: RingSpec = {
  slots: 72,
  offset: 0,
  maxLag: 1,
  layers: {
    rim: { follow: 'fixed' },
    label: { follow: 'lag', emphasis: 'label' },
    band: { follow: 'semantic', emphasis: 'band' },
    inner: { follow: 'lag', emphasis: 'inner', stiffness: 0.65, damping: 0.85 },
    center: { follow: 'fixed', emphasis: 'center' },
  },
};

export const hexagramRing: RingSpec = {
  slots: 64,
  offset: 2.8125,
  maxLag: 0.6,
  layers: {
    rim: { follow: 'fixed' },
    band: { follow: 'semantic', emphasis: 'band' },
    inner: { follow: 'lag', emphasis: 'inner', stiffness: 0.75, damping: 0.9 },
    center: { follow: 'fixed', emphasis: 'center' },
  },
};

/** The inner ring has the twelve branches: one step of its own for each of the sixty pairs. */
export const natalRing: RingSpec = {
  slots: 60,
  offset: 0,
  maxLag: 0.6,
  layers: {
    rim: { follow: 'lag', stiffness: 1.25, damping: 1.15 },
    band: { follow: 'semantic', emphasis: 'band' },
    inner: {
      follow: 'target',
      emphasis: 'inner',
      target: (ringAngle) => Math.round(ringAngle / 6) * 30,
    },
    center: { follow: 'fixed', emphasis: 'center' },
  },
};
