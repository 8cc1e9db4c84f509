import { fetchSample } from './sample-files.ts';

const loadingLanes = 4;

/** Samples as a backend plays them: each is fetched and made ready once. */
export class LoadedSamples<Sample> {
  readonly #samples = new Map<string, Promise<Sample>>();
  readonly #makeReady: (file: Blob) => Sample | Promise<Sample>;

  constructor(makeReady: (file: Blob) => Sample | Promise<Sample>) {
    this.#makeReady = makeReady;
  }

  load(asset: string): Promise<Sample> {
    const loading = this.#samples.get(asset) ?? fetchSample(asset).then(this.#makeReady);
    this.#samples.set(asset, loading);
    // Another play may find the file again.
    loading.catch(() => this.#samples.delete(asset));
    return loading;
  }

  /** In order, a few at a time; logs those that fail. */
  async preload(assets: readonly string[]): Promise<void> {
    const queue = assets[Symbol.iterator]();
    const lane = async () => {
      for (const asset of queue) {
        await this.load(asset).catch((error) =>
          console.warn(`Sound not loaded: ${asset}: ${error}`),
        );
      }
    };
    await Promise.all(Array.from({ length: loadingLanes }, lane));
  }
}
