const numberInMessage = '\\{(?:day|month)(?:Text|Number)?\\}';

/** The blanks between the number of a day or month and its unit: "Day 23", "23. März". */
const blanksInDates = {
  message: new RegExp(
    `(?<=[\\p{L}\\p{M}}.:]) (?=${numberInMessage})` +
      `|(?<=${numberInMessage}\\.?) (?=\\p{Script=Han}|\\{month)`,
    'gu',
  ),
  date: /(?<=[\p{L}\p{M}.]) (?=\d)|(?<=\d[.°]?) (?=\p{L})/gu,
};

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
  return kind ? facts.replace(blanksInDates[kind], '\u00a0') : facts;
}

/** Between facts that can't be one text, since each looks in its own way. */
export const pointBetween = '\u00a0· ';

/** What stands between the points of a text. */
export const factsOf = (text: string): readonly string[] => text.split(/\s· /);
