import type { AppLanguage } from '#l10n/app-language.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { browserWindow } from '#platform/window.ts';
import type { Color } from '#ui/color/color.ts';
import {
  appTextStyle,
  displayTextStyle,
  inkTextStyle,
  type TextStyle,
  uiLetterSpacing,
  withUiFontFamily,
} from '#ui/text/styles.ts';
import { useValue } from '#ui/use-value.ts';

/** A card keeps its colours in every skin: it is paper. */
export const cardColors = {
  paper: 0xfffcf8f0,
  ink: 0xff2e2b26,
  secondary: 0xff6b655b,
  faint: 0xffa39c8f,
  cinnabar: 0xffa54436,
  gold: 0xffb89b5b,
} as const satisfies Record<string, Color>;

export type CardColors = Readonly<Record<keyof typeof cardColors, Color>>;

const clearColors: CardColors = {
  ...cardColors,
  secondary: cardColors.ink,
  faint: cardColors.ink,
  gold: 0xff6e5228,
};

/** On screen quiet text is written out for who needs it; a saved picture keeps the card's colours. */
export const useCardColors = (): CardColors =>
  useValue(browserWindow.highContrast) ? clearColors : cardColors;

/**
 * Between Chinese characters no short word can be left alone, and Safari would even out all lines,
 * and leave them short.
 */
export const proseWrapIn = (language: AppLanguage): 'wrap' | 'pretty' =>
  readsHan(language) ? 'wrap' : 'pretty';

interface Look {
  readonly height?: number;
  readonly weight?: number;
  /** Letter spacing as a share of the size. */
  readonly em?: number;
}

export interface CardStyles {
  /** What is used: labels, captions, marks. */
  readonly plain: (color: Color, size: number, look?: Look) => TextStyle;
  /** Headings, in the face for reading. */
  readonly reading: (color: Color, size: number, look?: Look) => TextStyle;
  readonly theme: TextStyle;
}

export function cardStyles(language: AppLanguage): CardStyles {
  return {
    plain: (color, size, { em = 0, ...look } = {}) =>
      appTextStyle(color, {
        language,
        size,
        letterSpacing: uiLetterSpacing(language, size, em),
        ...look,
      }),
    reading: (color, size, { em = 0, height = 1.4, weight } = {}) =>
      displayTextStyle(color, { language, size, height, weight, letterSpacing: size * em }),
    theme: withUiFontFamily(inkTextStyle(16, { language, height: 1.2, em: 0.12 }), language),
  };
}
