/*
 * Prepares pictures off the calling thread: each exposed method reads a Blob into bytes, has them
 * processed and hands the result back through comlink.
 */
import { expose, transfer } from 'comlink';
import { type PreparedPhoto, prepareSignPhoto } from './prepare-photo.ts';
import { processFeedbackImage } from './process-feedback-image.ts';

const bytesOf = async (picture: Blob) => new Uint8Array(await picture.arrayBuffer());

const preparer = {
  async prepare(picture: Blob): Promise<PreparedPhoto | undefined> {
    const prepared = await prepareSignPhoto(await bytesOf(picture));
    // Transferring moves the buffer instead of copying it, so nothing here may use the bytes
    // afterwards.
    return prepared && transfer(prepared, [prepared.bytes.buffer]);
  },

  async prepareForFeedback(picture: Blob): Promise<Uint8Array<ArrayBuffer> | undefined> {
    const bytes = await processFeedbackImage(await bytesOf(picture));
    return bytes && transfer(bytes, [bytes.buffer]);
  },
};

export type PhotoPreparer = typeof preparer;

expose(preparer);
