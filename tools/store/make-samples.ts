import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pngOf } from '../png.ts';
import { oldDatabases } from './old-databases.ts';
import { oldDevices } from './old-devices.ts';
import { sidewaysPhoto, sidewaysWebp } from './phone-photo.ts';

/**
 * Writes what tests and people try the store with: databases, devices and backups of earlier versions,
 * photos on their side that tell camera and place, and a picture with a hole in it.
 */
const folder = join(import.meta.dirname, '../../src/store/samples');

/** A red ring on nothing. */
function transparentPicture(side: number): Uint8Array {
  const rgb = new Uint8Array(side * side * 4);
  for (let y = 0; y < side; y++)
    for (let x = 0; x < side; x++) {
      const distance = Math.hypot(x - side / 2, y - side / 2) / side;
      if (distance > 0.25 && distance < 0.4) rgb.set([190, 40, 30, 255], (y * side + x) * 4);
    }
  return pngOf({ width: side, height: side, rgb });
}

const samples = {
  ...(await oldDatabases()),
  ...oldDevices,
  'sideways-photo.jpg': await sidewaysPhoto(2400, 1800),
  'sideways-photo.webp': await sidewaysWebp(480, 360),
  'transparent.png': transparentPicture(160),
};

for (const [name, content] of Object.entries(samples)) writeFileSync(join(folder, name), content);
