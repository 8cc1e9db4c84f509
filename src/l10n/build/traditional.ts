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
  篆钟: '篆鐘',
  钟表: '鐘錶',
  局部: '局部',
  台: '台',
  记录: '紀錄',
  合并: '合併',
  始松: '始鬆',
  着松: '著鬆',
  松一: '鬆一',
  别只: '別只',
  只在: '只在',
  有只: '有只',
  西里: '西裡',
  啃干: '啃乾',
  联系: '聯繫',
  系在: '繫在',
  自己系: '自己繫',
  儿松: '兒鬆',
  与历: '與曆',
  历表: '曆表',
  历书: '曆書',
  是钟: '是鐘',
  回音: '回音',
  没有云: '沒有雲',
  游过: '游過',
  会游: '會游',
  是只: '是只',
  那只能: '那只能',
  龙干的: '龍幹的',
  打不干: '打不乾',
  冬天干: '冬天乾',
  和斗: '和斗',
  征鸟: '征鳥',
  松绑: '鬆綁',
  往松: '往鬆',
  得松: '得鬆',
  松的是: '鬆的是',
  咸菜: '鹹菜',
  明了颜: '明了顏',
  屏幕: '螢幕',
  搜索: '搜尋',
  升: '升',
  湿: '濕',
  账: '帳',
  咽的: '嚥的',
  家具: '家具',
  喂: '餵',
  向: '向',
  舍掉: '捨掉',
  舍了: '捨了',
  容易干: '容易乾',
  水面: '水面',
  律合: '律合',
  在海里: '在海裡',
  有只公羊: '有隻公羊',
  说凶: '說凶',
  吉和凶: '吉和凶',
  向导: '嚮導',
  后面: '後面',
  发生: '發生',
  生发: '生發',
  光明了: '光明了',
  分明了: '分明了',
  大了然: '大了然',
  准斗: '準斗',
  夹钟: '夾鐘',
  整理钟: '整理鐘',
  放干: '放乾',
  干处: '乾處',
  回干了: '回乾了',
  不会干: '不會乾',
  有干有: '有乾有',
  同一只: '同一隻',
  交并不: '交並不',
  朱红: '朱紅',
  违背: '違背',
  凶险: '凶險',
  范宣子: '范宣子',
  棠溪: '棠溪',
  郁郁成: '鬱鬱成',
  复用来: '復用來',
  回复了就: '回復了就',
  熏着: '熏著',
  蒙昧: '蒙昧',
  裁制: '裁制',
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
