/*
 * Names each month and works out how high its caption is before anything is drawn, so that the
 * shelf can be laid out from numbers. Names and heights are made together on first use and kept by
 * group key until the language, text scale, width or current lunar year changes.
 */
import { useMemo } from 'react';
import type { ShelfMonthGroup } from '#days/month-groups.ts';
import { useText } from '#l10n/use-text.tsx';
import { lunarMonthCaption } from '#l10n/words/lunar-dates.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { appTextStyle, uiLetterSpacing } from '#ui/text/styles.ts';
import { layOutText } from '#ui/text/text-layout.ts';

/**
 * Size and spacing serve both the measuring and the drawn style; if the two differed, captions
 * could wrap where one line was reckoned.
 */
const captionSize = 11.5;
const captionSpacing = 0.22;
const lineHeight = 1.4;

/** The names of the months on the shelf, and the room that each takes at a width. */
export function useCaptions(currentLunarYear: number, width: number) {
  const text = useText();
  const type = useType();
  const { language } = type;
  const { textScale } = useWindowData();
  const { captionOf, heightOf } = useMemo(() => {
    const letterSpacing = uiLetterSpacing(language, captionSize, captionSpacing);
    const style = appTextStyle(0, { language, size: captionSize, letterSpacing });
    const known = new Map<string, { readonly caption: string; readonly height: number }>();
    const placed = ({ key, month }: ShelfMonthGroup) => {
      let entry = known.get(key);
      if (!entry) {
        const caption = lunarMonthCaption(text, month, currentLunarYear);
        // One line takes 11.5 * 1.4 = 16.1 at a text scale of 1, two take 32.2. On a shelf 338
        // wide, a caption counts as long above 321.1.
        const isLong = layOutText(caption, style).width * textScale > 0.95 * width;
        const height = (isLong ? 2 : 1) * captionSize * lineHeight * textScale;
        entry = { caption, height };
        known.set(key, entry);
      }
      return entry;
    };
    // Both keep their identity as long as the memo holds, which placeSlips relies on in the
    // shelf's own memo.
    return {
      captionOf: (group: ShelfMonthGroup) => placed(group).caption,
      heightOf: (group: ShelfMonthGroup) => placed(group).height,
    };
  }, [text, language, textScale, width, currentLunarYear]);
  const style = useMemo(
    () => type.plain(captionSize, { em: captionSpacing, height: lineHeight }),
    [type],
  );
  return { captionOf, heightOf, style };
}
