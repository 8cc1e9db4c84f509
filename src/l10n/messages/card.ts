import type { Messages } from '../message.ts';

/** The sign card, its back, its photos and its viewer. */
export const card = {
  // Faces and turning
  cardFrontLabel: { en: 'Front', zh: '正面', note: 'One side of the card, only spoken' },
  cardBackLabel: { en: 'Back', zh: '背面', note: 'The other side of the card, only spoken' },
  cardTapToTurnOver: { en: 'Tap to turn over', zh: '轻点翻面' },
  cardTapToTurnBack: { en: 'Tap to turn back', zh: '轻点翻回' },
  positionCaption: {
    args: { label: 'text', position: 'int', total: 'int' },
    en: '{label} · {position} / {total}',
    zh: '{label} · {position} / {total}',
  },
  cardWordLabel: { en: 'Card', zh: '签' },
  revealAgain: {
    args: { hexagram: 'text' },
    en: 'Show the change of {hexagram} again',
    zh: '再看一遍{hexagram}的变化',
  },
  signChangeArrow: {
    args: { toName: 'text', fromName: 'text' },
    en: '{fromName} → {toName}',
    zh: '{fromName} 之 {toName}',
  },
  relatingConnector: {
    en: 'to',
    zh: '之',
    note: 'Between two hexagrams, one of which turns into the other',
  },

  // The front
  cardSlipCaption: {
    args: { number: 'int', yearName: 'text', branch: 'text' },
    en: 'Card {number} · Year of {yearName} · {branch, select, zi{Rat} chou{Ox} yin{Tiger} mao{Rabbit} chen{Dragon} si{Snake} wu{Horse} wei{Goat} shen{Monkey} you{Rooster} xu{Dog} hai{Boar} other{}} hour',
    zh: '第{number}签 · {yearName}年 · {branch, select, zi{子} chou{丑} yin{寅} mao{卯} chen{辰} si{巳} wu{午} wei{未} shen{申} you{酉} xu{戌} hai{亥} other{}}时',
  },
  cardQuestionLine: {
    args: { question: 'text' },
    en: 'Question: {question}',
    zh: '所问：{question}',
  },
  cardFullTextInRead: { en: 'Full text in Read', zh: '全文在解读页' },
  cardReadFullCommentary: { en: 'Read the full commentary', zh: '读全文' },
  cardRetry: { en: 'Retry', zh: '重试' },
  noCardOnDay: { en: 'No card from this day', zh: '这一天没有起签' },

  // How it was cast
  castMethodLine: {
    args: { methodName: 'text' },
    en: 'Method: {methodName}',
    zh: '起法：{methodName}',
  },
  castMethodSummary: {
    args: { method: 'text', natal: 'text' },
    en: 'Method: {method}, natal {natal}',
    zh: '起法：{method}，本命{natal}',
  },
  castLabelDailyWithYou: { en: 'Daily · With you', zh: '晨签 · 与你' },
  castLabelQuestionWithYou: { en: 'Question · With you', zh: '写问 · 与你' },
  castLabelMomentWithYou: { en: 'Moment · With you', zh: '此刻 · 与你' },
  castLabelMomentWithYouQuestionDotted: {
    en: 'Moment · With you · Question',
    zh: '此刻 · 与你 · 所问',
  },
  castLabelDailyWithYouPlain: { en: 'Daily, with you', zh: '晨签与你' },
  castLabelQuestionWithYouPlain: { en: 'Question, with you', zh: '写问与你' },
  castLabelMomentWithYouPlain: { en: 'Moment, with you', zh: '此刻与你' },
  castLabelMomentWithYouQuestionPlain: { en: 'Moment, with you, question', zh: '此刻与你，所问' },
  castLabelMomentWithYouQuestion: { en: 'Moment with you · Question', zh: '此刻与你 · 所问' },
  castLabelMomentWithYouNatal: { en: 'Moment with you · Natal', zh: '此刻与你 · 本命' },
  castLabelMomentWithYouDial: { en: 'Moment with you · This dial', zh: '此刻与你 · 这枚心盘' },
  thisDialLabel: { en: 'This dial', zh: '这枚心盘' },

  // The natal mark
  cardNatalSealLabel: {
    args: { caption: 'text' },
    en: 'Natal seal, {caption}',
    zh: '本命印，{caption}',
  },
  cardNatalYearLine: {
    args: { year: 'text', animal: 'text', third: 'text', fourth: 'text' },
    en: 'Year of {year} · {animal} · {third} · {fourth}',
    zh: '{year}年生 · 属{animal} · {third} · {fourth}',
  },

  // Notes
  cardNote: {
    en: 'Note',
    zh: '记一句',
    room: 'cardAction',
    note: 'Button, a verb: write a line about the card',
  },
  cardEditNote: {
    en: 'Edit note',
    zh: '改一句',
    room: 'cardAction',
    note: 'Button, a verb: change the line',
  },
  writeNoteAction: { en: 'Write a note', zh: '写一句' },
  notePromptNow: { en: 'Note what you think now', zh: '记一句现在的想法' },
  askedThenNotePrompt: {
    args: { question: 'text' },
    en: 'You asked: {question}. Note what you think now.',
    zh: '当时问的是：{question}。记一句现在的想法',
  },
  cardYouAskedNote: {
    args: { question: 'text' },
    en: 'You asked: {question}. Note what you think now.',
    zh: '当时问的是：{question}。记一句现在的想法',
  },
  askedQuestionRecall: {
    args: { question: 'text' },
    en: 'You asked: {question}',
    zh: '当时问的是：{question}',
  },
  noteNotKept: {
    en: 'The note couldn’t be saved. It’s still here; try again.',
    zh: '这一句没能保存，内容还在，请再试一次。',
  },

  // Buttons below the card
  askAction: {
    en: 'Ask',
    zh: '提问',
    room: 'cardAction',
    note: 'Button, a verb: ask about the card',
  },
  cardRead: {
    en: 'Read',
    zh: '解读',
    room: 'cardAction',
    note: 'Button, a verb: read what the card means',
  },
  cardKeep: {
    en: 'Keep',
    zh: '收藏',
    room: 'cardAction',
    note: 'Button, a verb: put the card among the favorites',
  },
  cardKept: {
    en: 'Kept',
    zh: '已收藏',
    room: 'cardAction',
    note: 'The same button, when the card is among the favorites',
  },
  shareAction: { en: 'Share', zh: '分享', room: 'cardAction', note: 'Button, a verb' },
  shelfFilterHint: {
    args: { filterName: 'text' },
    en: 'Filter the Daybook by {filterName}',
    zh: '可在签架按{filterName}筛选',
  },
  shelfKeptQuoted: { en: '“Kept”', zh: '「收藏」' },

  // Deleting and washing away
  cardDeleteAction: { en: 'Delete this card', zh: '删除此签' },
  cardHoldThisToWash: { en: 'Hold the card to wash it away', zh: '长按签面，洗去此签' },
  cardHoldToWashHint: { en: 'Hold a card to wash it away', zh: '长按一支签，可将其洗去' },
  cardWashedAway: { en: 'Card washed away', zh: '已洗去此签' },
  cardRestore: { en: 'Restore', zh: '复原', note: 'Button: puts a removed card back' },
  cardRestored: { en: 'Restored', zh: '已复原' },
  cardBackAgain: {
    args: { cardNames: 'text' },
    en: 'Washed away, and now back in the Daybook: {cardNames}',
    zh: '已被洗去，现已放回签架：{cardNames}',
    note: 'When somebody has written on a card that another of their devices had removed. Mostly one',
  },
  cardStayed: {
    en: 'The card couldn’t be washed away. It’s still in the Daybook.',
    zh: '这支签没能洗去，还在签架上。',
  },

  // Adding photos
  photoAdd: { en: 'Add photo', zh: '加照片' },
  addPhotosCount: {
    args: { photoCount: 'int' },
    en: 'Add photos · {photoCount} so far',
    zh: '加照片 · 已有 {photoCount} 张',
  },
  photoTake: { en: 'Take photo', zh: '拍照' },
  photoChooseFromLibrary: { en: 'Choose from library', zh: '从相册选' },
  photoPickMultiple: { en: 'Select multiple photos', zh: '可多选' },
  photosPerCardLimit: {
    args: { maxPhotos: 'int' },
    en: 'Up to {maxPhotos} photos per card',
    zh: '每支签最多 {maxPhotos} 张',
  },
  cardPhotosSaveFailed: {
    args: { count: 'int' },
    en: '{count, plural, one{Couldn’t save 1 photo; try again} other{Couldn’t save {count} photos; try again}}',
    zh: '{count} 张未能保存，稍后重试',
  },
  cardPhotosOverLimit: {
    args: { extra: 'int' },
    en: 'Up to 4 photos per card; {extra, plural, one{1 extra was} other{{extra} extra were}} not added',
    zh: '每支签最多 4 张，多选的 {extra} 张未加入',
  },
  cardPhotosAlreadyOn: {
    args: { count: 'int' },
    en: '{count, plural, one{1 photo is} other{{count} photos are}} already on this card',
    zh: '{count} 张已在这支签里',
  },
  cardClauseSeparator: { en: '; ', zh: '；' },
  photoAccessDenied: {
    en: 'Couldn’t open Photos or the camera. Allow access in Settings.',
    zh: '未能打开相册或相机。在系统设置中允许访问',
  },

  // Looking at photos
  photoTapToEnlarge: { en: 'Tap a photo to enlarge', zh: '轻点照片放大' },
  photoNumber: {
    args: { number: 'int', total: 'int' },
    en: 'Photo {number} of {total}',
    zh: '第 {number} 张照片，共 {total} 张',
  },
  previousPhotoAction: { en: 'Previous photo', zh: '上一张' },
  nextPhotoAction: { en: 'Next photo', zh: '下一张' },
  cardDeletePhotoConfirm: { en: 'Delete this photo?', zh: '删除这张照片？' },
  photoLoadFailed: { en: 'Couldn’t load', zh: '照片未能载入' },
  photoNotOnDevice: { en: 'Not on this device', zh: '照片不在本机' },
  photoNotReachable: { en: 'Not available right now', zh: '照片暂时取不到' },

  // Saving to the photo library
  saveToAlbumAction: { en: 'Save to Photos', zh: '存到相册' },
  saveToPhotos: { en: 'Save to Photos', zh: '存入相册' },
  savedToPhotos: { en: 'Picture saved', zh: '图片已保存' },
  photoSaveFailed: {
    en: 'Couldn’t save to Photos. Try again later.',
    zh: '未能存入相册，稍后重试',
  },
  photoSaveDenied: {
    en: 'Couldn’t save to Photos. Allow photo access in Settings.',
    zh: '未能存到相册。在系统设置中允许添加照片',
  },
} as const satisfies Messages;
