import type { Messages } from '../message.ts';

/** Words and marks that many screens share. */
export const common = {
  // The app's name
  productNamePlain: { en: 'Tessavel', zh: '霁川' },
  productNameLabel: { en: 'Tessavel', zh: '霁川' },
  productNamePrefixed: { args: { title: 'text' }, en: 'Tessavel · {title}', zh: '霁川 · {title}' },
  appTagline: { en: 'Stars in order, days in rhythm', zh: '星辰有序，日用有律' },

  // Buttons
  okAction: { en: 'OK', zh: '好' },
  cancelAction: { en: 'Cancel', zh: '取消' },
  closeAction: { en: 'Close', zh: '关闭' },
  backAction: { en: 'Back', zh: '返回' },
  saveButtonLabel: { en: 'Save', zh: '保存' },
  deleteAction: { en: 'Delete', zh: '删除' },
  tryAgainButton: { en: 'Try again', zh: '重试' },

  // Links that lead on
  viewLinkAction: { en: 'View ›', zh: '查看 ›' },
  seeItemLink: { args: { itemName: 'text' }, en: 'See {itemName}', zh: '看{itemName}' },
  turnOnLink: { en: 'Turn on ›', zh: '去开启 ›' },
  labelWithChevron: { args: { label: 'text' }, en: '{label} ›', zh: '{label} ›' },
  readGuideAction: { en: 'Read the guide', zh: '看说明' },

  // Notices
  copyAction: { en: 'Copy', zh: '复制' },
  copiedNotice: { en: 'Copied', zh: '已复制' },
  copyFailed: { en: 'That couldn’t be copied.', zh: '没能复制。' },
  restoredNotice: { en: 'Restored', zh: '已恢复' },
  networkOfflineRetry: {
    en: 'No connection. Check your network and try again.',
    zh: '网络未连接，检查后重试',
  },
  linkOpenFailed: { en: 'Couldn’t open the link', zh: '未能打开链接' },
  changeNotKept: { en: 'That couldn’t be saved. Try again.', zh: '没能保存，请再试一次。' },
  storageFull: {
    en: 'Storage is full. Free up some space and try again.',
    zh: '存储空间已满，腾出一些空间后再试。',
  },
  noteStorageFull: {
    en: 'Storage is full. What you wrote is still here; free up some space and save again.',
    zh: '存储空间已满。你写的还在这里，腾出一些空间后再保存。',
  },
  keepingClosed: {
    en: 'Nothing can be saved yet, because some earlier records couldn’t be restored. Reopen the app to try again.',
    zh: '部分旧记录没能恢复，暂时无法保存。重新打开应用会再试。',
  },
  keptWithLoss: {
    en: 'Some of what was kept on this device was damaged and couldn’t be read. Everything else is here.',
    zh: '本机保存的内容有一部分已损坏，没能读出；其余都在这里。',
  },

  // Choices and fields
  allChoiceLabel: { en: 'All', zh: '全部' },
  allEntriesLabel: { en: 'All', zh: '全部' },
  notSet: { en: 'Not set', zh: '未填' },
  valueNotSetLabel: { en: 'Not set', zh: '未设置' },
  notChosenLabel: { en: 'Not chosen', zh: '未选' },
  notRecordedLabel: { en: 'Not recorded', zh: '未记录' },
  enabledOnStatus: { en: 'On', zh: '已开启', note: 'State of a setting' },
  recommendedMark: { en: 'Recommended', zh: '荐' },
  newBadgeLabel: { en: 'New', zh: '新' },
  recentHeading: { en: 'Recent', zh: '最近', note: 'Heading above what was used lately' },

  // Texts put side by side
  dotSeparatorText: { en: ' · ', zh: ' · ' },
  dotJoinedPair: {
    args: { first: 'text', second: 'text' },
    en: '{first} · {second}',
    zh: '{first} · {second}',
  },
  spacedPair: {
    args: { first: 'text', second: 'text' },
    en: '{first} {second}',
    zh: '{first} {second}',
  },
  listJoinTwo: {
    args: { first: 'text', second: 'text' },
    en: '{first}, {second}',
    zh: '{first}，{second}',
  },
  labelValuePair: {
    args: { label: 'text', value: 'text' },
    en: '{label}: {value}',
    zh: '{label}：{value}',
  },
  quotedText: { args: { innerText: 'text' }, en: '“{innerText}”', zh: '「{innerText}」' },

  // Numbers in words and minutes
  numberWordOne: { en: '1', zh: '一' },
  numberWordTwo: { en: '2', zh: '两' },
  numberWordThree: { en: '3', zh: '三' },
  minutesCount: { args: { minutes: 'int' }, en: '{minutes} min', zh: '{minutes} 分钟' },
  minutesShort: { args: { minutes: 'int' }, en: '{minutes} min', zh: '{minutes} 分钟' },
} as const satisfies Messages;
