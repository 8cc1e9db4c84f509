/*
 * Picks a text style and line break for the home title by measuring it against the available
 * width. Styles are tried from large to small on one line, then the title is split at its seam.
 */
import type { AppLanguage } from '#l10n/app-language.ts';
import {
  applyArabicFont,
  type StyleOptions,
  serifTextStyle,
  type TextStyle,
} from '#ui/text/styles.ts';
import { layOutText } from '#ui/text/text-layout.ts';

interface TitleBox {
  readonly language: AppLanguage;
  readonly maxWidth: number;
  readonly textScale: number;
}

interface FittedTitle {
  readonly text: string;
  readonly style: TextStyle;
}

/**
 * Order matters, as the first style that fits wins: spacing is tightened before the size drops.
 */
const oneLine = [
  { size: 21, letterSpacing: 2.94 },
  { size: 21, letterSpacing: 0.84 },
  { size: 18, letterSpacing: 0.72 },
] as const;
const smallest = { size: 16, letterSpacing: 0.32 } as const;

/** A title's own seam: after "第三签", or at its first point. */
function halvesOf(title: string): readonly string[] {
  const numbered = /^(.*第\S+签)\s+(.+)$/.exec(title);
  if (numbered) return numbered.slice(1);
  // "A · B · C" becomes "A" and "B · C", without the first point; a title with no seam stays
  // whole.
  return /^(.+?)\s· (.*)$/s.exec(title)?.slice(1) ?? [title];
}

/** The largest style in which the title has one line, or else two, broken where it has a seam. */
export function fitHomeTitle(
  title: string,
  { language, maxWidth, textScale }: TitleBox,
): FittedTitle {
  const styleOf = (options: StyleOptions & { readonly size: number }) =>
    applyArabicFont(serifTextStyle(0, { ...options, language, height: 1.3 }), language);
  // Layout is measured unscaled: 200 wide at a textScale of 1.5 needs 300.
  const fits = (text: string, style: TextStyle) =>
    layOutText(text, style).width * textScale <= maxWidth;

  const styles = oneLine.map(styleOf);
  const style = styles.find((each) => fits(title, each));
  if (style) return { text: title, style };
  const halves = halvesOf(title);
  const small = styles.at(-1)!;
  const isSmallEnough = halves.every((half) => fits(half, small));
  return { text: halves.join('\n'), style: isSmallEnough ? small : styleOf(smallest) };
}
