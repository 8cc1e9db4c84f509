const digits = '零一二三四五六七八九';
const digit = (value: number): string => digits.charAt(value);

/** A number as it is read aloud: 15 is 十五, 105 is 一百零五. Up to 9999. */
export function chineseNumeral(value: number): string {
  if (value < 0) return `负${chineseNumeral(-value)}`;
  if (value < 10) return digit(value);
  if (value < 20) return `十${value === 10 ? '' : digit(value - 10)}`;
  if (value < 100) return `${digit(Math.floor(value / 10))}${chineseNumeral(10 + (value % 10))}`;
  const unit = value < 1000 ? 100 : 1000;
  const head = `${digit(Math.floor(value / unit))}${unit === 100 ? '百' : '千'}`;
  const rest = value % unit;
  if (rest === 0) return head;
  return `${head}${rest < unit / 10 ? '零' : ''}${chineseNumeral(rest)}`;
}

/** A count in a line of text: 〇 to 九十九, digits beyond. */
export const chineseCountNumeral = (value: number): string =>
  value < 0 || value >= 100 ? String(value) : chineseNumeral(value).replace('零', '〇');
