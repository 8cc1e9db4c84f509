import type { UsageWord } from '#base/usage-log.ts';

type Channel = UsageWord<'share', 'channel'>;

/** By a piece of the name that a device has for an app; the first that fits counts. */
const channels: readonly (readonly [fragment: string, channel: Channel])[] = [
  ['instagram', 'instagram'],
  ['com.tencent.mm', 'wechat'],
  ['tencent.xin', 'wechat'],
  ['xingin', 'xiaohongshu'],
  ['weibo', 'weibo'],
  ['jp.naver.line', 'line'],
  ['twitter', 'x'],
  ['com.atebits', 'x'],
  ['facebook', 'facebook'],
  ['whatsapp', 'whatsapp'],
  ['telegram', 'telegram'],
  ['ph.telegra', 'telegram'],
  ['ss.android.ugc', 'douyin'],
  ['aweme', 'douyin'],
  ['musically', 'tiktok'],
  ['zhiliaoapp', 'tiktok'],
  ['airdrop', 'airdrop'],
  ['message', 'messages'],
  ['messaging', 'messages'],
  ['mail', 'mail'],
  ['com.google.android.gm', 'mail'],
  ['copytopasteboard', 'copy'],
  ['clipboard', 'copy'],
  ['savetocameraroll', 'save_image'],
];

/** Where a picture went, for the usage log; nothing where the device doesn't tell. */
export function shareTargetChannel(target = ''): Channel | undefined {
  if (target === '') return undefined;
  const name = target.toLowerCase();
  return channels.find(([fragment]) => name.includes(fragment))?.[1] ?? 'other';
}
