/*
 * Paints one frame of the sky as layers, each over the last: the heavens, the ground, the
 * engraving, the double-hour marks and at the end the gnomon with its shadow. The engraving comes
 * from a picture host under a key of what it is made from, while the other layers are painted at
 * each call.
 */
import type { Pen } from '#ui/text/text-layout.ts';
import { drawPicture, ScenePictureHost } from '#ui/texture/picture-host.ts';
import { paintGnomon } from './gnomon.ts';
import { paintDoubleHours, paintEngraving } from './ground-scale.ts';
import { paintGround } from './paint-ground.ts';
import { paintHeavens } from './paint-heavens.ts';
import { belowHorizon, type SkyScene, skyLightsOf } from './sky-scene.ts';
import { seasonalStep } from './sun-arc.ts';

/** Draws the sky of any minute. What is engraved in the ground is drawn once a day. */
export class DaySkyPainter {
  readonly #engraving = new ScenePictureHost();
  /**
   * Part of the engraving's key: raising it makes the key differ even when width, colours and day
   * have stayed the same.
   */
  #letters = 0;

  /** Other letters are there than before. */
  lettersChanged(): void {
    this.#letters += 1;
  }

  paint(pen: Pen, scene: SkyScene): void {
    const { width, horizon, palette, pixelRatio, day, frame } = scene;
    const lights = skyLightsOf(scene);
    paintHeavens(pen, scene, lights);
    paintGround(pen, scene, lights);

    const engraving = {
      width,
      palette,
      scale: day.scale,
      seasonalStep: seasonalStep(day.solarLongitude),
    };
    const { noonHour } = day.scale;
    const madeFrom = [width, palette, pixelRatio, engraving.seasonalStep, noonHour, this.#letters];
    const picture = this.#engraving.picture(madeFrom, () =>
      drawPicture({ width, height: belowHorizon }, pixelRatio, (ground) =>
        paintEngraving(ground, engraving),
      ),
    );
    // The picture is counted in device pixels, so dividing by pixelRatio brings it back to the
    // pen's own units.
    pen.drawImage(picture, 0, horizon, picture.width / pixelRatio, picture.height / pixelRatio);

    pen.save();
    pen.translate(0, horizon);
    const current = day.scale.markAt(frame.hour * 60);
    paintDoubleHours(pen, { ...engraving, current });
    pen.restore();
    paintGnomon(pen, scene, lights);
  }

  close(): void {
    this.#engraving.drop();
  }
}
