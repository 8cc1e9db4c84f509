import { floorMod } from '#base/numbers.ts';

/** The same phrase in both Chinese scripts. */
export interface CulminationPhrase {
  readonly simplified: string;
  readonly traditional: string;
}

/** Which stars the old calendar has on the meridian at dusk and at dawn, from the first month on. */
const phrases = [
  ['昏参中', '昏參中', '旦尾中', '旦尾中'],
  ['昏弧中', '昏弧中', '旦建星中', '旦建星中'],
  ['昏七星中', '昏七星中', '旦牵牛中', '旦牽牛中'],
  ['昏翼中', '昏翼中', '旦婺女中', '旦婺女中'],
  ['昏亢中', '昏亢中', '旦危中', '旦危中'],
  ['昏火中', '昏火中', '旦奎中', '旦奎中'],
  ['昏建星中', '昏建星中', '旦毕中', '旦畢中'],
  ['昏牵牛中', '昏牽牛中', '旦觜觿中', '旦觜觿中'],
  ['昏虚中', '昏虛中', '旦柳中', '旦柳中'],
  ['昏危中', '昏危中', '旦七星中', '旦七星中'],
  ['昏东辟中', '昏東辟中', '旦轸中', '旦軫中'],
  ['昏娄中', '昏婁中', '旦氐中', '旦氐中'],
] as const;

/** The dawn phrase before noon, the dusk phrase after it. */
export function culminationPhrase(localHour: number, termIndex: number): CulminationPhrase {
  const [dusk, duskTraditional, dawn, dawnTraditional] = phrases[floorMod(termIndex, 24) >> 1]!;
  return localHour < 12
    ? { simplified: dawn, traditional: dawnTraditional }
    : { simplified: dusk, traditional: duskTraditional };
}
