// Runs in the page's head: the database takes longest to come, and needs nothing of the page.
const address = __RECORDS_WORKER__;
const folder = __DATABASES__;

/** On a new device there is nothing to open, and the files of the first screen come first. */
const isNew = async () => {
  const files = await navigator.storage.getDirectory();
  return files.getDirectoryHandle(folder).then(
    () => false,
    ({ name }) => name === 'NotFoundError',
  );
};

const startWorker = async () => {
  if (await isNew().catch(() => false)) return undefined;
  const worker = new Worker(address, { type: 'module' });
  // One that breaks before it is needed is left alone; opening then starts another.
  worker.onerror = () => delete globalThis.tessavelRecordsWorker;
  return worker;
};
const starting = startWorker();
globalThis.tessavelRecordsWorker = starting;

// Only one tab may have the files open. Where another has them, the app itself sees to it.
const turn = new Promise((tell) => {
  const take = (lock) => {
    if (!lock) return tell();
    starting.then((worker) => worker?.postMessage('open ahead'));
    return new Promise(tell);
  };
  navigator.locks?.request('tessavel', { ifAvailable: true }, take).catch(() => tell()) ?? tell();
});
globalThis.tessavelTurn = turn;
