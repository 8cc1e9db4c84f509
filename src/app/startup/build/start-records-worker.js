// Runs in the page's head: the database takes longest to come, and needs nothing of the page.
const address = __RECORDS_WORKER__;

const worker = new Worker(address, { type: 'module' });
// One that breaks before it is needed is left alone; opening then starts another.
worker.onerror = () => delete globalThis.tessavelRecordsWorker;
globalThis.tessavelRecordsWorker = worker;
