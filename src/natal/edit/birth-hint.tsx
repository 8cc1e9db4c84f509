/*
 * Shows a note in one of two places of the layout, chosen by laying its words out before they are
 * rendered. Up to two lines go to the usual place, more to the one for long hints. The measured
 * text and the shown text must therefore agree in style, width and scale.
 */
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { layOutParagraph, paragraphGeneration } from '#ui/text/paragraph.ts';
import { appTextStyle } from '#ui/text/styles.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './birth-hint.module.css';
import type { EditLayout } from './edit-layout.ts';

interface BirthHintProps {
  readonly layout: EditLayout;
  readonly children: string;
}

const hintStyle = { size: 12.5, height: 1.5 } as const;
const largestHint = 17;
/** Beside its words. */
const hintMargins = 2 * (32 + 12) + 1;

/** What a date means for the year that a birth counts to. */
export function BirthHint({ layout, children: note }: BirthHintProps) {
  const type = useType();
  const { textScale } = useWindowData();
  // The value itself is not used: a change of it renders the hint again, and so counts the lines
  // anew.
  useValue(paragraphGeneration);
  const { lineCount } = layOutParagraph(
    { text: note, style: appTextStyle(0, { ...hintStyle, language: type.language }) },
    {
      width: layout.hint.width - hintMargins,
      textScale: Math.min(textScale, largestHint / hintStyle.size),
    },
  );
  // A third line would cover the days that are being turned.
  const { left, width, top, maxHeight, isOnSky } = lineCount > 2 ? layout.longHint : layout.hint;
  // Lines are counted with letters of up to 17, a scale of 1.36; on the sky they are then held to
  // 13.
  const largest = isOnSky ? 13 : largestHint;
  // The box stays without a note too, so that screen readers know the status before its words
  // change.
  return (
    <div
      className={styles.hint}
      style={{ left, width, top, height: isOnSky ? maxHeight : undefined }}
      data-on-sky={isOnSky || undefined}
      role="status"
    >
      {note && (
        <p
          key={note}
          className={styles.words}
          style={{ ...atMost(`${largest}px`, type.plain(hintStyle.size, hintStyle)), maxHeight }}
        >
          <ChineseNames>{note}</ChineseNames>
        </p>
      )}
    </div>
  );
}
