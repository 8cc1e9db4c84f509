import { clamp } from '#base/numbers.ts';
import { easeOut } from './curves.ts';

const share = (value: number): number => clamp(value, 0, 1);

/**
 * How visible a piece is while a view goes through its stages 0, 1 and 2: it comes with one stage
 * (0: there from the start) and goes with another (2 or more: never).
 */
export function stagedLayerOpacity(enter: number, leave: number, progress: number): number {
  const come =
    enter === 0
      ? 1
      : enter === 1
        ? easeOut(share((progress - 0.25) / 0.75))
        : share((progress - 1.3) / 0.7);
  const go = leave === 0 ? share(progress / 0.5) : leave === 1 ? share((progress - 1) / 0.4) : 0;
  return come * (1 - go);
}

/** The same evenly, one stage for one unit of progress: for what takes up room. */
export function stagedLayerOpacityLinear(enter: number, leave: number, progress: number): number {
  const come = enter === 0 ? 1 : share(progress - (enter - 1));
  const go = leave > 1 ? 0 : share(progress - leave);
  return come * (1 - go);
}
