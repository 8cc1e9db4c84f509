import { type Remote, wrap } from 'comlink';

/** Fails once the worker does, which leaves all that it was asked without an answer. */
export const breakOf = (worker: Worker): Promise<never> =>
  new Promise((_, reject) => {
    worker.addEventListener('error', ({ message }) =>
      reject(new Error(message || 'A worker did not start')),
    );
  });

/** Has a worker do something, and ends it; fails where it can't start, as without a network. */
export async function withWorker<Interface, Result>(
  worker: Worker,
  work: (remote: Remote<Interface>) => Promise<Result>,
): Promise<Result> {
  try {
    return await Promise.race([work(wrap<Interface>(worker)), breakOf(worker)]);
  } finally {
    worker.terminate();
  }
}
