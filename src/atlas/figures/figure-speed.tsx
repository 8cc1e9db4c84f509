/*
 * Times three kinds of drawing on canvases that are never shown and lists the medians. The
 * canvases are made before the timed runs and used again in each, so making them isn't counted.
 * Every timed run ends by reading a pixel, as canvas calls alone may return before the work is
 * done. The results go into data attributes, from which figures.browser-bench.ts reads them.
 */
import { useState } from 'react';
import { medianMs } from '#ui/catalogue/median-ms.ts';
import { SampleButton, Samples } from '#ui/catalogue/sample.tsx';
import type { Size } from '#ui/layout/device-layout.ts';
import { skinNamed } from '#ui/skin/skins.ts';
import type { PicturePen } from '#ui/texture/picture-host.ts';
import { figureStyleForSkin } from './figure-style.ts';
import { paintTermMotif } from './motifs/term-motif.ts';
import { compositeLayers, compositeSize, drawCompositeLayer } from './scenes/hexagram-composite.ts';

const style = figureStyleForSkin(skinNamed('ink'));
const density = 2;
const runs = 25;

const penFor = ({ width, height }: Size): PicturePen =>
  new OffscreenCanvas(width * density, height * density).getContext('2d')!;

/** The browser puts drawing off until somebody looks. */
function finish(pen: PicturePen): void {
  // A pixel can only be answered once all that was drawn before it is there.
  pen.getImageData(0, 0, 1, 1);
}

function largeHexagramMs(): number {
  const pens = compositeLayers.map(() => penFor(compositeSize));
  return medianMs(runs, (run) => {
    // Each layer has a canvas of its own, so each has to be finished separately.
    compositeLayers.forEach((layer, place) => {
      const pen = pens[place]!;
      // Set rather than multiplied, or the scale would grow with every run.
      pen.setTransform(density, 0, 0, density, 0, 0);
      drawCompositeLayer(pen, 1 + run, layer, { style, detail: 'full' });
      finish(pen);
    });
  });
}

function smallHexagramMs(): number {
  const pen = penFor({ width: 64, height: 53 });
  // Fits the composite's width to the 128 device pixels of a canvas that is 64 wide at density 2.
  const scale = (density * 64) / compositeSize.width;
  return medianMs(runs, (run) => {
    pen.setTransform(scale, 0, 0, scale, 0, 0);
    for (const layer of compositeLayers)
      drawCompositeLayer(pen, 1 + run, layer, { style, detail: 'thumb' });
    finish(pen);
  });
}

function motifMs(): number {
  const size = { width: 120, height: 120 };
  const pen = penFor(size);
  // Applied once for all runs, so it holds only while paintTermMotif leaves the transform as it
  // found it.
  pen.scale(density, density);
  return medianMs(runs, (termIndex) => {
    paintTermMotif(pen, size, { termIndex, style });
    finish(pen);
  });
}

/** How long it takes to draw them. */
export function FigureSpeed() {
  const [rows, setRows] = useState<readonly (readonly [string, number])[]>([]);
  // The rows are set together after the last measurement, so none shows before all are done.
  const measure = () =>
    setRows([
      ['the layers of a large hexagram', largeHexagramMs()],
      ['a small hexagram', smallHexagramMs()],
      ['a motif', motifMs()],
    ]);
  return (
    <Samples title="Speed">
      <SampleButton onTap={measure}>Measure</SampleButton>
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
