import { degreesPerRadian } from '#calendar/angles.ts';
import type { Point } from '#ui/gestures/track-drag.ts';

/** Where a point lies seen from the ring's centre, in degrees clockwise from the top. */
export const angleOf = ({ x, y }: Point): number => Math.atan2(x, -y) * degreesPerRadian;
