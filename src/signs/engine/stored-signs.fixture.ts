/*
 * Holds casting requests as they were saved, each beside the sign, hashes and action ids that
 * belong to it, so that a cast made again can be compared with them. The requests differ in what
 * they leave out: some name no hash rule, lunar rule or casting method, and such gaps have to go
 * on being read in one fixed way. Most records share one instant, and the seeded ones also share a
 * base request.
 */
import type { DeviceZone } from '#calendar/zone-clock.ts';

export const utcDevice: DeviceZone = {
  id: 'UTC',
  // Zero whatever moment is asked about, so a result can't depend on the zone of the machine that
  // runs it.
  offsetMinutesAt: () => 0,
  abbreviationAt: () => 'UTC',
};

export const seedId = '00000000-0000-4000-8000-000000000000';
/**
 * Records that name no time of their own use this one. The values beside them belong to this very
 * instant, so it has to stay as it is.
 */
const instant = '1984-02-02T00:30:00.000Z';
/**
 * The seeded records spread this first and write their own fields after it, so the later field
 * wins: the one with a question raises layer from 0 to 2 but keeps rule now/1, while the daily one
 * replaces the rule with daily-seed/2.
 */
const now = {
  instant,
  pillarDayPolicy: 'civil_00',
  clockPolicy: 'civil',
  solarRule: 'solar-vsop87d-189/2',
  rule: 'now/1',
  layer: 0,
  seedId,
};

interface StoredSign {
  /**
   * Loosely typed, so that a record can lack fields that newer requests have. A missing field
   * carries meaning: without a hashRule, strings are hashed over UTF-16 units.
   */
  readonly request: Readonly<Record<string, unknown>>;
  /**
   * Written like SignContent's transition. Upper 0 and lower 9 on the dial give 泰 静: counted round
   * the eight, 0 is 坤 and 9 is 乾.
   */
  readonly sign: string;
  readonly id: string;
  readonly omenKey: string;
  /**
   * Ids parted by spaces, in the order chosen. Built-in actions are sorted by score and then by
   * hash, so the order counts too.
   */
  readonly actions: string;
}

/**
 * Requests as they lie on people's devices, of every method and from every time of the rules. What
 * stands beside them is for ever: never bring it up to date, mend the engine.
 */
export const storedSigns: Readonly<Record<string, StoredSign>> = {
  'time, with no rule recorded': {
    request: { instant },
    sign: '噬嗑 之 颐',
    id: 'ac4b419e',
    omenKey: '3723fc39',
    actions: 'd6 d1 c4',
  },
  'time after 23:00, when the lunar date changed with the day': {
    request: {
      instant: '1996-07-15T15:30:00.000Z',
      tzOffsetMinutes: 480,
      conditions: ['tools', 'outdoor'],
    },
    sign: '履 之 中孚',
    id: '7999795b',
    omenKey: '98989783',
    actions: 'd4 d6 d1',
  },
  'time by the newer lunar table': {
    request: { instant: '1996-07-15T12:00:00.000Z', lunarRule: 'lunar-hko/2' },
    sign: '丰 之 小过',
    id: 'b8be1ac1',
    omenKey: 'ee50fc6a',
    actions: 'r1 r3 r4',
  },
  'text, hashed over UTF-16 units': {
    request: { instant, methodKind: 'text', text: ' 你好 🪙\n' },
    sign: '家人 之 益',
    id: '70762358',
    omenKey: '2b934b07',
    actions: 'd3 c6 d7',
  },
  'daily without a seed': {
    request: { instant, tzOffsetMinutes: 480, tzLabel: 'CST', methodKind: 'daily' },
    sign: '大壮 之 丰',
    id: '2839e4ae',
    omenKey: '533cc1a9',
    actions: 'r1 r3 r5',
  },
  'two numbers': {
    request: { instant, methodKind: 'numbers', a: 3, b: 999_999 },
    sign: '旅 之 离',
    id: 'acdda0eb',
    omenKey: '561290b4',
    actions: 'x1 x2 d3',
  },
  'three numbers': {
    request: { instant, methodKind: 'numbers', a: 3, b: 5, c: 7 },
    sign: '鼎 之 大有',
    id: 'f78b1501',
    omenKey: '1cb91476',
    actions: 'v2 w3 w1',
  },
  'dial, no line moving': {
    request: { instant, methodKind: 'dial', upper: 0, lower: 9 },
    sign: '泰 静',
    id: '4f06c999',
    omenKey: '83bcad4e',
    actions: 'c6 d7 r4',
  },
  'coins under apparent solar time, hashed over scalar values': {
    request: {
      instant,
      place: '🪙',
      methodKind: 'coins',
      coins: [6, 7, 8, 9, 7, 8],
      pillarDayPolicy: 'zi_23',
      clockPolicy: 'apparent_solar',
      solarRule: 'solar-vsop87d-189/2',
      hashRule: 'fnv1a-scalar/2',
      lunarRule: 'lunar-hko/2',
      solarDeltaSeconds: -1800,
    },
    sign: '困 之 节',
    id: 'db7a2296',
    omenKey: '2dbf510a',
    actions: 'x2 x1 c6',
  },
  'observed, at a microsecond': {
    request: {
      instant: '2025-03-04T05:06:07.123456Z',
      facing: 202.5,
      methodKind: 'observed',
      objectNumber: 4,
      directionTrigram: 3,
    },
    sign: '丰 之 革',
    id: 'e26c2873',
    omenKey: 'd6bc84a0',
    actions: 'r6 r4 r5',
  },
  'now, from the seed': {
    request: now,
    sign: '比 之 坤',
    id: '40c556cd',
    omenKey: '1b361f2a',
    actions: 'x2 x1 d3',
  },
  'a question, with birth data': {
    request: {
      ...now,
      methodKind: 'text',
      layer: 2,
      natalToken: 'a95de4ed14725205923f4755a5a821721118f5229ca5ec0ca1eb184c1226dac3',
      natalPrecision: 'ymdh',
      natalStar: 7,
      question: '去不去？',
      hashRule: 'fnv1a-scalar/2',
      lunarRule: 'lunar-hko/2',
    },
    sign: '涣 之 观',
    id: 'bf080653',
    omenKey: '8f95c4dc',
    actions: 'd3 d6 x1',
  },
  'daily, from the seed': {
    request: {
      ...now,
      methodKind: 'daily',
      anchorDate: '2024-02-10',
      homeTimezone: 'Asia/Shanghai',
      rule: 'daily-seed/2',
    },
    sign: '节 之 兑',
    id: '4e6dad11',
    omenKey: '5b8384a6',
    actions: 'x2 x1 d6',
  },
};
