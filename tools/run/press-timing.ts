import type { Page } from 'playwright';

const patience = { timeout: 300_000 };

export interface Taken {
  readonly wholeMs: number;
  /** The part that did not keep the page busy; it went by on workers, which nothing slows down. */
  readonly elsewhereMs: number;
}

/** Presses one of the catalogue's buttons that time something, and reads what it says. */
export async function pressTiming(page: Page, name: string): Promise<Taken> {
  const output = page.getByLabel(name, { exact: true });
  await page.getByRole('button', { name, exact: true }).click(patience);
  await output.filter({ hasText: 'ms' }).waitFor(patience);
  const [wholeMs = 0, blockedMs = 0] = ((await output.textContent()) ?? '')
    .split(',')
    .map((part) => Number.parseFloat(part.replace(/^\D+/, '')));
  return { wholeMs, elsewhereMs: Math.max(0, wholeMs - blockedMs) };
}
