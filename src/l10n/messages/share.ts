import type { Messages } from '../message.ts';

/** Pictures to share. */
export const share = {
  // A card as a picture
  cardShareThisCard: { en: 'Share this card', zh: '分享这支签' },
  cardShareFaceOnly: { en: 'Face only', zh: '只签面' },
  cardShareFaceAndBack: { en: 'Face + back', zh: '签面 + 背面' },
  cardShareIncludeQuestion: { en: 'Include question', zh: '带上所问' },
  cardShareIncludeNatal: { en: 'Include natal', zh: '带上本命' },

  // A birth as a picture
  natalShareIncludePillars: { en: 'Include Four Pillars', zh: '带上四柱' },
  natalShareRevealsBirth: {
    en: 'Reveals your birth date and hour',
    zh: '可由此推出出生日期与时辰',
  },
  natalImageFileName: {
    args: { stamp: 'text' },
    en: 'tessavel-birth-{stamp}.png',
    zh: '霁川-生辰-{stamp}.png',
  },
  birthSkyTagline: { en: 'The sky of a birth', zh: '出生那一刻的天' },
  natalHideYear: { en: 'Hide year', zh: '隐去年份' },

  // Making and handing over
  imagePreparing: { en: 'Preparing…', zh: '正在生成…' },
  shareImageAction: { en: 'Share image', zh: '分享图片' },
  shareOpenFailed: { en: 'Couldn’t open sharing. Try again later.', zh: '未能打开分享，稍后重试' },
  saveAsWallpaperAction: { en: 'Wallpaper', zh: '存为壁纸' },
} as const satisfies Messages;
