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

/** As many whole sentences as there is room for. */
export function fitExcerpt(text: string, fits: (text: string) => boolean): ExcerptFit {
  if (fits(text)) return { text, isTruncated: false, hasEllipsis: false };
  let best: string | undefined;
  for (const end of sentenceEnds(text)) {
    const start = text.slice(0, end).trimEnd();
    if (!fits(start)) break;
    best = start;
  }
  return { text: best ?? text, isTruncated: true, hasEllipsis: best === undefined };
}
