import { inSpareTime } from '#platform/spare-time.ts';
import { browserWindow } from '#platform/window.ts';
import { deviceLayoutFrom } from '#ui/layout/use-device-layout.tsx';
import { windowDataFrom } from '#ui/layout/window-data.tsx';
import { loadLetters } from '#ui/text/app-fonts.ts';
import { measureGlyphs } from '#ui/text/glyph-cache.ts';
import { platePlaceIn } from '../../painters/plate-look.ts';
import { plateRings } from '../../painters/plate-rings.ts';
import { dialBoxHeight, homeDialLayoutFor } from './home-dial-layout.ts';

interface PlateLettersOptions {
  /** Over the network the app's own face would hold up what the first screen can't do without. */
  readonly isFaceAtHand: boolean;
}

/** Does the longest part of the plate's first drawing while the page waits for something else. */
export async function preparePlateLetters({ isFaceAtHand }: PlateLettersOptions): Promise<void> {
  const labels = plateRings.flatMap((ring) =>
    ring.labels.map((text) => ({ text, size: ring.labelSize })),
  );
  if (isFaceAtHand)
    await loadLetters(labels.map(({ text }) => text).join(''), ['LXGW WenKai', 'Lora']);
  const layout = homeDialLayoutFor(deviceLayoutFrom(windowDataFrom(browserWindow.metrics.value)));
  const side = dialBoxHeight(layout);
  const { unit } = platePlaceIn({ width: side, height: side });
  inSpareTime((hasTime) => {
    while (labels.length > 0 && hasTime()) {
      const { text, size } = labels.pop()!;
      measureGlyphs(text, size * unit);
    }
    return labels.length === 0;
  });
}
