/*
 * Draws a ring at rest: its pose comes from the places' spec and the angle, while painter, shown
 * and moving go on to the canvas as they are. The pose is passed as a function, so each call reads
 * the angle afresh instead of keeping the one from the last render.
 */
import type { Listenable } from '#base/notifier.ts';
import { RingCanvas } from './ring-canvas.tsx';
import type { RingPlaces } from './ring-places.ts';
import { stillPose } from './ring-pose.ts';
import type { RingPainterClass } from './ring-show.ts';

interface StillRingProps<Shown> {
  readonly places: RingPlaces;
  readonly Painter: RingPainterClass<Shown>;
  readonly side: number;
  /** Read again whenever something has moved. */
  readonly angle: () => number;
  readonly shown: () => Shown;
  readonly moving?: readonly Listenable[];
}

/** A ring to look at, which nobody can turn. */
export function StillRing<Shown>({ places, side, angle, ...scene }: StillRingProps<Shown>) {
  return (
    <div style={{ position: 'relative', width: side, height: side }}>
      <RingCanvas
        {...scene}
        side={side}
        units={places.units}
        pose={() => stillPose(places.spec, angle())}
      />
    </div>
  );
}
