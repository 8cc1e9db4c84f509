/*
 * Keeps the words of the plate drawn and ready, so that turning the wheels means stamping and not
 * setting text anew. plateWords lists each word with its size and colours, and PlateLetters makes
 * drawings and a stamp sheet from that list when a word is first asked for. The usual words share
 * one sheet, while each leap month gets its own. The same drawings serve both ways of painting:
 * get stamps from the sheet, and written draws them directly. close ends the use of the sheets.
 */
import { hanVariant } from '#l10n/names/han-script.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { plateMonthWord } from '#l10n/words/lunar-dates.ts';
import type { SkinScenePalette } from '#ui/skin/scene-palette.ts';
import { letterDrawing, type StampDrawing, StampSheet } from '#ui/text/stamp-sheet.ts';
import type { Pen } from '#ui/text/text-layout.ts';

export type LetterColor = 'text' | 'highlight' | 'seal';

export interface Letters {
  readonly width: number;
  stamp(pen: Pen, color?: LetterColor): void;
}

export interface PlateWords {
  get(name: string): Letters;
}

/** Under which name its letters are kept. */
export const lunarNameOf = ({
  month,
  isLeapMonth,
}: {
  readonly month: number;
  readonly isLeapMonth: boolean;
}): string => `lunar${month}${isLeapMonth}`;

/** Only the first character says that it's a leap month. */
function beginningInRed(words: string, palette: SkinScenePalette, size: number): StampDrawing {
  // The whole word is set in both colours and clipped at the border, so its characters stand where
  // they would in one colour. The rest is set just for its width. Spreading the string keeps
  // characters outside the basic plane in one piece.
  const whole = letterDrawing(words, palette.text, size);
  const red = letterDrawing(words, palette.seal, size);
  const rest = letterDrawing([...words].slice(1).join(''), palette.text, size);
  const { width, height } = whole;
  const draw = (pen: Pen, drawing: StampDrawing, left: number, right: number) => {
    pen.save();
    pen.beginPath();
    pen.rect(left, -height, right - left, 2 * height);
    pen.clip();
    drawing.draw(pen);
    pen.restore();
  };
  // Drawings are centred on the origin: a width of 36 and a rest of 24 put the border at -6, with
  // red from there to the left.
  const border = width / 2 - rest.width;
  return {
    width,
    height,
    draw(pen) {
      draw(pen, red, -width, border);
      draw(pen, whole, border, width);
    },
  };
}

interface PlateWord {
  readonly name: string;
  readonly words: string;
  readonly size: number;
  readonly weight?: number;
  /**
   * The first colour gives the word its width. A colour that isn't listed gets no drawing, and
   * written would throw for it.
   */
  readonly colors: readonly LetterColor[];
  /** Few years have it, so that it is only made for one that does. */
  readonly isRare?: boolean;
}

const months = Array.from({ length: 12 }, (_, index) => index + 1);
/**
 * The day numerals that marks can ask for; a new one there needs an entry here.
 */
const numberedDays = [1, 5, 10, 15, 20, 25];

const ofDays = ['text', 'highlight'] as const;

/** Every word that turns with the plate, in the colours that it can have there. */
function plateWords(text: Text): PlateWord[] {
  const language = languageOfText(text);
  const lunarMonth = (month: number, isLeapMonth: boolean): PlateWord => ({
    name: lunarNameOf({ month, isLeapMonth }),
    words: plateMonthWord(text, { month, isLeapMonth }),
    size: 12,
    colors: [isLeapMonth ? 'seal' : 'text'],
    isRare: isLeapMonth,
  });
  // The names are a contract with the ring painting, which builds the same strings, such as "day5"
  // or "solar3".
  return [
    ...numberedDays.map((day) => ({
      name: `day${day}`,
      words: String(day),
      size: 9.5,
      weight: day === 1 ? 600 : 400,
      colors: ofDays,
    })),
    ...months.flatMap((month): PlateWord[] => [
      {
        name: `solar${month}`,
        words: text('monthName', { month: String(month) }),
        size: 13,
        colors: ['text'],
      },
      lunarMonth(month, false),
      lunarMonth(month, true),
    ]),
    { name: 'tenth', words: hanVariant(language, '初十'), size: 10, colors: ofDays },
    { name: 'twentieth', words: hanVariant(language, '二十'), size: 10, colors: ofDays },
  ];
}

