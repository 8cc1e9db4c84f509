/** How a hexagram stands: open, settled, advancing, holding, in trouble or stuck. */
export type TrendStance = 'tong' | 'an' | 'jin' | 'shou' | 'bian' | 'zu';

// biome-ignore format: eight a row, in King Wen order
export const stances: readonly TrendStance[] = [
  'jin', 'an', 'bian', 'shou', 'shou', 'bian', 'jin', 'an',
  'shou', 'jin', 'tong', 'zu', 'tong', 'tong', 'an', 'tong',
  'tong', 'bian', 'tong', 'shou', 'bian', 'an', 'zu', 'jin',
  'jin', 'shou', 'shou', 'zu', 'bian', 'tong', 'tong', 'an',
  'shou', 'jin', 'tong', 'zu', 'an', 'bian', 'zu', 'tong',
  'shou', 'tong', 'jin', 'bian', 'tong', 'jin', 'zu', 'an',
  'bian', 'jin', 'bian', 'shou', 'jin', 'zu', 'tong', 'jin',
  'jin', 'tong', 'bian', 'shou', 'an', 'shou', 'an', 'bian',
];

type VerdictRow = Readonly<Record<TrendStance, string>>;

/** From one stance to another; where nothing changes, both are the same. */
// biome-ignore format: a table reads by its columns
export const shiftVerdicts: Readonly<Record<TrendStance, VerdictRow>> = {
  tong: { tong: '可进', an: '落定', jin: '可进', shou: '宜收', bian: '稳进', zu: '宜缓' },
  an:   { tong: '可进', an: '照旧', jin: '可进', shou: '宜守', bian: '稳进', zu: '宜守' },
  jin:  { tong: '可进', an: '落定', jin: '可进', shou: '宜收', bian: '稳进', zu: '宜缓' },
  shou: { tong: '可进', an: '落定', jin: '可进', shou: '宜守', bian: '稳进', zu: '宜缓' },
  bian: { tong: '可进', an: '落定', jin: '可进', shou: '宜收', bian: '稳进', zu: '宜缓' },
  zu:   { tong: '可进', an: '落定', jin: '可进', shou: '宜守', bian: '稳进', zu: '宜缓' },
};

/** Where only one line changes and a paragraph is written for it: by hexagram and line. */
export const aloneVerdicts: Readonly<Record<number, Readonly<Record<number, string>>>> = {
  1: { 6: '宜收' },
  3: { 5: '稳进', 6: '宜缓' },
  4: { 2: '稳进', 6: '稳进' },
  7: { 1: '稳进', 3: '宜缓' },
  10: { 3: '宜缓' },
  11: { 6: '宜收' },
  13: { 2: '稳进' },
  16: { 1: '宜收', 6: '宜收' },
  18: { 4: '稳进', 6: '宜收' },
  19: { 4: '稳进' },
  20: { 1: '稳进', 4: '稳进' },
  21: { 6: '宜缓' },
  23: { 4: '宜缓' },
  25: { 1: '可进', 3: '稳进', 6: '宜收' },
  26: { 1: '宜守' },
  28: { 6: '宜缓' },
  29: { 6: '宜缓' },
  30: { 3: '宜收' },
  31: { 3: '稳进', 4: '稳进' },
  32: { 1: '宜缓', 3: '照旧', 6: '照旧' },
  33: { 1: '宜守', 6: '宜收' },
  34: { 6: '宜缓' },
  35: { 5: '稳进', 6: '宜收' },
  37: { 3: '宜守' },
  38: { 6: '稳进' },
  40: { 5: '稳进' },
  42: { 6: '宜收' },
  43: { 3: '稳进', 6: '宜收' },
  44: { 1: '宜守', 4: '宜缓' },
  45: { 2: '稳进' },
  47: { 2: '宜守' },
  49: { 3: '稳进', 6: '落定' },
  50: { 4: '宜收' },
  51: { 6: '宜缓' },
  53: { 6: '落定' },
  54: { 6: '宜缓' },
  55: { 4: '稳进', 6: '宜收' },
  56: { 1: '稳进', 3: '宜缓' },
  57: { 3: '稳进', 6: '宜守' },
  58: { 1: '照旧', 3: '宜收' },
  62: { 1: '宜守', 3: '宜守', 6: '宜收' },
  63: { 6: '宜收' },
  64: { 1: '宜缓', 3: '稳进', 6: '宜收' },
};
