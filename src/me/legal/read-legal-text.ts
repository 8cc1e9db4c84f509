export interface LegalSection {
  readonly heading: string;
  readonly paragraphs: readonly string[];
}

/** A legal document, part by part. */
export interface LegalText {
  readonly lead: string | undefined;
  readonly introduction: readonly string[];
  readonly sections: readonly LegalSection[];
}

/** What stands in the texts as {name}. An empty one only says that its sentence holds. */
export type LegalFacts = Readonly<Record<string, string | undefined>>;

/** The page has a title of its own. */
const titleLines = /^([^\n]+)\n[ \t]*\n+/;
/** A line between two of hyphens. */
const framedHeading = /^-{5,}\n([^\n]+)\n-{5,}\n/m;
const betweenSentences = /(?<=[.。])(?=[\s{]|[^\p{ASCII}])/u;

/** In a line of its own a fact counts for the whole paragraph. */
const factAbove = /^\{(\w+)\}\n/;

/** A sentence whose fact nobody has told is left out. */
function withFacts(paragraph: string, facts: LegalFacts): string {
  const [above, needed] = factAbove.exec(paragraph) ?? [];
  if (above && needed)
    return facts[needed] === undefined ? '' : withFacts(paragraph.slice(above.length), facts);
  const sentences = paragraph.split(betweenSentences).map((sentence) => {
    const names = [...sentence.matchAll(/\{(\w+)\}/g)].map(([, name]) => name!);
    if (names.some((name) => facts[name] === undefined)) return '';
    return sentence.replace(/\{(\w+)\}/g, (_, name: string) => facts[name]!);
  });
  return sentences.join('').trim();
}

/** Reads a document of `assets/legal/`. A section of which nothing is left goes, too. */
export function readLegalText(file: string, facts: LegalFacts): LegalText {
  const paragraphsOf = (text: string) =>
    text
      .trim()
      .split(/\n{2,}/)
      .map((paragraph) => withFacts(paragraph, facts))
      .filter((paragraph) => paragraph !== '');
  const [preamble = '', ...framed] = file.replace(titleLines, '').split(framedHeading);
  const [lead, ...introduction] = paragraphsOf(preamble.split('\n---\n')[0]!);
  const sections = framed.flatMap((heading, place) =>
    place % 2 === 0 ? [{ heading, paragraphs: paragraphsOf(framed[place + 1]!) }] : [],
  );
  return { lead, introduction, sections: sections.filter(({ paragraphs }) => paragraphs[0]) };
}
