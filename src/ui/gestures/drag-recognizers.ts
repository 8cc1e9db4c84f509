import type { DragHandlers, Point } from './track-drag.ts';

/** Decides at a finger's first move whether a drag is meant for a control. */
export type DragRecognizer = DragHandlers['accept'];

/** Takes drags that go more sideways than up or down, from where its owner allows it. */
export const horizontalDragRecognizer =
  (isAllowedAt: (place: Point) => boolean = () => true): DragRecognizer =>
  (offset, start) =>
    Math.abs(offset.x) > Math.abs(offset.y) && isAllowedAt(start);

interface Ring {
  /** In the coordinates of the window. */
  readonly centre: Point;
  /** Nothing inside it turns the ring. */
  readonly hubRadius: number;
  /** Turns with a drag in any direction. */
  readonly free?: boolean;
}

const freeHubRadius = 57.5;

/**
 * Takes drags that go around the centre of a ring. A browser asks once, early in the drag, so it
 * is the drag's direction that decides, and not its length.
 */
export const ringDragRecognizer =
  (ring: () => Ring): DragRecognizer =>
  (offset, start) =>
    turnsRing(ring(), start, offset);

export function turnsRing(
  { centre, hubRadius, free = false }: Ring,
  start: Point,
  offset: Point,
): boolean {
  const fromCentre = { x: start.x - centre.x, y: start.y - centre.y };
  const distance = Math.hypot(fromCentre.x, fromCentre.y);
  const hub = free ? Math.max(hubRadius, freeHubRadius) : hubRadius;
  if (hubRadius > 0 && distance < hub) return false;
  if (free) return true;
  if (distance === 0) return false;
  const along = Math.abs(offset.x * fromCentre.x + offset.y * fromCentre.y) / distance;
  const around = Math.abs(offset.y * fromCentre.x - offset.x * fromCentre.y) / distance;
  return around > 1.2 * along;
}
