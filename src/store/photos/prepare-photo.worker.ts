import { expose, transfer } from 'comlink';
import { type PreparedPhoto, prepareSignPhoto } from './prepare-photo.ts';

const preparer = {
  async prepare(picture: Blob): Promise<PreparedPhoto | undefined> {
    const prepared = await prepareSignPhoto(new Uint8Array(await picture.arrayBuffer()));
    return prepared && transfer(prepared, [prepared.bytes.buffer]);
  },
};

export type PhotoPreparer = typeof preparer;

expose(preparer);
