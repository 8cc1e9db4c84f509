import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

test('three numbers cast their hexagram, which is still there at the next start', async () => {
  const page = await openPhone({ locale: 'zh-CN' });
  await page.goto('/');
  await page.getByTestId('method-glyph-numbers').tap();
  for (const key of ['8', '下一个', '9', '下一个', '7', '起签'])
    await page.getByTestId('home-detail-card').getByText(key, { exact: true }).tap();
  await page.getByTestId('full-sign-close').waitFor();

  await page.reload();
  await page.getByTestId('home-panel-handle').press('End');
  await page.getByTestId('home-full-extras').getByText('泰 之 升').waitFor();
});

test('a question is cast by keys alone, and the focus comes back to its method', async () => {
  const page = await openPhone({ reducedMotion: 'reduce' });
  await page.goto('/');
  const method = page.getByTestId('method-glyph-text');
  await method.press('Enter');
  await page.getByTestId('text-question').pressSequentially('Shall we go?');
  await page.getByTestId('home-cast-pill').press('Enter');
  await page.getByTestId('full-sign-close').waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(() => method.evaluate((tile) => tile === document.activeElement)).toBe(true);
});
