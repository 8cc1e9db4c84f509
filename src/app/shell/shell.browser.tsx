/*
 * Runs the whole shell in a real browser, with long plain pages in place of the app's own. Each
 * test opens a fresh shell through openShell, works it by button, scroll position or key, and then
 * polls, since pages load and React draws some time after the call. The tests share the
 * beforeSwitch mock and the browser's window metrics, so both are put back between them.
 */
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { patience } from '#base/patience.fixture.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { startIsOver } from '#platform/spare-time.ts';
import { browserWindow } from '#platform/window.ts';
import { AppShell } from '#services/app-shell.ts';
import type { AppServices } from '#services/services.ts';
import { TabScroller } from '#services/tab-page.tsx';
import type { TabName } from '#services/tabs.ts';
import { ServicesContext } from '#services/use-services.ts';
import { type Tab, tabs } from '../tabs/tabs.ts';
import { ShellPageHost } from './shell-page-host.tsx';

/**
 * The 4000 pixels make each page long enough to scroll, and the named field gives it one stop for
 * the Tab key.
 */
const pageOf =
  ({ name }: Tab) =>
  () => (
    <TabScroller>
      <h1>{name}</h1>
      <input aria-label={`Field of ${name}`} />
      <div style={{ height: 4000 }} />
    </TabScroller>
  );
/**
 * Only the load is replaced; the tabs keep their order, titles and glyphs, which the dock still
 * shows.
 */
const longTabs = tabs.map((tab) => ({ ...tab, load: async () => ({ default: pageOf(tab) }) }));

const beforeSwitch = vi.fn();
// One mock serves the whole file, so without this the counts would carry over from test to test.
beforeEach(() => beforeSwitch.mockClear());
startIsOver();

const repository = { computeAhead: () => true, listShelfSigns: () => [] };
/**
 * The cast passes two stubs off as the whole service; a page that read anything else from it would
 * get undefined.
 */
const readings = { repository } as unknown as AppServices['readings'];

async function openShell() {
  const text = await loadText('en');
  const shell = new AppShell({ beforeSwitch });
  const page = document.body.appendChild(document.createElement('div'));
  const root = createRoot(page);
  root.render(
    <ServicesContext value={{ shell, readings, settings: {} } as AppServices}>
      <TextProvider text={text}>
        <ShellPageHost tabs={longTabs} />
      </TextProvider>
    </ServicesContext>,
  );
  // Registered before the first wait on the page, so the root is taken down even if the dock never
  // appears.
  onTestFinished(() => {
    root.unmount();
    page.remove();
  });
  await expect.poll(() => page.querySelector('nav')).not.toBeNull();
  const dock = page.querySelector('nav')!;
  const button = (name: string) => dock.querySelector<HTMLElement>(`[aria-label="${name}"]`)!;
  // The shell keeps scrollers with the tab that owns each, and a page's entry is there only once
  // it has loaded, hence the wait.
  const scrollerOf = (tab: TabName) =>
    vi.waitUntil(
      () => [...shell.scrollers.value].find(([, owner]) => owner === tab)?.[0],
      patience,
    );
  return { page, shell, dock, button, scrollerOf };
}

test('a page keeps its place, and goes to its top when its button or a link asks', async () => {
  const { shell, button, scrollerOf } = await openShell();
  button('Daybook').click();
  const shelf = await scrollerOf('shelf');
  shelf.scrollTop = 700;
  button('Dial').click();
  button('Daybook').click();
  // Three taps led to another page. The next one is on the page already shown, which scrolls it to
  // the top and adds no call.
  expect(beforeSwitch).toHaveBeenCalledTimes(3);
  await expect.poll(() => button('Daybook').getAttribute('aria-current')).toBe('page');
  expect(shelf.scrollTop).toBe(700);

  button('Daybook').click();
  await expect.poll(() => shelf.scrollTop).toBe(0);
  expect(beforeSwitch).toHaveBeenCalledTimes(3);

  shelf.scrollTop = 700;
  button('Dial').click();
  // Unlike a tap on the button, which brought back the old place, this sends the page to its top,
  // and does so at once: the next line doesn't poll.
  shell.goToTab('shelf');
  expect(shelf.scrollTop).toBe(0);
});

test('the dock makes way for whoever reads on, and for the keyboard', async () => {
  const { dock, button, scrollerOf } = await openShell();
  button('Me').click();
  const me = await scrollerOf('me');
  await expect.poll(() => dock.dataset.raised).toBe('true');
  // One jump of 300 is well past the 24 pixels after which dockScrollAfter asks the dock to
  // shrink.
  me.scrollTop = 300;
  await expect.poll(() => dock.dataset.collapsed).toBe('true');
  const { left, top, height } = dock.getBoundingClientRect();
  // A point near the left end of the bar's box: once the pill is small, a touch there must reach
  // the page and not the bar.
  const besidePill = () => document.elementFromPoint(left + 30, top + height / 2);
  await expect.poll(() => me.contains(besidePill())).toBe(true);
  me.scrollTop = 0;
  await expect.poll(() => dock.dataset.collapsed).toBeUndefined();

  // The metrics belong to the browser window and outlive this shell, so a keyboard left up would
  // hide the dock in the next test.
  const { metrics } = browserWindow;
  const before = metrics.value;
  onTestFinished(() => {
    metrics.value = before;
  });
  metrics.value = { ...before, keyboardHeight: 300 };
  await expect.poll(() => dock.closest('[inert]')).not.toBeNull();
});

test('the keyboard goes through the page that shows, and then to the dock', async () => {
  const { button, scrollerOf } = await openShell();
  // Waits for the first page too, so that its field exists and the test can show that Tab skips
  // it.
  await scrollerOf('home');
  button('Daybook').click();
  await scrollerOf('shelf');
  const reached: string[] = [];
  // Ends after nine presses if the focus never gets to the last button.
  while (reached.at(-1) !== 'Me' && reached.length < 9) {
    await userEvent.keyboard('{Tab}');
    // What has no label counts as a scroller, as some browsers let a scrolling box take the focus;
    // the filter below makes the result the same either way.
    reached.push(document.activeElement?.getAttribute('aria-label') ?? 'scroller');
  }
  const named = reached.filter((name) => name !== 'scroller');
  expect(named).toEqual(['Field of shelf', 'Dial', 'Daybook', 'Library', 'Me']);
});
