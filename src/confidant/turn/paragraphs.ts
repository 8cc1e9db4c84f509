const gap = /\n\s*\n/;

export const paragraphsOf = (text: string): readonly string[] =>
  text
    .split(gap)
    .map((paragraph) => paragraph.trim())
    .filter((paragraph) => paragraph !== '');

export interface HeadedParagraph {
  readonly heading: string | undefined;
  readonly body: string;
}

/** A first line that is one of the headings stands over the rest. */
export function splitHeading(paragraph: string, headings: readonly string[]): HeadedParagraph {
  const [first = '', ...rest] = paragraph.split('\n');
  const body = rest.join('\n').trim();
  const heading = first.trim();
  return body !== '' && headings.includes(heading)
    ? { heading, body }
    : { heading: undefined, body: paragraph };
}
