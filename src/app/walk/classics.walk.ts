import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

test('a quoted line leads to its place in the old texts, and its book remembers', async () => {
  const page = await openPhone({});
  await page.goto('/classic/zhouyi.hex.11.yao.1');
  const line = page.locator('[data-marked]');
  await line.getByText('拔茅茹').waitFor();
  expect((await line.boundingBox())!.y).toBeGreaterThan(100);
  await page.getByTestId('classics-next').tap();
  await page.getByRole('heading', { name: 'Pǐ · Standstill' }).waitFor();
  // That a chapter is read gets stored while people begin to read it.
  await page.waitForTimeout(3000);

  await page.goto('/classic/zhouyi');
  await page.getByTestId('classics-read-zhouyi').waitFor();
  await page.getByTestId('classics-hex-12').and(page.locator('[data-read]')).waitFor();
});
