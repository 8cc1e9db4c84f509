/*
 * Fakes the leaving of a page that the browser keeps for a return, then opens the same file again,
 * though the first database was never closed.
 */
import { expect, test } from 'vitest';
import { openBrowserDatabase } from '#platform/browser-database.ts';
import { takeDatabaseWorker } from './database-worker.ts';

test('a page that was left and sleeps keeps no files from the next one', async () => {
  const open = () => openBrowserDatabase('left-page.sqlite', takeDatabaseWorker);
  await open();
  dispatchEvent(new PageTransitionEvent('pagehide', { persisted: true }));
  const next = await open();
  expect(await next.query('SELECT 1 AS one')).toEqual([{ one: 1 }]);
  await next.close();
});
