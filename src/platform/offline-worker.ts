/** Asks for some more files to be kept; the answer is how many are left. */
export interface KeepRequest {
  /** The page's own script, by which the worker knows whether the page is of its build. */
  readonly script: string;
}

/** The worker that lets the app start without a network. */
export interface OfflineWorker {
  /** Settles once every page of the app would open; false where there is no such worker. */
  start(): Promise<boolean>;
  /** Keeps some more of what isn't code, and tells how many files are left. */
  keepMore(): Promise<number>;
  /** A newer build is fetched at once, and shown at the next start. */
  lookForUpdate(): Promise<void>;
}

const address = '/service-worker.js';

const ownScript = (): string =>
  document.querySelector<HTMLScriptElement>('script[type=module][src]')?.getAttribute('src') ?? '';

export const browserOfflineWorker: OfflineWorker = {
  async start() {
    if (!import.meta.env.PROD || !navigator.serviceWorker) return false;
    await navigator.serviceWorker.register(address, { updateViaCache: 'none' });
    await navigator.serviceWorker.ready;
    return true;
  },
  async keepMore() {
    const { active } = await navigator.serviceWorker.ready;
    const { port1, port2 } = new MessageChannel();
    const request: KeepRequest = { script: ownScript() };
    return new Promise((resolve, reject) => {
      port1.onmessage = ({ data }: MessageEvent<number | undefined>) => {
        port1.close();
        if (data === undefined) reject(new Error('Some files could not be kept'));
        else resolve(data);
      };
      active?.postMessage(request, [port2]);
    });
  },
  async lookForUpdate() {
    await (await navigator.serviceWorker.ready).update();
  },
};
