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

/**
 * Lets no line begin with the point between two facts, or with the number of a day or month. Texts
 * that people write, and all tables, keep plain blanks.
 */
export function keepTogether(text: string, kind?: keyof typeof blanksInDates): string {
  const facts = text.replaceAll(' · ', '\u00a0· ');
  return kind ? facts.replace(blanksInDates[kind], '\u00a0') : facts;
}

/** What stands between the points of a text. */
export const factsOf = (text: string): readonly string[] => text.split(/\s· /);
