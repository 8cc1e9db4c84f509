import { resolve } from 'node:path';
import { register } from 'tsx/esm/api';

/** Runs one benchmark of a file once, in a process where no code is warm yet, and prints how long it took. */
const [file, name] = process.argv.slice(2);
register();
const benchmarks = (await import(resolve(file))).default;
const { run } = benchmarks.find((benchmark) => benchmark.name === name);
const startedMs = performance.now();
await run();
console.log(performance.now() - startedMs);
