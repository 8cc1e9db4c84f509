import { useCallback, useMemo } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useType, useUiLanguage } from '#ui/controls/use-type.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { appTextStyle, uiLetterSpacing } from '#ui/text/styles.ts';
import { layOutText } from '#ui/text/text-layout.ts';
import { lunarMonthCaption, type ShelfMonthGroup } from '../../model/month-groups.ts';

const captionSize = 11.5;
const captionSpacing = 0.22;
const lineHeight = 1.4;

/** The names of the months on the shelf, and the room that each takes at a width. */
export function useCaptions(currentLunarYear: number, width: number) {
  const text = useText();
  const type = useType();
  const language = useUiLanguage();
  const { textScale } = useWindowData();
  const captionOf = useCallback(
    ({ month }: ShelfMonthGroup) => lunarMonthCaption(text, month, currentLunarYear),
    [text, currentLunarYear],
  );
  const linesOf = useCallback(
    (group: ShelfMonthGroup): 1 | 2 => {
      const letterSpacing = uiLetterSpacing(language, captionSize, captionSpacing);
      const style = appTextStyle(0, { language, size: captionSize, letterSpacing });
      return layOutText(captionOf(group), style).width * textScale > 0.95 * width ? 2 : 1;
    },
    [captionOf, language, textScale, width],
  );
  const heightOf = useCallback(
    (group: ShelfMonthGroup) => linesOf(group) * captionSize * lineHeight * textScale,
    [linesOf, textScale],
  );
  const style = useMemo(
    () => type.plain(captionSize, { em: captionSpacing, height: lineHeight }),
    [type],
  );
  return { captionOf, heightOf, style };
}
