import type { Messages } from '../message.ts';

/** Sounds and their voices. */
export const sound = {
  // Choosing sounds
  soundTitle: { en: 'Sound', zh: '声音' },
  soundSilent: { en: 'Silent', zh: '静音' },
  soundHapticsStayOn: { en: 'Haptics stay on', zh: '触感照常' },
  soundRestoreSuggested: { en: 'Restore suggested', zh: '恢复推荐' },
  soundGroupDialLabel: { en: 'Dial', zh: '转盘' },
  soundGroupDialHint: { en: 'Notches turning and the dial coming to rest.', zh: '过齿、滑停。' },
  soundGroupCastLabel: { en: 'Casting', zh: '起签' },
  soundGroupCastHint: {
    en: 'A tone as the ring fills, the hexagram forms, or you tap “Cast”.',
    zh: '转满、成卦、轻点「起签」时的一声。',
  },
  soundGroupTurnLabel: { en: 'Turning the card', zh: '翻签' },
  soundGroupTurnHint: {
    en: 'Paper sounds for turning over, changing cards, rising, sinking back, and setting down the pen.',
    zh: '翻面、换签、升起、沉回、落笔时的纸声。',
  },
  soundGroupCardsLabel: { en: 'Cards', zh: '卡片' },
  soundGroupCardsHint: {
    en: 'Today and method cards opening and closing.',
    zh: '今日卡与方法卡展开、收起时落定。',
  },
  soundGroupCoinsLabel: { en: 'Coins', zh: '铜钱' },
  soundGroupCoinsHint: {
    en: 'The toss from your hand, each coin landing, the last strike that forms the hexagram.',
    zh: '离手一摇、各枚落地、成卦最后一击。',
  },
  soundGroupSealLabel: { en: 'Seal', zh: '盖印' },
  soundGroupSealHint: { en: 'The instant the seal meets the paper.', zh: '印面触纸的一刻。' },

  // Voices of each sound
  soundStiffBoardDescription: { en: 'A stiff board coming to rest.', zh: '硬衬纸板落地。' },
  soundDialBoxwoodLabel: { en: 'Wood · Wan’an dial of Huizhou', zh: '木齿 · 徽州万安盘' },
  soundDialBoxwoodHint: { en: 'Boxwood teeth, deep and warm.', zh: '黄杨木齿，沉实微温。' },
  soundDialPineLabel: { en: 'Pine · Plain wooden scale', zh: '松木 · 简木刻度' },
  soundDialPineHint: { en: 'A pine body, crisp and light.', zh: '松木体腔，清脆轻快。' },
  soundDialBrassLabel: { en: 'Brass · Qing brass dial', zh: '铜齿 · 清铜罗经' },
  soundDialBrassHint: {
    en: 'Brass teeth with a fine grain, precise and bright.',
    zh: '铜齿带微粒，精细明亮。',
  },
  soundCastBronzeBowlLabel: { en: 'Bronze bowl', zh: '青铜钵' },
  soundCastBronzeBowlHint: {
    en: 'Two close tones beating softly; a deep, far resonance.',
    zh: '双音微颤，余音沉稳幽远。',
  },
  soundCastStoneChimeLabel: { en: 'Stone chime', zh: '磬' },
  soundCastStoneChimeHint: {
    en: 'The ring of stone, clear and bright.',
    zh: '金石之声，清朗明净。',
  },
  soundTurnXuanLabel: { en: 'Xuan paper', zh: '宣纸' },
  soundTurnXuanHint: { en: 'Soft creases, a warm grain.', zh: '折痕细软，颗粒微温。' },
  soundTurnBambooLabel: { en: 'Bamboo paper', zh: '竹纸' },
  soundTurnBambooHint: {
    en: 'Tough bamboo paper, dry and crisp as it falls.',
    zh: '韧性竹纸，声脆干落。',
  },
  soundTurnBookLabel: { en: 'Book leaves', zh: '书页' },
  soundTurnBookHint: {
    en: 'Old pages turning, supple and hushed.',
    zh: '古籍纸张翻动，柔韧静穆。',
  },
  soundCardsTomeLabel: { en: 'Tome', zh: '书册', note: 'Sound of a card: like a heavy book' },
  soundCardsTomeHint: {
    en: 'A thick volume set down on the desk, a soft thud.',
    zh: '厚册搁在桌上的闷响。',
  },
  soundCardsBoardLabel: { en: 'Board', zh: '纸板', note: 'Sound of a card: like cardboard' },
  soundCardsCardLabel: { en: 'Card stock', zh: '卡纸' },
  soundCardsCardHint: { en: 'Card stock falling lightly on the desk.', zh: '卡纸轻落桌面。' },
  soundCoinsCupronickelLabel: { en: 'Cupronickel', zh: '白铜' },
  soundCoinsCupronickelHint: {
    en: 'Cupronickel striking clear and landing on the tray.',
    zh: '白铜清亮撞击与落托。',
  },
  soundCoinsBronzeLabel: { en: 'Bronze', zh: '青铜' },
  soundCoinsBronzeHint: {
    en: 'Thick old bronze coins, full and solid.',
    zh: '厚古青铜钱，浑厚敦实。',
  },
  soundCoinsBrassLabel: { en: 'Brass', zh: '黄铜' },
  soundCoinsBrassHint: {
    en: 'Ming and Qing brass coins, crisp as they meet and fall.',
    zh: '明清黄铜钱，碰落脆爽。',
  },
  soundSealStoneLabel: { en: 'Stone seal', zh: '石印' },
  soundSealStoneHint: {
    en: 'Shoushan stone pressed into xuan paper, muffled and solid.',
    zh: '寿山石压宣纸，沉闷厚实。',
  },
  soundSealBluestoneLabel: { en: 'Bluestone', zh: '青石' },
  soundSealBluestoneHint: {
    en: 'A bluestone seal pressed hard, dense and dark.',
    zh: '青石印章重按，质感沉郁。',
  },
  soundSealWoodLabel: { en: 'Wooden seal', zh: '木印' },
  soundSealWoodHint: { en: 'A carved hardwood seal, brief and plain.', zh: '硬木雕印，短促朴拙。' },
} as const satisfies Messages;
