const closingMarks = new Set(['"', '”', '’', "'", ')', '）', '」', '』', ']']);
const wideEnds = new Set(['。', '！', '？']);
const narrowEnds = new Set(['.', '!', '?', '؟']);

const isBlank = (character: string | undefined): boolean =>
  character === undefined || /\s/.test(character);

/** Where the sentences of a text end, each with the quotation marks that close it. */
export function sentenceEnds(text: string): readonly number[] {
  const ends: number[] = [];
  let hasContent = false;
  let index = 0;
  while (index < text.length) {
    const character = text[index]!;
    if (!isBlank(character)) hasContent = true;
    index += 1;
    const isWide = wideEnds.has(character);
    if (!isWide && !narrowEnds.has(character)) continue;
    let after = index;
    while (closingMarks.has(text[after]!)) after += 1;
    // The point in 3.5 ends nothing.
    if (!isWide && !isBlank(text[after])) continue;
    ends.push(after);
    index = after;
    hasContent = false;
  }
  return hasContent ? [...ends, text.trimEnd().length] : ends;
}

export interface ExcerptFit {
  readonly text: string;
  /** There is more of the text than fits. */
  readonly isTruncated: boolean;
  /** Not even one sentence fits: the last line ends in dots. */
  readonly hasEllipsis: boolean;
}

/** Lines that are broken anew may take in a word more. */
const lettersOfAWord = 16;

/**
 * As many whole sentences as there is room for. Whoever knows about how many letters that is spares
 * a try for each sentence.
 */
export function fitExcerpt(
  text: string,
  fits: (text: string) => boolean,
  likelyLength = 0,
): ExcerptFit {
  if (fits(text)) return { text, isTruncated: false, hasEllipsis: false };
  const starts = sentenceEnds(text).map((end) => text.slice(0, end).trimEnd());
  const mayFit = (start: string) =>
    likelyLength === 0 || start.length <= likelyLength + lettersOfAWord;
  let count = starts.filter(({ length }) => length <= likelyLength).length;
  while (count > 0 && !fits(starts[count - 1]!)) count -= 1;
  while (count < starts.length && mayFit(starts[count]!) && fits(starts[count]!)) count += 1;
  const best = starts[count - 1];
  return { text: best ?? text, isTruncated: true, hasEllipsis: best === undefined };
}
