import { type Remote, wrap } from 'comlink';

/** Has a worker do something, and ends it; fails where it can't start, as without a network. */
export async function withWorker<Interface, Result>(
  worker: Worker,
  work: (remote: Remote<Interface>) => Promise<Result>,
): Promise<Result> {
  const broken = new Promise<never>((_, reject) => {
    worker.onerror = ({ message }) => reject(new Error(message || 'A worker did not start'));
  });
  try {
    return await Promise.race([work(wrap<Interface>(worker)), broken]);
  } finally {
    worker.terminate();
  }
}
