import { Converter } from 'opencc-js/cn2t';
import { traditionalWords } from '../names/han-words.data.ts';

type Words = Readonly<Record<string, string>>;

/** Where a general converter takes the other of two characters, or one that is seldom seen. */
const ownCharacters: Words = {
  ...Object.fromEntries(Object.entries(traditionalWords).filter(([word]) => word.includes('签'))),
  霁川: '霁川',
  丑: '丑',
  占: '占',
  藏干: '藏干',
  无妄: '无妄',
  咸: '咸',
  历注: '曆注',
  页历: '頁曆',
  钟表: '鐘錶',
  局部: '局部',
  台: '台',
  记录: '紀錄',
  合并: '合併',
  别只: '別只',
  联系: '聯繫',
  系在: '繫在',
  历表: '曆表',
  历书: '曆書',
  回音: '回音',
  征鸟: '征鳥',
  咸菜: '鹹菜',
  屏幕: '螢幕',
  搜索: '搜尋',
  升: '升',
  湿: '濕',
  账: '帳',
  家具: '家具',
  喂: '餵',
  向: '向',
  舍掉: '捨掉',
  舍了: '捨了',
  水面: '水面',
  在海里: '在海裡',
  向导: '嚮導',
  后面: '後面',
  发生: '發生',
  生发: '生發',
  放干: '放乾',
  朱红: '朱紅',
  违背: '違背',
  范宣子: '范宣子',
  棠溪: '棠溪',
  蒙昧: '蒙昧',
  裁制: '裁制',
  凶: '凶',
  熏: '熏',
  钟: '鐘',
  钟情: '鍾情',
  钟爱: '鍾愛',
  松: '鬆',
  松柏: '松柏',
  松和柏: '松和柏',
  松石: '松石',
  松青: '松青',
  松树: '松樹',
  松木: '松木',
  松针: '松針',
  松烟: '松煙',
  松林: '松林',
  过水面: '過水麵',
  吹过: '吹過',
  东西里: '東西裡',
  写明: '寫明',
  光明: '光明',
  分明: '分明',
  然后: '然後',
  用来: '用來',
  没有: '沒有',
  中吕: '中呂',
  并不: '並不',
  能咽: '能嚥',
  郁郁成林: '鬱鬱成林',
  秤和斗: '秤和斗',
  斗和桶: '斗和桶',
  有干有湿: '有乾有濕',
  干处: '乾處',
  干活: '幹活',
  只能: '只能',
  只知: '只知',
  只想: '只想',
  只搭: '只搭',
  只平: '只平',
  只去: '只去',
  同一只: '同一隻',
  台风: '颱風',
  新谷: '新穀',
  谷实: '穀實',
  日本历: '日本曆',
  时与历: '時與曆',
  日冲: '日沖',
  掐个表: '掐個錶',
  木克土: '木剋土',
  土克水: '土剋水',
  水克火: '水剋火',
  火克金: '火剋金',
  金克木: '金剋木',
  '“': '「',
  '”': '」',
};

/** What the app's own controls and notices call otherwise in Taiwan. */
const taiwaneseWords: Words = {
  这台: '這台',
  联系: '聯絡',
  邮箱: '信箱',
  发送: '傳送',
  当前: '目前',
  示例: '範例',
  热线: '專線',
  '周{': '週{',
  小组件: '小工具',
  隐私政策: '隱私權政策',
  用户协议: '使用條款',
  反馈: '回饋',
  联网: '連線',
  // People connect otherwise than networks do.
  连接: '連結',
  连接网络: '連接網路',
  未连接: '未連接',
  绑定: '綁定',
  指针: '指針',
  游客: '訪客',
  '通过 ': '透過 ',
  访问: '存取',
  锁屏: '鎖定畫面',
  主屏: '主畫面',
  主屏幕: '主畫面',
};

/** What Hong Kong calls otherwise. */
const hongKongWords: Words = {
  網路: '網絡',
  隱私權: '私隱',
  隱私: '私隱',
  信箱: '電郵',
  資訊: '資料',
  資訊圖: '資訊圖',
  這台: '這部',
};

/** Replaces the longest words first and hands on what lies between them. */
function converterWith(words: Words, convertRest: (text: string) => string) {
  const longestFirst = Object.keys(words).toSorted((a, b) => b.length - a.length);
  const pattern = new RegExp(`(${longestFirst.join('|')})`);
  return (text: string): string =>
    text
      .split(pattern)
      .map((piece) => words[piece] ?? convertRest(piece))
      .join('');
}

/** Simplified Chinese in Traditional characters. The words stay. */
export const traditionalOf = converterWith(ownCharacters, Converter({ from: 'cn', to: 'tw' }));

/** A message in Traditional characters and Taiwan's words for what is in an app. */
export const traditionalMessageOf = converterWith(
  { ...ownCharacters, ...taiwaneseWords },
  Converter({ from: 'cn', to: 'twp' }),
);

export const hongKongOf = converterWith(hongKongWords, (text) => text);
