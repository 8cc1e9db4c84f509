import type { Page } from 'playwright';

/** Leads from home to a card of Peace, whose first line changes. */
export async function castByNumbers(page: Page): Promise<void> {
  await page.getByTestId('method-glyph-numbers').tap();
  for (const key of ['8', 'Next', '9', 'Next', '7', 'Cast'])
    await page.getByTestId('home-detail-card').getByText(key, { exact: true }).first().tap();
}
