/*
 * Gives question text its type style at the size the caller picks, with the line height taken from
 * the tab bar metrics.
 */
import { type Type, useType } from '#ui/controls/use-type.ts';
import { useTabBarMetrics } from '#ui/layout/use-device-layout.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';

export const questionSizes = { first: 19, later: 17.5 } as const;

/**
 * Serif for Chinese, Japanese and Korean, the display face otherwise.
 */
const questionFace = ({ language, serif, display }: Type) =>
  isCjkLanguage(language) ? serif : display;

/** What people have asked, in the hand of the paper. */
export function useQuestionStyle(size: number) {
  const type = useType();
  const { titleLineHeight } = useTabBarMetrics();
  return questionFace(type)(size, { height: titleLineHeight, em: 0.03 });
}
