import { hanVariant } from '#l10n/names/han-script.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { plateMonthName } from '#l10n/words/plate-months.ts';
import type { Color } from '#ui/color/color.ts';
import type { SkinScenePalette } from '#ui/skin/scene-palette.ts';
import { sharedGlyphLayout } from '#ui/text/glyph-cache.ts';
import { letterDrawing, type StampDrawing, StampSheet } from '#ui/text/stamp-sheet.ts';
import type { Pen } from '#ui/text/text-layout.ts';

export type LetterColor = 'text' | 'highlight' | 'seal';

interface LetterStyle {
  readonly size: number;
  readonly weight?: number;
}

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

const months = Array.from({ length: 12 }, (_, index) => index + 1);
const numberedDays = [1, 5, 10, 15, 20, 25];

/** Every word that turns with the plate, in all its colours, ready for stamping. */
export class PlateLetters implements PlateWords {
  readonly #drawings: ReadonlyMap<string, StampDrawing>;
  readonly #sheet: StampSheet<string>;
  readonly #widths = new Map<string, number>();

  constructor(text: Text, palette: SkinScenePalette, scale: number, pixelRatio: number) {
    const drawings = new Map<string, StampDrawing>();
    const language = languageOfText(text);
    const add = (name: string, words: string, { size, weight = 400 }: LetterStyle) => {
      const colors: Readonly<Record<LetterColor, Color>> = palette;
      for (const color of ['text', 'highlight', 'seal'] as const)
        drawings.set(
          `${name}${color}`,
          letterDrawing(words, colors[color], size * scale, { weight }),
        );
      this.#widths.set(
        name,
        sharedGlyphLayout(words, palette.text, size * scale, { weight }).width,
      );
    };
    for (const day of numberedDays)
      add(`day${day}`, String(day), { size: 9.5, weight: day === 1 ? 600 : 400 });
    for (const month of months) {
      add(`solar${month}`, text('monthName', { month: String(month) }), { size: 13 });
      for (const isLeapMonth of [false, true]) {
        const name = lunarNameOf({ month, isLeapMonth });
        // In Hindi the months of this plate stay Chinese.
        const written = language === 'hi' ? 'en' : language;
        const words = plateMonthName(written, month, isLeapMonth);
        add(name, words, { size: 12 });
        // Arabic letters join, and keep one colour.
        if (isLeapMonth && language !== 'ar')
          drawings.set(`${name}seal`, beginningInRed(words, palette, 12 * scale));
      }
    }
    add('tenth', hanVariant(language, '初十'), { size: 10 });
    add('twentieth', hanVariant(language, '二十'), { size: 10 });
    this.#drawings = drawings;
    this.#sheet = new StampSheet(drawings, pixelRatio);
  }

  get(name: string): Letters {
    return {
      width: this.#widths.get(name)!,
      stamp: (pen, color = 'text') => this.#sheet.stamp(pen, `${name}${color}`),
    };
  }

  /** The same words set anew, for a picture that is to be turned itself. */
  readonly written: PlateWords = {
    get: (name) => ({
      width: this.#widths.get(name)!,
      stamp: (pen, color = 'text') => this.#drawings.get(`${name}${color}`)!.draw(pen),
    }),
  };

  close(): void {
    this.#sheet.close();
  }
}
