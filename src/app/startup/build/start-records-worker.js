// Runs in the page's head: the database takes longest to come, and needs nothing of the page.
const address = __RECORDS_WORKER__;

const worker = new Worker(address, { type: 'module' });
// One that breaks before it is needed is left alone; opening then starts another.
worker.onerror = () => delete globalThis.tessavelRecordsWorker;
globalThis.tessavelRecordsWorker = worker;

// Only one tab may have the files open. Where another has them, the app itself sees to it.
const turn = new Promise((tell) => {
  const take = (lock) => {
    if (!lock) return tell();
    worker.postMessage('open ahead');
    return new Promise(tell);
  };
  navigator.locks?.request('tessavel', { ifAvailable: true }, take).catch(() => tell()) ?? tell();
});
globalThis.tessavelTurn = turn;
