/** The parts of the app's sound that a person can voice separately, in the order of the page. */
export const soundGroups = ['dial', 'cast', 'flip', 'card', 'coin', 'seal'] as const;

export type SoundGroup = (typeof soundGroups)[number];

/** The option that silences a group; its pulses go on. */
export const soundOff = 'off';

/** One way to voice a group: which rendition it takes for each sound key. */
export interface SoundVariant {
  readonly id: string;
  readonly title: string;
  readonly description: string;
  readonly renditions: Readonly<Record<string, string>>;
}

/** The first option of each group is the suggested one. */
const variants: Record<SoundGroup, readonly [SoundVariant, ...SoundVariant[]]> = {
  dial: [
    {
      id: 'boxwood',
      title: '木齿 · 徽州万安盘',
      description: '黄杨木齿，沉实微温。',
      renditions: { wood_tick: 'boxwood', wood_settle: 'oak' },
    },
    {
      id: 'pine',
      title: '松木 · 简木刻度',
      description: '松木体腔，清脆轻快。',
      renditions: { wood_tick: 'pine', wood_settle: 'pine' },
    },
    {
      id: 'brass',
      title: '铜齿 · 清铜罗经',
      description: '铜齿带微粒，精细明亮。',
      renditions: { wood_tick: 'brass', wood_settle: 'walnut' },
    },
  ],
  cast: [
    {
      id: 'bowl',
      title: '青铜钵',
      description: '双音微颤，余音沉稳幽远。',
      renditions: { bell_strike: 'bowl', paper_rise: 'xuan' },
    },
    {
      id: 'qing',
      title: '磬',
      description: '金石之声，清朗明净。',
      renditions: { bell_strike: 'qing', paper_rise: 'bamboo' },
    },
  ],
  flip: [
    {
      id: 'xuan',
      title: '宣纸',
      description: '折痕细软，颗粒微温。',
      renditions: {
        paper_flip: 'xuan',
        paper_shuffle: 'card',
        paper_sink: 'card',
        ink_wash: 'basin',
      },
    },
    {
      id: 'bamboo',
      title: '竹纸',
      description: '韧性竹纸，声脆干落。',
      renditions: {
        paper_flip: 'bamboo',
        paper_shuffle: 'bamboo',
        paper_sink: 'bamboo',
        ink_wash: 'basin',
      },
    },
    {
      id: 'book',
      title: '书页',
      description: '古籍纸张翻动，柔韧静穆。',
      renditions: {
        paper_flip: 'book',
        paper_shuffle: 'stiff',
        paper_sink: 'xuan',
        ink_wash: 'basin',
      },
    },
  ],
  card: [
    {
      id: 'book',
      title: '书册',
      description: '厚册搁在桌上的闷响。',
      renditions: { paper_settle: 'book' },
    },
    {
      id: 'board',
      title: '纸板',
      description: '硬衬纸板落地。',
      renditions: { paper_settle: 'board' },
    },
    {
      id: 'card',
      title: '卡片',
      description: '卡纸轻落桌面。',
      renditions: { paper_settle: 'card' },
    },
  ],
  coin: [
    {
      id: 'cupronickel',
      title: '白铜',
      description: '白铜清亮撞击与落托。',
      renditions: {
        coin_toss: 'cupronickel',
        coin_rattle: 'cupronickel',
        coin_land: 'cupronickel',
      },
    },
    {
      id: 'bronze',
      title: '青铜',
      description: '厚古青铜钱，浑厚敦实。',
      renditions: { coin_toss: 'bronze', coin_rattle: 'bronze', coin_land: 'bronze' },
    },
    {
      id: 'brass',
      title: '黄铜',
      description: '明清黄铜钱，碰落脆爽。',
      renditions: { coin_toss: 'brass', coin_rattle: 'brass', coin_land: 'mixed' },
    },
  ],
  seal: [
    {
      id: 'stone',
      title: '石印',
      description: '寿山石压宣纸，沉闷厚实。',
      renditions: { seal_press: 'stone' },
    },
    {
      id: 'slate',
      title: '青石',
      description: '青石印章重按，质感沉郁。',
      renditions: { seal_press: 'slate' },
    },
    {
      id: 'wood',
      title: '木印',
      description: '硬木雕印，短促朴拙。',
      renditions: { seal_press: 'wood' },
    },
  ],
};

const offVariant: SoundVariant = {
  id: soundOff,
  title: '静',
  description: '本组不出声（触感照常）',
  renditions: {},
};

export function soundVariantsFor(group: SoundGroup): readonly SoundVariant[] {
  return variants[group];
}

export function defaultSoundVariant(group: SoundGroup): SoundVariant {
  return variants[group][0];
}

export function soundVariantById(group: SoundGroup, id: string): SoundVariant {
  if (id === soundOff) return offVariant;
  return variants[group].find((variant) => variant.id === id) ?? defaultSoundVariant(group);
}

/** An option id as it may be stored, made one that the group has. */
export function validSoundOptionId(group: SoundGroup, text: string | undefined): string {
  return soundVariantById(group, text?.trim() ?? '').id;
}