interface ReadyLetters {
  readonly drawings: ReadonlyMap<string, StampDrawing>;
  readonly sheet: StampSheet<string>;
}

/** The words of the plate, ready for stamping as soon as one of them is needed. */
export class PlateLetters implements PlateWords {
  readonly #words: ReadonlyMap<string, PlateWord>;
  /** Arabic letters join, and keep one colour. */
  readonly #hasRedBeginnings: boolean;
  readonly #palette: SkinScenePalette;
  readonly #scale: number;
  readonly #pixelRatio: number;
  /** All the usual words together, and each rare one by itself. */
  readonly #ready = new Map<PlateWord | undefined, ReadyLetters>();

  constructor(text: Text, palette: SkinScenePalette, scale: number, pixelRatio: number) {
    this.#words = new Map(plateWords(text).map((word) => [word.name, word]));
    this.#hasRedBeginnings = languageOfText(text) !== 'ar';
    this.#palette = palette;
    this.#scale = scale;
    this.#pixelRatio = pixelRatio;
  }

  /** Makes them ready word by word, for who has other things to do between. */
  *getReady(): Generator<void> {
    // Each step handles one usual word, and the last makes their shared sheet; any usual word
    // would do for that call. Leap months wait until they are asked for.
    const usual = this.#usualWords();
    for (const word of usual) {
      this.#drawing(word, word.colors[0]!);
      yield;
    }
    this.#readyWith(usual[0]!);
  }

  #usualWords(): PlateWord[] {
    return [...this.#words.values()].filter(({ isRare }) => !isRare);
  }

  #readyWith(word: PlateWord): ReadyLetters {
    // Usual words share the key undefined, so "solar1" readies all of them, while "lunar4true"
    // readies itself alone.
    const key = word.isRare ? word : undefined;
    let ready = this.#ready.get(key);
    if (!ready) {
      ready = this.#make(word.isRare ? [word] : this.#usualWords());
      this.#ready.set(key, ready);
    }
    return ready;
  }

  #make(words: readonly PlateWord[]): ReadyLetters {
    // The keys join name and colour, as in "day1highlight", and have to match those that #letters
    // builds.
    const drawings = new Map(
      words.flatMap((word) =>
        word.colors.map((color) => [`${word.name}${color}`, this.#drawing(word, color)]),
      ),
    );
    return { drawings, sheet: new StampSheet(drawings, this.#pixelRatio) };
  }

  #drawing({ words, size, weight }: PlateWord, color: LetterColor): StampDrawing {
    const palette = this.#palette;
    // Arabic falls through to the line below and gets the whole word in the seal colour.
    if (color === 'seal' && this.#hasRedBeginnings)
      return beginningInRed(words, palette, size * this.#scale);
    return letterDrawing(words, palette[color], size * this.#scale, { weight });
  }

  #letters(
    name: string,
    stamp: (pen: Pen, ready: ReadyLetters, stampName: string) => void,
  ): Letters {
    // The name has to be one from plateWords; an unknown one throws in #readyWith.
    const word = this.#words.get(name)!;
    const ready = this.#readyWith(word);
    return {
      width: ready.drawings.get(`${name}${word.colors[0]}`)!.width,
      stamp: (pen, color = 'text') => stamp(pen, ready, `${name}${color}`),
    };
  }

  get(name: string): Letters {
    return this.#letters(name, (pen, { sheet }, stampName) => sheet.stamp(pen, stampName));
  }

  /** The same words set anew, for a picture that is to be turned itself. */
  readonly written: PlateWords = {
    get: (name) =>
      this.#letters(name, (pen, { drawings }, stampName) => drawings.get(stampName)!.draw(pen)),
  };

  close(): void {
    // Letters handed out earlier still refer to these sheets, so this belongs after the last
    // stamp.
    for (const { sheet } of this.#ready.values()) sheet.close();
  }
}
