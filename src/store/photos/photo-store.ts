import { sha256Hex } from '#base/digests.ts';
import { turns } from '#base/turns.ts';
import type { Files } from '#platform/files.ts';
import { withPhotoPreparer } from './photo-preparer.ts';
import { photoFileId, photoFileName, photoIdOfPath, type SignPhotoRef } from './photo-ref.ts';
import type { PreparedPhoto } from './prepare-photo.ts';

/** "unsupported image" for a file that is no picture; "documents directory unavailable". */
export class PhotoStoreException extends Error {
  constructor(message: 'unsupported image' | 'documents directory unavailable') {
    super(message);
    this.name = 'PhotoStoreException';
  }
}

type PreparePhoto = (picture: Blob) => Promise<PreparedPhoto | undefined>;

const prepareOnWorker: PreparePhoto = (picture) =>
  withPhotoPreparer((preparer) => preparer.prepare(picture));

interface PhotoStoreParts {
  readonly files: Files;
  readonly now: () => number;
  readonly prepare?: PreparePhoto;
}

/** The photo files: one for each distinct picture, named by its digest, never changed. */
export class PhotoStore {
  readonly #files: Files;
  readonly #now: () => number;
  readonly #prepare: PreparePhoto;
  readonly #inTurn = turns();
  /** The photos on this device, once the folder was read. */
  #known: Set<string> | undefined;
  #folder = '';
  /** Stored for a reading that doesn't name them yet, so they look as if nobody needed them. */
  readonly #expected = new Set<string>();

  constructor({ files, now, prepare = prepareOnWorker }: PhotoStoreParts) {
    this.#files = files;
    this.#now = now;
    this.#prepare = prepare;
  }

  /** Learns which photos are there. After a failure the next call tries again. */
  async ensureReady(): Promise<void> {
    if (this.#known) return;
    try {
      const documents = await this.#files.documentsFolder();
      if (documents === undefined) return;
      this.#folder = `${documents}/sign_photos`;
      const names = await this.#files.list(this.#folder);
      this.#known ??= new Set(names.flatMap((name) => photoIdOfPath(`sign_photos/${name}`) ?? []));
    } catch (error) {
      console.warn(`PhotoStore.ensureReady failed: ${error}`);
    }
  }

  /** Takes a chosen picture in. The same picture is stored once. */
  async storeSignPhoto(picture: Blob): Promise<SignPhotoRef> {
    const prepared = await this.#prepare(picture);
    if (!prepared) throw new PhotoStoreException('unsupported image');
    const { bytes, width, height } = prepared;
    const photoId = sha256Hex(bytes);
    await this.#inTurn(async () => {
      if (!(await this.#write(photoId, bytes)))
        throw new PhotoStoreException('documents directory unavailable');
      this.#expected.add(photoId);
    });
    return { photoId, width, height, bytes: bytes.length, createdAt: this.#now() };
  }

  /** Keeps a photo that was downloaded, as it came, and tells whether it is the right one. */
  async writeSignPhotoFile(photoId: string, bytes: Uint8Array<ArrayBuffer>): Promise<boolean> {
    if (sha256Hex(bytes) !== photoId) return false;
    return this.#inTurn(() => this.#write(photoId, bytes));
  }

  /** Nothing is written where there is no folder, nor what is there already. */
  async #write(photoId: string, bytes: Uint8Array<ArrayBuffer>): Promise<boolean> {
    await this.ensureReady();
    if (!this.#known) return false;
    if (!this.#known.has(photoId)) await this.#files.write(this.#pathOf(photoId), bytes);
    this.#known.add(photoId);
    return true;
  }

  /** A reading names the photo by now. */
  photoKept({ photoId = '' }: SignPhotoRef): void {
    this.#expected.delete(photoId);
  }

  /** Whether the photo's file is there; before the store is ready nobody knows, and it isn't. */
  hasPhoto(photo: SignPhotoRef): boolean {
    const id = photoFileId(photo);
    return id !== undefined && this.#known?.has(id) === true;
  }

  /** The photo itself, or nothing when it isn't on this device. */
  async signPhotoFileIfExists(photo: SignPhotoRef): Promise<Blob | undefined> {
    await this.ensureReady();
    const id = photoFileId(photo);
    if (id === undefined || !this.#known?.has(id)) return undefined;
    const file = await this.#files.read(this.#pathOf(id));
    if (!file) this.#known.delete(id);
    return file;
  }

  /** Deletes those of the photos that no record refers to any more. */
  deletePhotos(
    photos: readonly SignPhotoRef[],
    referenced: () => Promise<ReadonlySet<string>>,
  ): Promise<number> {
    const ids = photos.map(photoFileId).filter((id) => id !== undefined);
    return this.#deleteUnless(referenced, () => ids.map(photoFileName));
  }

  /** Deletes every file that no record refers to, those of interrupted writes included. */
  deleteUnreferencedPhotos(referenced: () => Promise<ReadonlySet<string>>): Promise<number> {
    return this.#deleteUnless(referenced, (folder) => this.#files.list(folder));
  }

  /** What can't be deleted is told to the log and left. */
  #deleteUnless(
    referenced: () => Promise<ReadonlySet<string>>,
    namesIn: (folder: string) => readonly string[] | Promise<readonly string[]>,
  ): Promise<number> {
    return this.#inTurn(async () => {
      await this.ensureReady();
      if (!this.#known) return 0;
      const expected = [...this.#expected];
      const kept = new Set([...expected, ...(await referenced())].map(photoFileName));
      const names = (await namesIn(this.#folder)).filter((name) => !kept.has(name));
      const deleted = await Promise.all(names.map((name) => this.#deleteFile(name)));
      return deleted.filter(Boolean).length;
    });
  }

  async #deleteFile(name: string): Promise<boolean> {
    try {
      await this.#files.remove(`${this.#folder}/${name}`);
      this.#known?.delete(photoIdOfPath(`sign_photos/${name}`) ?? '');
      return true;
    } catch (error) {
      console.warn(`PhotoStore.deleteFile failed: ${error}`);
      return false;
    }
  }

  #pathOf(photoId: string): string {
    return `${this.#folder}/${photoFileName(photoId)}`;
  }
}
