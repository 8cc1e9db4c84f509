/*
 * Drives a browser to an open paper whose first suggestion is in view, and gives that page back.
 * Signing in and agreeing come first, on one catalogue page; the sign is cast afterwards on
 * another.
 */
import type { Page } from 'playwright';
import type { BrowserBench } from '../../tools/run/bench-types.ts';

interface Asker {
  readonly name: 'lin' | 'wu';
  readonly motion: 'full' | 'reduced';
}

/** The paper of a new sign, with suggestions, open before somebody who may ask. */
export async function openPaperToAskOn(
  bench: BrowserBench,
  { name, motion }: Asker,
): Promise<Page> {
  const page = await bench.open(`/catalogue/answers?motion=${motion}`);
  const press = (button: string) => page.getByRole('button', { name: button, exact: true }).click();
  await press(`Sign in as ${name}`);
  await page.getByText('Signed in').waitFor();
  await press('Agree');
  await page.getByText('One may ask.').waitFor();
  // Built from the current address, so the host and port stay those of the bench.
  await page.goto(new URL(`/catalogue/sign-viewer?motion=${motion}`, page.url()).href);
  await press('Cast by coins, and open');
  await page.getByTestId('sign-act-问').click();
  await page.getByTestId('ask-suggestion-0').waitFor();
  return page;
}
