/*
 * Paints one trigram onto a single pen in three passes, far, main and light, so with ordinary
 * compositing a later pass lands over the earlier ones.
 */
import type { Trigram } from '#signs/tables/trigrams.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { drawFarScene } from './far-scene.ts';
import { drawLightScene } from './light-scene.ts';
import { drawMainScene } from './main-scene.ts';
import type { SceneOptions } from './scene-brush.ts';

/** A trigram as a whole landscape. */
export function drawTrigramFigure(pen: Pen, trigram: Trigram, options: SceneOptions): void {
  drawFarScene(pen, trigram, options);
  drawMainScene(pen, trigram, options);
  drawLightScene(pen, trigram, options);
}
