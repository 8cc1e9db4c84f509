/*
 * Builds a square spiral once, when the module loads, and finds points and stretches on it by
 * their distance from the outer end. The list of vertices and the list of their distances run in
 * parallel, and lookups rely on equal places in both.
 */
import { clamp } from '#base/numbers.ts';

export interface Point {
  readonly x: number;
  readonly y: number;
}

const step = 17;
const middle = 200;

/** A square spiral from the rim inwards, on a plate of 400 by 400. */
function coilVertices(): readonly Point[] {
  let [far, near] = [116, -116];
  const vertices = [{ x: near, y: near }];
  // The width shrinks by 34 a turn, from 232 to 28, which makes six turns.
  while (far - near > 37.4) {
    vertices.push({ x: far, y: near }, { x: far, y: far }, { x: near, y: far });
    vertices.push({ x: near, y: near + step });
    near += step;
    far -= step;
  }
  vertices.push({ x: far, y: near });
  return vertices.map(({ x, y }) => ({ x: x + middle, y: y + middle }));
}

export const coil = coilVertices();

/** How far along the coil each vertex lies. */
const lengths: number[] = [0];
// The slice drops the first vertex, so place is the index of the one before.
coil.slice(1).forEach(({ x, y }, place) => {
  const before = coil[place]!;
  lengths.push(lengths[place]! + Math.hypot(x - before.x, y - before.y));
});

export const coilLength = lengths.at(-1)!;

export function pointOnCoil(length: number): Point {
  const wanted = clamp(length, 0, coilLength);
  // Length 0 would find vertex 0, which has none before it, hence the minimum of 1.
  const next = Math.max(
    1,
    lengths.findIndex((known) => known >= wanted),
  );
  const [from, to] = [coil[next - 1]!, coil[next]!];
  const share = (wanted - lengths[next - 1]!) / (lengths[next]! - lengths[next - 1]!);
  return { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share };
}

/** The way from one length to another, by its corners. */
export const coilBetween = (start: number, end: number): readonly Point[] =>
  start >= end
    ? []
    : [
        pointOnCoil(start),
        ...coil.filter((_, place) => lengths[place]! > start && lengths[place]! < end),
        pointOnCoil(end),
      ];
