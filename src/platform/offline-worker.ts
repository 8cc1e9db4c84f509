/** Asks for some more files to be kept; the answer is how many are left. */
export interface KeepRequest {
  /** The page's own script, by which the worker knows whether the page is of the newest build. */
  readonly script: string;
  /** The names of those whose readers use this device. */
  readonly locales: readonly string[];
  /** Looks for a newer build before. */
  readonly isFirst: boolean;
}

/** The worker that lets the app start without a network. */
export interface OfflineWorker {
  /** Whether this page's files come from the device. */
  serves(): boolean;
  /** Settles once every page of the app would open; false where there is no such worker. */
  start(): Promise<boolean>;
  /**
   * Keeps whatever readers of these locales miss of the newest build, which the next start then
   * shows. They are asked for anew as it goes on.
   */
  keepAll(locales: () => readonly string[]): Promise<void>;
}

const address = '/service-worker.js';

const ownScript = (): string =>
  document.querySelector<HTMLScriptElement>('script[type=module][src]')?.getAttribute('src') ?? '';

function ask(worker: ServiceWorker, request: KeepRequest): Promise<number> {
  const { port1, port2 } = new MessageChannel();
  return new Promise((resolve, reject) => {
    port1.onmessage = ({ data }: MessageEvent<number | undefined>) => {
      port1.close();
      if (data === undefined) reject(new Error('Some files could not be kept'));
      else resolve(data);
    };
    worker.postMessage(request, [port2]);
  });
}

export const browserOfflineWorker: OfflineWorker = {
  serves: () => Boolean(navigator.serviceWorker?.controller),
  async start() {
    if (!import.meta.env.PROD || !navigator.serviceWorker) return false;
    await navigator.serviceWorker.register(address, { updateViaCache: 'none' });
    await navigator.serviceWorker.ready;
    return true;
  },
  /** In small steps: a browser ends a worker that is busy for too long. */
  async keepAll(locales) {
    const script = ownScript();
    const askForMore = async (isFirst: boolean) => {
      // A newer worker may have taken over since the last step, and the former one hears nothing.
      const { active } = await navigator.serviceWorker.ready;
      return active ? ask(active, { script, locales: locales(), isFirst }) : 0;
    };
    let left = await askForMore(true);
    while (left > 0) left = await askForMore(false);
  },
};
