type Culmination = readonly [dusk: string, dawn: string];

/** The stars that stand in the south at dusk and at dawn, month by month, as the old book has them. */
const simplified: readonly Culmination[] = [
  ['昏参中', '旦尾中'],
  ['昏弧中', '旦建星中'],
  ['昏七星中', '旦牵牛中'],
  ['昏翼中', '旦婺女中'],
  ['昏亢中', '旦危中'],
  ['昏火中', '旦奎中'],
  ['昏建星中', '旦毕中'],
  ['昏牵牛中', '旦觜觿中'],
  ['昏虚中', '旦柳中'],
  ['昏危中', '旦七星中'],
  ['昏东辟中', '旦轸中'],
  ['昏娄中', '旦氐中'],
];
const traditionalForms: Readonly<Record<string, string>> = {
  ...{ 参: '參', 牵: '牽', 毕: '畢', 虚: '虛', 东: '東', 轸: '軫', 娄: '婁' },
};

interface CulminationAt {
  readonly termIndex: number;
  readonly hour: number;
  readonly isTraditional: boolean;
}

export function culminationOf({ termIndex, hour, isTraditional }: CulminationAt): string {
  const [dusk, dawn] = simplified[Math.floor(termIndex / 2)]!;
  const words = hour < 12 ? dawn : dusk;
  return isTraditional ? [...words].map((sign) => traditionalForms[sign] ?? sign).join('') : words;
}
