import { Converter } from 'opencc-js/t2cn';

/** In old texts these keep their form where today's words would change it. */
const kept: Readonly<Record<string, string>> = {
  乾: '乾',
  乾胏: '干胏',
  乾肉: '干肉',
  乾濕: '干湿',
  音徵: '音徵',
  藉: '藉',
  著明: '著明',
  吝著: '吝著',
  著意: '着意',
  歸著: '归着',
  // Their simplified forms stand in hardly any font.
  餗: '餗',
  纆: '纆',
  繻: '繻',
  隤: '隤',
  輮: '輮',
  絺: '絺',
  絪: '絪',
  撝: '撝',
  筴: '筴',
  雜而著: '杂而著',
  較著: '较著',
  覆: '覆',
  无: '无',
  // The wall is mended, not ruined.
  坏牆垣: '坯墙垣',
  坏城郭: '坯城郭',
  沈陰: '沉阴',
  '「': '“',
  '」': '”',
  '『': '‘',
  '』': '’',
};

const pattern = new RegExp(
  `(${Object.keys(kept)
    .toSorted((a, b) => b.length - a.length)
    .join('|')})`,
);
const convert = Converter({ from: 't', to: 'cn' });

/** An old text in Simplified characters. */
export const simplifiedOf = (text: string): string =>
  text
    .split(pattern)
    .map((piece) => kept[piece] ?? convert(piece))
    .join('');
