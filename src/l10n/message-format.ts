/**
 * Parses a message into a tree of parts and fills that tree with values. The reading functions
 * share one position in the source and call each other, so choices may nest to any depth.
 * Formatting walks the tree the same way and gets the plural rules from its caller, so it knows no
 * language itself. This list gives both the type and the names a plural accepts.
 */
const pluralForms = ['zero', 'one', 'two', 'few', 'many', 'other'] as const;

export type PluralForm = (typeof pluralForms)[number];
export type MessageValue = number | string;

export interface ArgumentPart {
  readonly kind: 'argument';
  readonly name: string;
}

/** A text chosen among several: by a count for `plural`, by a value for `select`. */
export interface ChoicePart {
  readonly kind: 'plural' | 'select';
  readonly name: string;
  /**
   * From the parser this map always has "other", which the choosing functions fall back on without
   * looking.
   */
  readonly choices: ReadonlyMap<string, readonly MessagePart[]>;
}

export type MessagePart = string | ArgumentPart | ChoicePart;

/** Reads a message's text into its parts, and throws a SyntaxError where it is malformed. */
export function parseMessage(source: string): readonly MessagePart[] {
  let at = 0;

  const fail = (problem: string): never => {
    throw new SyntaxError(`${problem} at character ${at} of "${source}"`);
  };

  // Stops before the mark, or at the end of the source, and never fails; the caller checks what
  // comes next.
  const readUntil = (stops: string): string => {
    const start = at;
    while (at < source.length && !stops.includes(source.charAt(at))) at++;
    return source.slice(start, at);
  };

  // Past the end `charAt` gives an empty string, so a message that breaks off fails here too.
  const expect = (mark: string): void => {
    if (source.charAt(at) !== mark) fail(`"${mark}" expected`);
    at++;
  };

  const readChoices = (known?: readonly string[]): Map<string, readonly MessagePart[]> => {
    const choices = new Map<string, readonly MessagePart[]>();
    for (;;) {
      const name = readUntil('{}').trim();
      if (source.charAt(at) !== '{') break;
      if (name === '' || choices.has(name)) fail(`A new name expected instead of "${name}"`);
      // A select passes no `known`, and undefined isn't false, so it takes any name.
      if (known?.includes(name) === false) fail(`"${name}" is none of ${known.join(', ')}`);
      at++;
      choices.set(name, readParts(true));
      expect('}');
    }
    if (!choices.has('other')) fail('No "other"');
    return choices;
  };

  const readBraces = (): MessagePart => {
    expect('{');
    const name = readUntil(',{}').trim();
    if (!/^\w+$/.test(name)) fail(`An argument's name expected instead of "${name}"`);
    if (source.charAt(at) === '}') {
      at++;
      return { kind: 'argument', name };
    }
    expect(',');
    const kind = readUntil(',{}').trim();
    // The `return` lets TypeScript narrow `kind`: it doesn't follow a call to `fail` as an end by
    // itself.
    if (kind !== 'plural' && kind !== 'select') return fail(`"plural" or "select" expected`);
    expect(',');
    const choices = readChoices(kind === 'plural' ? pluralForms : undefined);
    expect('}');
    return { kind, name, choices };
  };

  const readParts = (nested: boolean): readonly MessagePart[] => {
    const parts: MessagePart[] = [];
    while (at < source.length) {
      const fixed = readUntil('{}');
      if (fixed !== '') parts.push(fixed);
      if (source.charAt(at) === '{') parts.push(readBraces());
      else if (source.charAt(at) === '}') {
        // Leaves the "}" unread for `readChoices`, which expects it.
        if (nested) return parts;
        fail('"}" without "{"');
      }
    }
    return parts;
  };

  return readParts(false);
}

/**
 * The form for a count. An exact 0, 1 or 2 has its form in every language, whatever the language's
 * own rules say of it.
 */
function pluralForm(
  choices: ChoicePart['choices'],
  count: number,
  categoryOf: (count: number) => PluralForm,
): string {
  // Any other count, such as 3, -1 or 1.5, finds nothing at its index and goes on to the
  // language's rules.
  const exact = (['zero', 'one', 'two'] as const)[count];
  if (exact !== undefined && choices.has(exact)) return exact;
  const category = categoryOf(count);
  if (choices.has(category)) return category;
  return category === 'two' && choices.has('few') ? 'few' : 'other';
}

/** The case for a value; that of an enumeration may stand behind its type's name and a point. */
function selectCase(choices: ChoicePart['choices'], value: string): string {
  if (choices.has(value)) return value;
  // "Day.next" gives "next"; without a point the index is -1 + 1 = 0, the whole value.
  const member = value.slice(value.lastIndexOf('.') + 1);
  return choices.has(member) ? member : 'other';
}

export function formatMessage(
  parts: readonly MessagePart[],
  values: Readonly<Record<string, MessageValue>>,
  categoryOf: (count: number) => PluralForm,
): string {
  let text = '';
  for (const part of parts) {
    if (typeof part === 'string') {
      text += part;
      continue;
    }
    // A missing value is empty text; as a count it becomes 0.
    const value = values[part.name] ?? '';
    if (part.kind === 'argument') {
      text += value;
      continue;
    }
    const choice =
      part.kind === 'plural'
        ? pluralForm(part.choices, Number(value), categoryOf)
        : selectCase(part.choices, String(value));
    // The chosen parts get the same values, so `{n}` inside a form of `n` shows the count.
    text += formatMessage(part.choices.get(choice) ?? [], values, categoryOf);
  }
  return text;
}
