/**
 * Makes every sound file of the app: `npx tsx tools/sound/make-samples.ts`. The sounds are worked
 * out from models of the materials; the same script always gives the same files.
 */
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { soundPreloadAssets } from '../../src/ui/sound/sound-catalogue.ts';
import { recommendedProfile } from '../../src/ui/sound/sound-profile.ts';
import { loudnessOf } from './loudness.ts';
import { mastered } from './mastering.ts';
import { sampleRecipes } from './samples.ts';
import { peakOf, type Signal, sampleRate, toDb } from './signal.ts';
import { type SheetRow, spectrogramSheet } from './spectrogram.ts';
import { wavOf } from './wav.ts';

const root = join(import.meta.dirname, '../..');
const sheetFile = join(root, '.cache/sounds.svg');

function write(file: string, data: string | Buffer): void {
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, data);
}

/**
 * One row of the sheet for each key and rendition; recipes that share both add their signals to
 * the same row, in recipe order.
 */
const rows = new Map<string, Signal[]>();
const bytesOf = new Map<string, number>();
const faults: string[] = [];

// Emptied first, so that a sound whose recipe is gone leaves no file behind.
rmSync(join(root, 'assets/audio'), { recursive: true, force: true });
console.log('loudness  wanted    peak  length  file');
for (const { path, key, rendition, loudnessDb, make } of sampleRecipes) {
  const signal = mastered(make(), loudnessDb);
  const file = wavOf(signal);
  write(join(root, 'assets', path), file);
  bytesOf.set(path, file.length);

  const loudness = loudnessOf(signal);
  const peakDb = toDb(peakOf(signal));
  // Mastering only approaches the wanted loudness, so its result is measured again. For a wanted
  // -20, anything from -20.5 to -19.5 fits, if the peak is at most -1 dB. A sound that doesn't fit
  // is still written, marked with "!" and named at the end.
  const fits = Math.abs(loudness - loudnessDb) <= 0.5 && peakDb <= -1;
  if (!fits) faults.push(path);
  const numbers = [loudness.toFixed(2), loudnessDb.toFixed(2), peakDb.toFixed(1)];
  const ms = `${Math.round((signal.length / sampleRate) * 1000)} ms`;
  console.log(
    [...numbers.map((text) => text.padStart(8)), ms.padStart(8), fits ? ' ' : '!', path].join(' '),
  );
  const label = `${key} ${rendition}`;
  rows.set(label, [...(rows.get(label) ?? []), signal]);
}

const sheetRows: SheetRow[] = [...rows].map(([label, signals]) => ({ label, signals }));
write(sheetFile, spectrogramSheet(sheetRows));

const all = [...bytesOf.values()].reduce((sum, bytes) => sum + bytes, 0);
/**
 * The catalogue's paths begin with "assets/" and the recipes' don't, so the prefix goes before the
 * lookup. Each preloaded asset needs a recipe with its path, or the sum becomes NaN.
 */
const recommended = soundPreloadAssets(recommendedProfile).reduce(
  (sum, asset) => sum + bytesOf.get(asset.replace('assets/', ''))!,
  0,
);
const kilobytes = (bytes: number) => `${Math.round(bytes / 1000)} kB`;
console.log(`${bytesOf.size} files, ${kilobytes(all)} in all (limit 3000 kB)`);
console.log(`${kilobytes(recommended)} for the suggested voices (limit 1500 kB)`);
console.log('Spectrograms: .cache/sounds.svg');
// The limits count 1000 bytes to the kB, as the printed sizes do; they also stand in the texts
// above and must change together.
if (all > 3e6 || recommended > 1.5e6) faults.push('the total size');
if (faults.length > 0) {
  console.error(`Outside the limits: ${faults.join(', ')}`);
  // Sets the code without ending the process; the files and the sheet are written by now and can
  // be examined.
  process.exitCode = 1;
}
