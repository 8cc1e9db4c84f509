/*
 * Checks that keepAll looks up the active worker before each request, so that a replacement
 * halfway gets the remaining ones.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { browserOfflineWorker, type KeepRequest } from './offline-worker.ts';

afterEach(() => vi.unstubAllGlobals());

test('a newer worker that takes over in the middle keeps the rest', async () => {
  const steps: string[] = [];
  let active: object;
  /** Browsers drop what is said to a worker that has been replaced. */
  const worker = (name: string, left: number, then = () => {}) => ({
    postMessage({ isFirst }: KeepRequest, [port]: [MessagePort]) {
      // A replaced worker gives no answer here, so a keepAll that held on to it would wait until
      // the test times out.
      if (active !== this) return;
      steps.push(`${name}${isFirst ? ' looks' : ''}`);
      port.postMessage(left);
      then();
    },
  });
  const newer = worker('newer', 0);
  // The answer 12 is sent before the swap, so the loop goes on and its second request must reach
  // the newer worker, whose 0 ends it.
  active = worker('former', 12, () => {
    active = newer;
  });
  const serviceWorker = {
    get ready() {
      return Promise.resolve({ active });
    },
  };
  vi.stubGlobal('navigator', { serviceWorker });
  vi.stubGlobal('document', { querySelector: () => null });
  await browserOfflineWorker.keepAll(() => []);
  expect(steps).toEqual(['former looks', 'newer']);
});
