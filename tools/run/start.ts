/*
 * Builds the app in development mode, serves it on PORT or else 5170, and prints where to open it.
 */
import { buildApp, serveApp } from './serve.ts';

const firstPort = 5170;

await buildApp('development');
const { address } = await serveApp('development', Number(process.env.PORT ?? firstPort));

console.log(`Tessavel   ${address}`);
console.log(`Catalogue  ${address}/catalogue`);
console.log('Ctrl+C ends it. npm run dev serves the sources instead, and follows changes.');
