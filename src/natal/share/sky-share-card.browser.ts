/*
 * Draws whole sky cards in a real browser and checks two things: that the code on them can be read
 * in each skin, and that a hidden year is absent from the spoken text in each language. The cards
 * come from a dial set to one fixed birth.
 */
import jsQR from 'jsqr';
import { expect, test } from 'vitest';
import { loadText } from '#l10n/load-text.ts';
import { type LocaleName, localeNames } from '#l10n/locales.ts';
import { CaptionComposer } from '#l10n/words/date-captions.ts';
import { drawOn } from '#reading/share/use-share-picture.ts';
import { skinScenePalette } from '#ui/skin/scene-palette.ts';
import { type SkinType, skinNamed, skinTypes } from '#ui/skin/skins.ts';
import { BirthDialState } from '../dial/birth-dial-state.ts';
import { buildFrame } from '../dial/build-frame.ts';
import { pageDialLayout } from '../dial/dial-layout.ts';
import { drawSkyCard } from './sky-share-card.ts';

/** As a friend's phone gets it, perhaps made smaller on the way. */
function linkIn(card: HTMLCanvasElement, scale: number): string | undefined {
  const canvas = new OffscreenCanvas(card.width * scale, card.height * scale);
  const pen = canvas.getContext('2d')!;
  pen.drawImage(card, 0, 0, canvas.width, canvas.height);
  const { data, width, height } = pen.getImageData(0, 0, canvas.width, canvas.height);
  // Gives undefined when no code is found, which then fails the comparison.
  return jsQR(data, width, height)?.data;
}

/** Of 12 May 1990. */
async function skyCard(locale: LocaleName, kind: SkinType, hidesYear: boolean) {
  const text = await loadText(locale);
  const look = {
    palette: skinScenePalette(skinNamed(kind)),
    composer: new CaptionComposer(text),
    isStill: true,
  };
  const dial = new BirthDialState({ layout: pageDialLayout, lastYear: 2026, look });
  dial.setBirthMoment({ year: 1990, month: 5, day: 12, hour: 8 });
  return drawSkyCard({ frame: buildFrame(dial), text, hidesYear });
}

test.each(skinTypes)('the code on the sky of the %s skin leads to the app', async (kind) => {
  const picture = await skyCard('en', kind, false);
  const card = drawOn(document.createElement('canvas'), picture);
  expect([card.width, card.height]).toEqual([1125, 2280]);
  // The same link must be read at full size and at half.
  expect([1, 0.5].map((scale) => linkIn(card, scale))).toEqual(
    Array(2).fill('https://tessavel.test/b'),
  );
});

test.each(localeNames)('a hidden year stands nowhere on the card in %s', async (locale) => {
  // The year in three guises: the common count, the Buddhist one 543 years ahead, and the
  // sexagenary name.
  const year = /1990|2533|庚午/;
  // Shows first that the pattern does match when the year is told; otherwise the check below would
  // prove nothing.
  expect((await skyCard(locale, 'ink', false)).spoken).toMatch(year);
  const { spoken } = await skyCard(locale, 'ink', true);
  expect(spoken).not.toMatch(year);
  // The day must remain, so that an empty text can't pass.
  expect(spoken).toMatch(/12/);
});
