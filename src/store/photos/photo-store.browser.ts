/*
 * Runs the photo store against the browser's own file storage and picture decoding. Samples are
 * stored, read back as bytes and judged by size, colour and remaining metadata. Further tests
 * cover downloaded bytes, files that can't be decoded, and deletion. They share one folder on
 * disk, which is emptied before each test, while a new store over the same files plays the part of
 * a later start.
 */
import { beforeEach, expect, test } from 'vitest';
import { sha256Hex } from '#base/digests.ts';
import { browserFiles } from '#platform/browser-files.ts';
import sidewaysPhoto from '../samples/sideways-photo.jpg?url';
import sidewaysWebp from '../samples/sideways-photo.webp?url';
import transparentPicture from '../samples/transparent.png?url';
import { colourProfileSegments, jpegHasMetadata } from './jpeg-segments.ts';
import type { SignPhotoRef } from './photo-ref.ts';
import { PhotoStore } from './photo-store.ts';

/** Of the sample's stored file. Should it change, photos chosen again would be stored twice. */
const digest = '35fcb1b30156485712db90afdb7578ed17d3da193621ce1b98c948a42c8b4c53';

const load = async (url: string) => (await fetch(url)).blob();
/**
 * The fixed clock makes `createdAt` 1 each time, so references from two stores can be compared
 * whole.
 */
const openStore = () => new PhotoStore({ files: browserFiles, now: () => 1 });
const photosOnDisk = () => browserFiles.list('/documents/sign_photos');

async function storedBytes(store: PhotoStore, photo: SignPhotoRef): Promise<Uint8Array> {
  const file = await store.signPhotoFileIfExists(photo);
  return new Uint8Array(await file!.arrayBuffer());
}

/** Red, green and blue at places of the picture that run from 0 to 1. */
async function colourAt(file: Uint8Array, x: number, y: number): Promise<readonly number[]> {
  // Draws the picture shifted so that the wanted pixel lands on a canvas of one pixel. At 1536 by
  // 2048, the place 0.2, 0.05 is pixel 307, 102. A place of exactly 1 would fall just outside the
  // picture and read as zeros.
  const bitmap = await createImageBitmap(new Blob([new Uint8Array(file)]));
  const context = new OffscreenCanvas(1, 1).getContext('2d')!;
  context.drawImage(bitmap, -Math.floor(x * bitmap.width), -Math.floor(y * bitmap.height));
  return [...context.getImageData(0, 0, 1, 1).data.subarray(0, 3)];
}

beforeEach(async () => {
  const root = await navigator.storage.getDirectory();
  for await (const name of root.keys()) await root.removeEntry(name, { recursive: true });
});

test('a sideways photo is stored upright, in its colours, and tells of no place', async () => {
  const original = await load(sidewaysPhoto);
  // The sample must carry metadata to begin with, or its absence after storing would prove
  // nothing.
  expect(jpegHasMetadata(new Uint8Array(await original.arrayBuffer()))).toBe(true);

  const store = openStore();
  const photo = await store.storeSignPhoto(original);
  expect(photo).toMatchObject({ width: 1536, height: 2048, createdAt: 1 });
  const stored = await storedBytes(store, photo);
  expect(jpegHasMetadata(stored)).toBe(false);
  // Searches all the bytes, so it also finds traces that lie outside the segments that
  // `jpegHasMetadata` looks at.
  expect(new TextDecoder('latin1').decode(stored)).not.toMatch(/Exif|camera/);
  expect(colourProfileSegments(stored)).toHaveLength(1);
  // Size alone can't tell a right turn from a wrong one. Bright blue near the top and darkness
  // near the bottom show that the picture stands on its feet.
  const [sky, ground] = [await colourAt(stored, 0.2, 0.05), await colourAt(stored, 0.2, 0.95)];
  expect(sky[2]!).toBeGreaterThan(150);
  expect(Math.max(...ground)).toBeLessThan(60);

  // The same picture is the same file, and a later start knows it.
  expect(await openStore().storeSignPhoto(original)).toEqual(photo);
  expect(await photosOnDisk()).toEqual([`${photo.photoId}.jpg`]);
  expect(photo.photoId).toBe(digest);
});

test('a sideways WebP photo is stored upright too', async () => {
  const store = openStore();
  const photo = await store.storeSignPhoto(await load(sidewaysWebp));
  expect(photo).toMatchObject({ width: 360, height: 480 });
  const stored = await storedBytes(store, photo);
  const [sky, ground] = [await colourAt(stored, 0.2, 0.05), await colourAt(stored, 0.2, 0.95)];
  expect(sky[2]!).toBeGreaterThan(150);
  expect(Math.max(...ground)).toBeLessThan(60);
});

test('a downloaded photo is kept as it came, if it is the right one', async () => {
  const store = openStore();
  const bytes = new TextEncoder().encode('a photo of the server’s');
  const photoId = sha256Hex(bytes);
  // The digest is that of another file, so these bytes are refused under it.
  expect(await store.writeSignPhotoFile(digest, bytes)).toBe(false);
  expect(await store.writeSignPhotoFile(photoId, bytes)).toBe(true);
  // A new store has to find the file on disk, and the bytes must be unchanged, since their digest
  // is the photo's id.
  expect(await storedBytes(openStore(), { photoId })).toEqual(bytes);
  await browserFiles.removeFolder('/documents');
  // Removing a folder that is already gone must not fail, and listing a missing one gives an empty
  // list.
  await browserFiles.removeFolder('/documents');
  expect(await photosOnDisk()).toEqual([]);
});

test('what is transparent becomes white', async () => {
  const store = openStore();
  const photo = await store.storeSignPhoto(await load(transparentPicture));
  const stored = await storedBytes(store, photo);
  // Even the darkest of the three channels has to be close to 255, which leaves only white.
  expect(Math.min(...(await colourAt(stored, 0.5, 0.5)))).toBeGreaterThan(250);
  // Nearer the top the sample is reddish, so this shows that the picture's own colours survive the
  // white ground.
  const [red = 0, green = 0] = await colourAt(stored, 0.5, 0.17);
  expect(red - green).toBeGreaterThan(100);
});

test('a file that is no picture is refused', async () => {
  // Name and type both claim a JPEG; only the content gives it away.
  const letter = new File(['Dear all'], 'holiday.jpg', { type: 'image/jpeg' });
  await expect(openStore().storeSignPhoto(letter)).rejects.toThrow('unsupported image');
  expect(await photosOnDisk()).toEqual([]);
});

test('only files that nothing refers to are deleted', async () => {
  const store = openStore();
  const photo = await store.storeSignPhoto(await load(transparentPicture));
  // A leftover that is no photo, for the clean-up below to find.
  await browserFiles.write('/documents/sign_photos/left.part', new Uint8Array(3));
  const nothing = async () => new Set<string>();
  // Its reading doesn't name it yet.
  expect(await store.deletePhotos([photo], nothing)).toBe(0);
  // Until this call the new photo is spared although nothing names it; from here on only
  // references protect it.
  store.photoKept(photo);
  const named = async () => new Set([photo.photoId!]);
  // The one file deleted is the leftover, because the photo is named.
  expect(await store.deleteUnreferencedPhotos(named)).toBe(1);
  expect(store.hasPhoto(photo)).toBe(true);
  // The same call that deleted nothing before now removes the photo, as it has been reported kept
  // and nothing names it.
  expect(await store.deletePhotos([photo], nothing)).toBe(1);
  expect(store.hasPhoto(photo)).toBe(false);
  expect(await photosOnDisk()).toEqual([]);
});
