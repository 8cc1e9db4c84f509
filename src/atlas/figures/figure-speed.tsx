import { useState } from 'react';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import { skinNamed } from '#ui/skin/skins.ts';
import { drawPicture, type PicturePen } from '#ui/texture/picture-host.ts';
import { figureStyleForSkin } from './figure-style.ts';
import { paintTermMotif } from './motifs/term-motif.ts';
import { compositeLayers, compositeSize, drawCompositeLayer } from './scenes/hexagram-composite.ts';
import type { FigureDetail } from './scenes/scene-brush.ts';

const style = figureStyleForSkin(skinNamed('ink'));
const motifSize = { width: 120, height: 120 };

const hexagram = (number: number, detail: FigureDetail, width: number) => () => {
  const share = width / compositeSize.width;
  const paint = (pen: PicturePen, layers: typeof compositeLayers) => {
    pen.scale(share, share);
    for (const layer of layers) drawCompositeLayer(pen, number, layer, { style, detail });
  };
  const size = { width, height: share * compositeSize.height };
  if (detail === 'thumb') drawPicture(size, 2, (pen) => paint(pen, compositeLayers)).close();
  else
    for (const layer of compositeLayers) drawPicture(size, 2, (pen) => paint(pen, [layer])).close();
};

const works: readonly (readonly [name: string, work: (run: number) => void])[] = [
  ['the layers of a large hexagram', (run) => hexagram(1 + (run % 64), 'full', 362)()],
  ['a small hexagram', (run) => hexagram(1 + (run % 64), 'thumb', 64)()],
  [
    'a motif',
    (run) =>
      drawPicture(motifSize, 2, (pen) =>
        paintTermMotif(pen, motifSize, { termIndex: run, style }),
      ).close(),
  ],
];

function medianMs(work: (run: number) => void): number {
  const times = Array.from({ length: 65 }, (_, run) => {
    const startMs = performance.now();
    work(run);
    return performance.now() - startMs;
  });
  return times.sort((a, b) => a - b)[32]!;
}

/** How long it takes to draw them. */
export function FigureSpeed() {
  const [rows, setRows] = useState<readonly (readonly [string, number])[]>([]);
  return (
    <Samples title="Speed">
      <SampleButton onTap={() => setRows(works.map(([name, work]) => [name, medianMs(work)]))}>
        Measure
      </SampleButton>
      <ul data-testid="figure-speed">
        {rows.map(([name, ms]) => (
          <li key={name} data-name={name} data-ms={ms}>
            {name}: {ms.toFixed(1)} ms
          </li>
        ))}
      </ul>
    </Samples>
  );
}
