/*
 * Reads the old texts the way a reader does: by a link to a line, on to the next chapter, in
 * columns and on leaves. Most checks are about place, so they measure boxes in the window and
 * don't only ask whether a text exists. Reading marks are looked up in the browser's private file
 * system, past the app's own pages. The last test leaves the books and opens and folds the
 * questions of the Compendium.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

const storedMarks = (page: Page) =>
  page.evaluate(async () => {
    // Each folder is reached through the one before it, and none is created here. Until the app
    // has stored its first mark a step of this way is missing and throws.
    try {
      let folder = await navigator.storage.getDirectory();
      for (const name of ['documents', 'classics', 'v1'])
        folder = await folder.getDirectoryHandle(name);
      return await (await (await folder.getFileHandle('_marks.json')).getFile()).text();
    } catch {
      // An answer that can't contain a chapter's name, so the poll simply asks again instead of
      // failing.
      return 'none yet';
    }
  });

test('a quoted line leads to its place in the old texts, and its book remembers', async () => {
  const page = await openPhone({});
  await page.goto('/classic/zhouyi.hex.11.yao.1');
  const line = page.locator('[data-marked]');
  await line.getByText('拔茅茹').waitFor();
  // Boxes are measured from the top of the window. The line must neither be scrolled past nor
  // stand in the uppermost 100 pixels.
  expect((await line.boundingBox())!.y).toBeGreaterThan(100);
  await page.getByTestId('classics-next').tap();
  await page.getByRole('heading', { name: 'Pǐ · Standstill' }).waitFor();
  await page.getByText('否之匪人').first().waitFor();
  // That a chapter is read gets stored while people begin to read it.
  await expect.poll(() => storedMarks(page)).toContain('hex-12');

  await page.goto('/classic/zhouyi');
  await page.getByTestId('classics-read-zhouyi').waitFor();
  // Both conditions have to hold for one element, so a mark on some other chapter doesn't count.
  await page.getByTestId('classics-hex-12').and(page.locator('[data-read]')).waitFor();
});

test('the way on from a chapter waits until all of it is there', async () => {
  const page = await openPhone();
  await page.addInitScript(() => {
    // Runs at every change of the document until the way on appears, and writes down how many
    // paragraphs there are at that moment. It stops watching first, so a later change can't
    // replace the number.
    const note = () => {
      if (!document.querySelector('[data-testid="classics-next"]')) return;
      watcher.disconnect();
      const paragraphs = document.querySelectorAll('[data-anchor]').length;
      document.documentElement.dataset.paragraphsThen = `${paragraphs}`;
    };
    const watcher = new MutationObserver(note);
    // Only added and removed elements are watched, so the attribute written by the note doesn't
    // call it again.
    watcher.observe(document, { childList: true, subtree: true });
  });
  await page.goto('/classic/lunheng.wushi');
  const shown = page.locator('html[data-paragraphs-then]');
  // Waits until the number has been written down. Had the way on come ahead of the last
  // paragraphs, it would be smaller than 18.
  expect(await shown.getAttribute('data-paragraphs-then')).toBe('18');
});

test('who reads in columns finds them in every book, and copies a passage from them', async () => {
  const page = await openPhone({ locale: 'zh-CN' });
  await page.goto('/classic/zhouyi.hex.11.yao.1');
  await page.getByTestId('classics-layout-toggle').tap();
  await page.getByRole('button', { name: '拔茅茹' }).waitFor();

  // A full load of another book, so the columns can only come from a stored choice. In columns a
  // passage is a button, which is why it is looked for by that role.
  await page.goto('/classic/liji.m01.3');
  const passage = page.getByRole('button', { name: '以立春' }).first();
  await passage.waitFor();
  expect((await passage.boundingBox())!.y).toBeGreaterThan(100);
  await passage.tap();
  await page.getByTestId('classics-paragraph-copy').waitFor();
});

test('in a wide window the columns stand on leaves that keys turn', async () => {
  const page = await openPhone({ locale: 'de-DE', viewport: { width: 1180, height: 820 } });
  await page.goto('/classic/zhouyi.hex.11');
  await page.getByTestId('classics-layout-toggle').tap();
  const count = page.getByTestId('classics-page-index');
  await count.getByText(/^1 \//).waitFor();
  // Columns run from right to left, so the left arrow leads onward, from leaf 1 to leaf 2.
  await page.keyboard.press('ArrowLeft');
  await count.getByText(/^2 \//).waitFor();

  await page.setViewportSize({ width: 390, height: 844 });
  const first = page.locator('button[data-anchor="zhouyi.hex.11.yao.1"]').first();
  // While the layout is rebuilt the line may have no box; the missing value fails this comparison
  // and the poll tries again.
  await expect.poll(async () => (await first.boundingBox())?.y).toBeGreaterThan(0);
});

test('each question of the Compendium opens its answer, and folds it again', async () => {
  const page = await openPhone();
  await page.goto('/');
  await page.getByTestId('tab-item-2').tap();
  await page.getByTestId('hall-row-kb').tap();
  // By key: taps that follow so soon on one spot, where the page has moved, count as one.
  await page.getByTestId('kb-chapter-ch.faq').press('Enter');
  const questions = page.getByTestId('kb-scroll').locator('button[aria-expanded]');
  // Listing all matches doesn't wait for them, so the last question has to be there before the
  // loop begins.
  await questions.last().waitFor();
  for (const question of await questions.all()) {
    // The id is matched as an attribute because a dot in it, as in "ch.faq", would start a class
    // name after a #.
    const answer = page.locator(`[id="${await question.getAttribute('aria-controls')}"]`);
    const height = async () => (await answer.boundingBox())!.height;
    await question.press('Enter');
    // Opening and folding may take time, so the height is polled. Each answer is folded before the
    // next question is opened.
    await expect.poll(height).toBeGreaterThan(20);
    await question.press('Enter');
    await expect.poll(height).toBe(0);
  }
});
