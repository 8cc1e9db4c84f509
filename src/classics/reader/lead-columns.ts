const longest = 7;
const isMark = (character: string): boolean => /\p{P}/u.test(character);

/** A lead as it stands in columns: each ends with a mark, or after seven characters. */
export function leadColumns(text: string): readonly string[] {
  const columns: string[] = [];
  let column = '';
  let count = 0;
  const end = () => {
    if (column) columns.push(column);
    column = '';
    count = 0;
  };
  for (const character of text.replace(/\s/gu, '')) {
    // A mark stays with its words, also below a full column.
    if (count === longest && !isMark(character)) end();
    column += character;
    if (isMark(character)) end();
    else count += 1;
  }
  end();
  return columns;
}
