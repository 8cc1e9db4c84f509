/*
 * Builds the style objects that `cssOf` turns into CSS and the canvas code into fonts. Two
 * functions do the groundwork, `appTextStyle` for the body font and `serifTextStyle` for reading;
 * the em, ink, display and title styles work out size and spacing and pass them on to one of
 * these. Letter spacing is cut according to the language on the way, and the Arabic face is put on
 * last, since it replaces family, fallback and spacing together.
 */
import type { AppLanguage } from '#l10n/app-language.ts';
import type { Color } from '../color/color.ts';
import {
  arabicFallback,
  arabicFamily,
  brushScriptFallback,
  cjkSerifFallback,
  fontFallbackFor,
  isCjkLanguage,
  latinSerifFallback,
} from './font-fallback.ts';
import { isRightToLeftText } from './text-direction.ts';
import type { TextStyle } from './text-style.ts';

export { applyTextStyle, canvasFontOf, cssOf, type TextStyle } from './text-style.ts';

export interface StyleOptions {
  /** The language of the page around the text; left out for texts of any language. */
  readonly language?: AppLanguage;
  readonly size?: number;
  readonly weight?: number;
  /**
   * In logical pixels, and only a wish: depending on the language, less or nothing of it may be
   * left.
   */
  readonly letterSpacing?: number;
  readonly height?: number;
}

/**
 * Returns the very same object for other languages. Arabic letters join, so spacing would tear
 * them apart; size, weight, colour and features stay.
 */
export function applyArabicFont(style: TextStyle, language?: AppLanguage): TextStyle {
  if (language !== 'ar') return style;
  return {
    ...style,
    family: arabicFamily,
    fallback: arabicFallback,
    letterSpacing: 0,
    wordSpacing: 0,
  };
}

/**
 * For callers that know the text but not its language, such as `TextLayoutCache`.
 */
export const arabicStyleForDirection = (style: TextStyle, text: string): TextStyle =>
  isRightToLeftText(text) ? applyArabicFont(style, 'ar') : style;

/** Plain text, in the body font that the user has chosen. */
export function appTextStyle(
  color: Color,
  options: StyleOptions & { readonly fallback?: readonly string[] } = {},
): TextStyle {
  const {
    language,
    size = 14,
    weight = 400,
    letterSpacing = 0.2,
    height = 1.3,
    fallback,
  } = options;
  // Without a language the wish is kept: 4 stays 4, but becomes 0 for `en`.
  const spaced = language === undefined || isCjkLanguage(language);
  const style = { color, size, weight, height, letterSpacing: spaced ? letterSpacing : 0 };
  // Without a fallback the style names no font, so `cssOf` leaves the family to be inherited.
  // Arabic overrides even a given fallback.
  return applyArabicFont(fallback ? { ...style, fallback } : style, language);
}

/** Plain text whose letter spacing is a share of its size. */
export function emTextStyle(
  color: Color,
  { em = 0, height = 1.4, ...options }: StyleOptions & { readonly size: number; em?: number },
): TextStyle {
  // Size 13 at 0.12 em asks for 1.56 pixels, which `appTextStyle` may still drop for the language.
  return appTextStyle(color, { ...options, height, letterSpacing: options.size * em });
}

const unspaced = new Set<AppLanguage | undefined>(['th', 'hi']);

/** Text for reading: a serif for Latin letters, a brush-like face for Chinese ones. */
export function serifTextStyle(
  color: Color,
  options: StyleOptions & { readonly size: number; readonly latin?: boolean },
): TextStyle {
  const { language, size, weight = 400, letterSpacing = 0.5, height = 1.4 } = options;
  // An explicit `latin` wins, even `false`; with neither it nor a language, the text gets the
  // Chinese face.
  const latin = options.latin ?? (language !== undefined && !isCjkLanguage(language));
  const common = { color, size, weight, height };
  if (!latin)
    return { ...common, family: 'LXGW WenKai', fallback: cjkSerifFallback, letterSpacing };
  // Latin spacing is capped at 0.02 of the size: 0.5 becomes 0.4 at size 20, but stays 0.5 at size
  // 30.
  return {
    ...common,
    family: 'Lora',
    fallback: latinSerifFallback,
    letterSpacing: unspaced.has(language) ? 0 : Math.min(letterSpacing, 0.02 * size),
  };
}

const warmInkBlack: Color = 0xff2e2b26;

export function inkTextStyle(
  size: number,
  options: Omit<StyleOptions, 'size' | 'letterSpacing'> & { color?: Color; em?: number } = {},
): TextStyle {
  const { color = warmInkBlack, em = 0, ...rest } = options;
  // The spacing is passed even when it is 0, or the default of 0.5 in `serifTextStyle` would come
  // in.
  return serifTextStyle(color, { ...rest, size, letterSpacing: size * em });
}

/**
 * Names no weight or line height: CSS inherits them, a canvas takes 400 and 1.
 */
export function kaitiTextStyle(color: Color, size: number, letterSpacing = 0): TextStyle {
  return { color, size, letterSpacing, family: 'LXGW WenKai', fallback: brushScriptFallback };
}

const numeralFallback = ['Palatino', 'LXGW WenKai', 'serif'];

export const serifNumeralStyle = (color: Color, size: number, letterSpacing = 0): TextStyle => ({
  color,
  size,
  letterSpacing,
  family: 'Iowan Old Style',
  fallback: numeralFallback,
});

/** The reading style in the face that the page's language needs. */
export function displayTextStyle(color: Color, options: StyleOptions = {}): TextStyle {
  const { language, size = 16, letterSpacing = 0.5 } = options;
  const style = serifTextStyle(color, {
    ...options,
    size,
    letterSpacing: unspaced.has(language) ? 0 : letterSpacing,
  });
  // Has to come after the serif style, whose Latin family and spacing it replaces for Arabic.
  return applyArabicFont(style, language);
}

/**
 * The spacing is a fifth of the size, 4.4 of 22, but Latin letters keep at most 0.44 of it.
 */
export const largeTitleStyle = (color: Color, language?: AppLanguage): TextStyle =>
  displayTextStyle(color, { language, size: 22, weight: 700, height: 1.2, letterSpacing: 4.4 });

/** Gives a style the family of the page's language; Chinese and Japanese ones keep their own. */
export function withUiFontFamily(style: TextStyle, language: AppLanguage): TextStyle {
  switch (language) {
    case 'ar':
      return applyArabicFont(style, language);
    case 'th':
      return withFamily(style, 'Noto Sans Thai', fontFallbackFor(language));
    case 'hi':
      return withFamily(style, 'Noto Sans Devanagari', ['LXGW WenKai', 'sans-serif']);
    case 'ko':
      return withFamily(style, 'Apple SD Gothic Neo', fontFallbackFor(language));
    default:
      if (isCjkLanguage(language)) return style;
      return withFamily(style, 'Lora', ['LXGW WenKai', 'serif']);
  }
}

/**
 * Drops the spacing along with the old face. As a constant it exists only once the module has run,
 * so `withUiFontFamily` mustn't be called while it loads.
 */
const withFamily = (style: TextStyle, family: string, fallback: readonly string[]): TextStyle => ({
  ...style,
  family,
  fallback,
  letterSpacing: 0,
});

/** Letter spacing in pixels from a share of the size; joined scripts and Korean get none. */
export function uiLetterSpacing(language: AppLanguage, size: number, em: number): number {
  if (['th', 'hi', 'ar', 'ko'].includes(language)) return 0;
  return size * (isCjkLanguage(language) ? em : Math.min(em, 0.02));
}
