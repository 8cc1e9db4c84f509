import { Converter } from 'opencc-js/cn2t';
import { traditionalWords } from '../names/han-words.data.ts';

/** Words that a general converter writes otherwise than this app does. */
const ownWords: Readonly<Record<string, string>> = {
  ...Object.fromEntries(Object.entries(traditionalWords).filter(([word]) => word.includes('签'))),
  霁川: '霁川',
  丑: '丑',
  占: '占',
  藏干: '藏干',
  页历: '頁曆',
  历注: '曆注',
  篆钟: '篆鐘',
  局部: '局部',
  这台: '這台',
  联系: '聯絡',
  邮箱: '信箱',
  账号: '帳號',
  发送: '傳送',
  当前: '目前',
  示例: '範例',
  小组件: '小工具',
  隐私政策: '隱私權政策',
  用户协议: '使用條款',
  反馈: '回饋',
  联网: '連線',
  访问: '存取',
  锁屏: '鎖定畫面',
  主屏: '主畫面',
  开始松: '開始鬆',
};

/** What Hong Kong calls otherwise. */
const hongKongWords: Readonly<Record<string, string>> = {
  網路: '網絡',
  隱私權: '私隱',
  隱私: '私隱',
  信箱: '電郵',
  資訊: '資料',
  這台: '這部',
};

const patternOf = (words: Readonly<Record<string, string>>) =>
  new RegExp(
    `(${Object.keys(words)
      .toSorted((a, b) => b.length - a.length)
      .join('|')})`,
  );

/** Where the converter takes the other of two characters, or one that is seldom seen. */
const proseWords: Readonly<Record<string, string>> = {
  无妄: '无妄',
  咸: '咸',
  松: '鬆',
  松柏: '松柏',
  松树: '松樹',
  赤松: '赤松',
  别只: '別只',
  只在: '只在',
  湿: '濕',
  账: '帳',
  咽的: '嚥的',
  家具: '家具',
  喂: '餵',
  向: '向',
  舍掉: '捨掉',
  容易干: '容易乾',
  水面: '水面',
};

const ownPattern = patternOf(ownWords);
const prosePattern = patternOf(proseWords);
const hongKongPattern = patternOf(hongKongWords);
const convert = Converter({ from: 'cn', to: 'twp' });
const convertCharacters = Converter({ from: 'cn', to: 'tw' });

/** A Simplified Chinese text in Traditional characters and Taiwan's words. */
export const traditionalOf = (text: string): string =>
  text
    .split(ownPattern)
    .map((piece) => ownWords[piece] ?? convert(piece))
    .join('');

/** The same for prose, which keeps its words and only changes its characters. */
export const traditionalProseOf = (text: string): string =>
  text
    .split(prosePattern)
    .map((piece) => proseWords[piece] ?? convertCharacters(piece))
    .join('');

export const hongKongOf = (traditional: string): string =>
  traditional
    .split(hongKongPattern)
    .map((piece) => hongKongWords[piece] ?? piece)
    .join('');
