/*
 * Times fitPassage on one ordinance passage in a box of 144 by 230; the passage is built
 * beforehand, so choosing it isn't measured.
 */
import type { Benchmark } from '../../../../tools/run/bench-types.ts';
import { fitPassage } from './fit-passage.ts';
import { passageOfHour } from './passage-of-hour.ts';

const longest = passageOfHour({ hourBranch: 10, termIndex: 18 }).body['zh-Hant'];

export default [
  {
    name: 'Desk: the longest passage fitted to its page',
    // 20 ms on a processor that is four times slower.
    aim: '5 ms',
    run: () => void fitPassage(longest, { width: 144, height: 230 }),
  },
] satisfies readonly Benchmark[];
