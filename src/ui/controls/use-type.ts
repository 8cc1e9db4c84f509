import { type CSSProperties, useMemo } from 'react';
import { type AppLanguage, appLanguageForLocale } from '#l10n/app-language.ts';
import { useText } from '#l10n/use-text.tsx';
import type { Color } from '../color/color.ts';
import {
  appTextStyle,
  cssOf,
  displayTextStyle,
  type StyleOptions,
  serifTextStyle,
  type TextStyle,
  uiLetterSpacing,
} from '../text/styles.ts';

/** The language of the texts on screen, by which letters are chosen and set. */
export const useUiLanguage = (): AppLanguage => appLanguageForLocale(useText().localeName);

export interface TypeOptions {
  readonly weight?: number;
  /** The line's height as a multiple of the size. */
  readonly height?: number;
  /** Letter spacing as a share of the size, as far as the language bears it. */
  readonly em?: number;
}

type TypeOf = (size: number, options?: TypeOptions) => CSSProperties;

export interface Type {
  readonly language: AppLanguage;
  /** Plain text. */
  readonly plain: TypeOf;
  /** Titles, and whatever is read rather than used. */
  readonly display: TypeOf;
  readonly serif: TypeOf;
}

const anyColor = 0;

/** The colour comes from the style sheet, which follows the skin by itself. */
function uncolored({ color: _, ...style }: TextStyle): CSSProperties {
  return cssOf(style);
}

function typeFor(language: AppLanguage): Type {
  const set =
    (build: (color: Color, options: StyleOptions & { size: number }) => TextStyle): TypeOf =>
    (size, { em = 0, ...options } = {}) => {
      const letterSpacing = uiLetterSpacing(language, size, em);
      return uncolored(build(anyColor, { language, size, letterSpacing, ...options }));
    };
  return {
    language,
    plain: set(appTextStyle),
    display: set(displayTextStyle),
    serif: set(serifTextStyle),
  };
}

/** For what people type in: at smaller letters an iPhone zooms in, and leaves no room for its keys. */
export const inField = (style: CSSProperties): CSSProperties => ({
  ...style,
  fontSize: `max(16px, ${style.fontSize})`,
});

/** Grows with the reader's letters only as far as its place allows. */
export const atMost = (largest: string, style: CSSProperties): CSSProperties => ({
  ...style,
  fontSize: `min(${style.fontSize}, ${largest})`,
});

/** For a button that shares its row: very large letters would leave the others no room. */
export const inHeader = (style: CSSProperties): CSSProperties => atMost('7vw', style);

/** Text styles as inline CSS, for the language on screen. */
export function useType(): Type {
  const language = useUiLanguage();
  return useMemo(() => typeFor(language), [language]);
}
