const tokens = /"(?:[^"\\]|\\.)*"|[{}[\],:]|[^\s{}[\],:"]+/g;

/**
 * A JSON text without its blanks and without one member of the outermost object. Members keep their
 * order and numbers their digits, which a parser would not promise: digests hang on both.
 */
export function compactJson(text: string, withoutMember: string): string {
  const kept: string[] = [];
  const dropped = JSON.stringify(withoutMember);
  let depth = 0;
  let skipping = false;
  let expectsName = false;
  for (const [token] of text.matchAll(tokens)) {
    const isText = token.startsWith('"');
    // Most texts hold no escape and stand as they are.
    const plain = token.includes('\\') ? JSON.stringify(JSON.parse(token)) : token;
    if (depth === 1 && expectsName && isText) skipping = plain === dropped;
    if (token === '}' || token === ']') depth -= 1;
    if (depth === 0) skipping = false;
    if (!skipping) kept.push(plain);
    if (token === '{' || token === '[') depth += 1;
    expectsName = depth === 1 && (token === '{' || token === ',');
    if (depth === 1 && token === ',') skipping = false;
  }
  return kept.join('').replace(/,(?=\}$)/, '');
}
