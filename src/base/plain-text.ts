/** Each letter and mark with those that are searched as if they were it, besides "é" for "e". */
const searchedAlike: Readonly<Record<string, string>> = {
  ' ': '\u00a0\u202f\u3000',
  "'": '‘’',
  '"': '“”„',
  ss: 'ß',
  ae: 'æ',
  oe: 'œ',
  d: 'đ',
  h: 'ħ',
  i: 'ı',
  l: 'ŀł',
  n: 'ŉ',
  o: 'ø',
  t: 'ŧ',
  σ: 'ς',
};

const plainLetters = new Map(
  Object.entries(searchedAlike).flatMap(([plain, letters]) =>
    Array.from(letters, (letter) => [letter, plain] as const),
  ),
);

const unusualLetter =
  /[a-z]\p{Mark}+|[\u00a0\u202f\u3000\u00df-\u024f\u1e00-\u1effς‘’“”„]\p{Mark}*/gu;

function plainLetter(letter: string): string {
  let plain = plainLetters.get(letter);
  if (plain === undefined) {
    const unmarked = letter.normalize('NFD').replace(/\p{Mark}+/gu, '');
    plain = plainLetters.get(unmarked) ?? unmarked;
    plainLetters.set(letter, plain);
  }
  return plain;
}

/**
 * What a text is searched by: in lower case, Latin letters without their marks, quotation marks and
 * blanks of one kind. All other characters stay as they are.
 */
export function plainText(text: string): string {
  const lower = text.toLowerCase();
  return /^[ -~]*$/.test(lower) ? lower : lower.replace(unusualLetter, plainLetter);
}

export interface TextPlace {
  readonly start: number;
  readonly end: number;
}

const letterWithMarks = /\P{Mark}\p{Mark}*|\p{Mark}+/gu;

/** For each unit of the plain text, the letter that it comes from. */
function lettersByUnit(text: string): readonly TextPlace[] {
  const letters: TextPlace[] = [];
  for (const { 0: letter, index: start } of text.matchAll(letterWithMarks)) {
    const place = { start, end: start + letter.length };
    for (let unit = plainText(letter).length; unit > 0; unit--) letters.push(place);
  }
  return letters;
}

/**
 * Where a text holds what is sought, which is plain. Letters may get longer or shorter when they
 * are made plain, so each place is told as it is in the text as it is written.
 */
export function placesIn(text: string, sought: string): readonly TextPlace[] {
  const plain = plainText(text);
  let match = sought === '' ? -1 : plain.indexOf(sought);
  if (match < 0) return [];
  const letters = lettersByUnit(text);
  const places: TextPlace[] = [];
  while (match >= 0) {
    const next = match + sought.length;
    places.push({ start: letters[match]!.start, end: letters[next - 1]!.end });
    match = plain.indexOf(sought, next);
  }
  return places;
}
