const numberInMessage = '\\{(?:day|month)(?:Text|Number)?\\}';

/**
 * The blanks between the number of a day or month and its unit, "Day 23", "23. März", and those
 * in 5 / 4.
 */
const blanksInDates = {
  message: new RegExp(
    `(?<=[\\p{L}\\p{M}}.:]) (?=${numberInMessage})` +
      `|(?<=${numberInMessage}\\.?) (?=\\p{Script=Han}|\\{month)` +
      '|(?<=\\}) (?=/)|(?<=/) (?=\\{)|(?<=ปี) (?=\\{year)',
    'gu',
  ),
  date: /(?<=[\p{L}\p{M}.]) (?=\d)|(?<=\d[.°]?) (?=\p{L})/gu,
};

/** Thai breaks between words without a blank: here, inside of "day 23". */
const betweenThaiWords = /(?<=วัน)(?=ที่\u00a0)/g;
const wordJoiner = '\u2060';

/** The blank in "I Ching", "I Ging", "И цзин". */
const blankInBookName = /(?<=(?<!\p{L})[IИ]) (?=Ching|Ging|Tjing|цзин)/gu;

/**
 * Lets no line begin with the point between two facts, with the arrow after a link, with half the
 * name of a book, or with the number of a day or month. Texts that people write, and all tables,
 * keep plain blanks.
 */
export function keepTogether(text: string, kind?: keyof typeof blanksInDates): string {
  const facts = text
    .replaceAll(' · ', pointBetween)
    .replace(/ (?=[›‹→]$)/, '\u00a0')
    .replace(blankInBookName, '\u00a0');
  if (!kind) return facts;
  return facts.replace(blanksInDates[kind], '\u00a0').replace(betweenThaiWords, wordJoiner);
}

/** A few words that are read at a glance, or not at all: "25 de mar", "วันที่ 5 เดือน 4", "25-3". */
export const inOnePiece = (words: string): string =>
  words.replaceAll(' ', '\u00a0').replaceAll('-', `-${wordJoiner}`);

/** Between facts that can't be one text, since each looks in its own way. */
export const pointBetween = '\u00a0· ';

/** What stands between the points of a text. */
export const factsOf = (text: string): readonly string[] => text.split(/\s· /);

/** The same, each but the last with the point after it: a line may end there. */
export const factsWithPoints = (text: string): readonly string[] => text.split(/(?<=\u00a0·) /);
