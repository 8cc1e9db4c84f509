/*
 * Measures on demand how long a chapter takes to be laid out in columns and its first page to be
 * painted, and lists both medians in a table. The chapter is loaded before the clock starts, so
 * neither loading nor parsing counts.
 */
import { useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { medianMs } from '#ui/catalogue/median-ms.ts';
import { SampleButton } from '#ui/catalogue/sample.tsx';
import { sharpPen } from '#ui/icons/painted.tsx';
import { useSkin } from '#ui/skin/use-skin.ts';
import { sidewaysLength } from '#ui/text/vertical/paint-column.ts';
import { chapterInColumns } from './chapter-in-columns.ts';
import { layoutVerticalChapter } from './layout-chapter.ts';
import { pageColors } from './page-colors.ts';
import { paintColumns, paintRules } from './paint-page.ts';
import { pageSizeOf, verticalMetricsFor } from './vertical-metrics.ts';

const rounds = 15;

/** The leaves of a tablet, which hold the most. */
const metrics = verticalMetricsFor({ width: 1040, height: 690, textScale: 1, isWide: true })!;

/** How long 乾 takes to be laid out with its translation, and its first leaf to be painted. */
export function ColumnSpeed() {
  const { classics } = useServices();
  const text = useText();
  const skin = useSkin();
  const [rows, setRows] = useState<readonly (readonly [string, number])[]>([]);
  const measure = async () => {
    // If the chapter does not load, the earlier rows stay as they are.
    const chapter = await classics.chapter({ book: 'zhouyi', chapter: 'hex-1' }).load();
    if (!chapter) return;
    // Covers both steps, choosing the texts and setting them in columns, because a reader waits
    // for both.
    const layOut = () => {
      const shown = { chapter, mode: 'translation', languageTag: 'de' } as const;
      const inColumns = chapterInColumns({ ...shown, translationLanguage: 'en' }, undefined, text);
      return layoutVerticalChapter(inColumns, metrics, sidewaysLength);
    };
    // Laid out once outside the measured rounds, so that the second row holds painting alone.
    const [page] = layOut().pages;
    const leaf = { page: page!, metrics, colors: pageColors(skin), machineAnchors: new Set('') };
    // Never put into the document, and used again in every round.
    const canvas = document.createElement('canvas');
    setRows([
      ['乾 with its translation laid out in pages', medianMs(rounds, layOut)],
      [
        'A leaf painted',
        medianMs(rounds, () => {
          // Getting the pen is part of the measured time, as each painting of a leaf needs one for
          // the page's size. The rules are painted first and the columns over them.
          const pen = sharpPen(canvas, pageSizeOf(metrics));
          paintRules(pen, leaf);
          paintColumns(pen, leaf, () => true);
        }),
      ],
    ]);
  };
  return (
    <>
      <SampleButton onTap={() => void measure()}>Measure</SampleButton>
      <table data-testid="column-speed">
        <tbody>
          {rows.map(([name, ms]) => (
            <tr key={name}>
              <td>{name}</td>
              <td>{ms.toFixed(2)} ms</td>
            </tr>
          ))}
        </tbody>
      </table>
    </>
  );
}
