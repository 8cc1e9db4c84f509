/*
 * Drives the page stack in a real browser: focus, Back and Escape, browser history, answers from
 * sheets, late or failed loads, and pages that throw. Tests first mount a root through
 * `showFirstPage`, then open layers on the shared `appLayers` and read the outcome from the DOM,
 * the layer list or the depth kept in `history.state`. Since that stack outlives a single test,
 * each mount also registers the cleanup that empties it. Layers come and go with timed
 * transitions, so many checks poll instead of looking once.
 */
import { type ReactNode, useCallback, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { addUsageSink } from '#base/usage-log.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { browserClipboard } from '#platform/clipboard.ts';
import { browserNetwork } from '#platform/network.ts';
import { pushDialogRoute } from '../sheets/confirm-dialog.tsx';
import { showPanelSheet } from '../sheets/sheet-surface.tsx';
import { useLayer, useLeaveGuard } from './layer-host.tsx';
import { appLayers, type Layer } from './layer-stack.ts';
import { openWhenLoaded } from './open-when-loaded.ts';
import { PageFiles } from './page-files.tsx';
import { AppPageRoute, pushAppPage } from './page-routes.tsx';
import { UiRoot } from './ui-root.tsx';

async function showFirstPage(content: ReactNode): Promise<void> {
  const text = await loadText('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <TextProvider text={text}>
      <UiRoot>{content}</UiRoot>
    </TextProvider>,
  );
  // The order matters: frames end their exit with timers that unmounting clears, so the root has
  // to stay until the last layer is gone. Otherwise layers could be left over for the next test.
  onTestFinished(async () => {
    appLayers.closeAll();
    await expect.poll(() => appLayers.layers.length).toBe(0);
    root.unmount();
  });
}

/**
 * An entry without a state or without a depth counts as 0, the first page.
 */
const historyDepth = () => history.state?.tessavelDepth ?? 0;

const openDay = () => pushAppPage(<h1>A day</h1>, { screen: 'day' });

test('a page takes the focus, is reported, and gives both back', async () => {
  const reported: unknown[] = [];
  // What `addUsageSink` gives back runs when the test ends, so later tests don't report into this
  // list.
  onTestFinished(addUsageSink((_, { screen }) => reported.push(screen)));
  await showFirstPage(
    <button type="button" onClick={openDay}>
      Open the day
    </button>,
  );
  const opener = page.getByRole('button', { name: 'Open the day' });
  await opener.click();
  await expect.element(page.getByRole('heading', { name: 'A day' })).toHaveFocus();
  // A query by role passes over hidden elements, so this also holds if the covered page is merely
  // hidden.
  await expect.element(opener).not.toBeInTheDocument();
  await expect.poll(() => reported).toEqual(['day']);

  await userEvent.keyboard('{Escape}');
  await expect.element(opener).toHaveFocus();
  expect(reported).toEqual(['day']);
});

test('Escape that ends a word being put together closes nothing', async () => {
  await showFirstPage(null);
  const layer = openPage('page');
  // As Safari tells of it, once the word is over.
  const endsWord = { key: 'Escape', keyCode: 229, bubbles: true };
  document.body.dispatchEvent(new KeyboardEvent('keydown', endsWord));
  // Listeners have run by the time `dispatchEvent` returns, so this can look at once, without
  // polling.
  expect(layer.isOpen).toBe(true);
});

/**
 * Holds its page until it is saved: the guard gives false, then true. `useCallback` hands over a
 * new guard just when `isSaved` changes.
 */
function Form() {
  const [isSaved, setSaved] = useState(false);
  useLeaveGuard(useCallback(() => isSaved, [isSaved]));
  return (
    <button type="button" onClick={() => setSaved(true)}>
      Save
    </button>
  );
}

test('the browser goes back only as far as pages let it', async () => {
  await showFirstPage(null);
  // Browsers can treat history entries that were added without a user gesture differently, so a
  // click comes before the pages.
  await userEvent.click(document.body);
  void openDay();
  void pushAppPage(<Form />, { screen: 'natalEdit' });
  await expect.poll(historyDepth).toBe(2);

  const moves: number[] = [];
  const note = () => moves.push(historyDepth());
  addEventListener('popstate', note);
  onTestFinished(() => removeEventListener('popstate', note));
  history.back();
  // Back goes from 2 to 1, the unsaved form refuses, and the depth returns to 2. Pushing an entry
  // fires no popstate, so the second event shows that the browser moved forward again to the entry
  // it had.
  await expect.poll(() => moves).toEqual([1, 2]);
  expect(appLayers.layers).toHaveLength(2);

  await page.getByRole('button', { name: 'Save' }).click();
  history.back();
  await expect.poll(() => appLayers.layers.length).toBe(1);
  expect(historyDepth()).toBe(1);
});

/**
 * What `close` is given becomes the result of the promise that opened the layer.
 */
function Answers() {
  const layer = useLayer();
  return (
    <button type="button" onClick={() => layer?.close('yes')}>
      Yes
    </button>
  );
}

test('a sheet answers, or gives nothing when it is dismissed', async () => {
  await showFirstPage(null);
  const answered = showPanelSheet(<Answers />, { screen: 'askIntro' });
  await page.getByRole('button', { name: 'Yes' }).click();
  await expect(answered).resolves.toBe('yes');
  // The answer arrives before the sheet has left. Without this wait, `layers[0]` below could still
  // be the first sheet.
  await expect.poll(() => appLayers.layers.length).toBe(0);

  const dismissed = showPanelSheet(<Answers />, { screen: 'askIntro' });
  await expect.poll(() => appLayers.layers[0]?.phase).toBe('settled');
  // Without a position the click would aim at the middle of the barrier, where the panel may lie.
  await page.getByTestId('sheet-barrier').click({ position: { x: 100, y: 20 } });
  await expect(dismissed).resolves.toBeUndefined();
});

test('a question that was turned away takes no answer on its way out', async () => {
  await showFirstPage(null);
  const isSure = pushDialogRoute<true>(<p>Erase all?</p>, { screen: 'accountDelete' });
  await expect.element(page.getByText('Erase all?')).toBeVisible();
  const question = appLayers.layers.at(-1)!;
  question.dismiss();
  // Both calls come in the same turn, while the dialog is still on its way out. The dismissal has
  // settled the result by then, so the late `true` must not erase anything.
  question.answer(true);
  expect(await isSure).toBeUndefined();
});

test('the focus comes back from a sheet that another led to', async () => {
  const ask = () => showPanelSheet(<Answers />, { screen: 'askIntro' });
  // The second sheet opens as soon as the first has answered. The button that had the focus in
  // between goes with the first sheet, so the focus has to find its way back to the opener.
  const askTwice = async () => {
    await ask();
    await ask();
  };
  await showFirstPage(
    <button type="button" onClick={askTwice}>
      Ask twice
    </button>,
  );
  await page.getByRole('button', { name: 'Ask twice' }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  // Waits for the second sheet to have come in, so that Escape meets that one.
  await expect.poll(() => appLayers.layers.at(-1)?.phase).toBe('settled');
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('button', { name: 'Ask twice' })).toHaveFocus();
});

/**
 * Gives the layer itself, not its result, so tests can replace, find or await it. It also serves
 * as `open` for `openWhenLoaded`, where the loaded "module" is simply the name.
 */
const openPage = (name: string, replaces?: Layer) =>
  appLayers.open({
    screen: 'kb',
    name,
    content: <h1>{name}</h1>,
    frame: AppPageRoute,
    opaque: true,
    replaces,
  });
const shown = () => appLayers.layers.map(({ options }) => options.name);

test('a page takes the place of another, and Back skips that one', async () => {
  await showFirstPage(null);
  await userEvent.click(document.body);
  openPage('list');
  const first = openPage('first');
  openPage('over it');
  await expect.poll(historyDepth).toBe(3);

  // "over it" lies above "first" and goes along with it: the depth falls from 3 to 2, leaving
  // "list" and "second".
  openPage('second', first);
  // A replaced page still settles its promise, with nothing, so its caller isn't left waiting.
  await expect(first.result).resolves.toBeUndefined();
  await expect.element(page.getByRole('heading', { name: 'second' })).toHaveFocus();
  await expect.poll(shown).toEqual(['list', 'second']);
  expect(appLayers.find('first')).toBeUndefined();
  await expect.poll(historyDepth).toBe(2);

  history.back();
  await expect.poll(shown).toEqual(['list']);
  expect(historyDepth()).toBe(1);
});

test('Back before a page has come in takes that which made room for it along', async () => {
  await showFirstPage(null);
  openPage('list');
  // The inner call runs first, so "first" is open before "second" takes its place.
  openPage('second', openPage('first'));
  // Waits for the heading to be there, not for the end of the entrance, so Escape can come while
  // "second" is still moving in.
  await expect.element(page.getByRole('heading', { name: 'second' })).toBeInTheDocument();
  await userEvent.keyboard('{Escape}');
  await expect.poll(shown).toEqual(['list']);
});

test('a page further down comes to the front', async () => {
  await showFirstPage(null);
  await userEvent.click(document.body);
  for (const name of ['atlas', 'entry', 'another entry']) openPage(name);
  await expect.poll(historyDepth).toBe(3);
  appLayers.backTo(appLayers.find('atlas')!);
  await expect.poll(shown).toEqual(['atlas']);
  await expect.poll(historyDepth).toBe(1);
});

test('a page asked for last opens once it is there, unless the user has gone elsewhere', async () => {
  await showFirstPage(null);
  let arrive = () => {};
  // The promise runs its callback at once, so after each call `arrive` delivers the files of the
  // latest request.
  const ask = (name: string) => {
    const files = new Promise<string>((resolve) => {
      arrive = () => resolve(name);
    });
    return openWhenLoaded(name, () => files, openPage);
  };
  const sheet = showPanelSheet(<Answers />, { screen: 'askIntro' });
  // A trial click waits until the button could be tapped but doesn't tap it, so the request below
  // starts with the sheet still open. Answering that sheet doesn't count as going elsewhere.
  await page.getByRole('button', { name: 'Yes' }).click({ trial: true });
  const wanted = ask('from a sheet');
  await page.getByRole('button', { name: 'Yes' }).click();
  await sheet;
  arrive();
  expect((await wanted)?.options.name).toBe('from a sheet');

  const unwanted = ask('called off');
  // Escape takes the back level of the awaited page, so "from a sheet" stays open and the files
  // that come next open nothing.
  await userEvent.keyboard('{Escape}');
  arrive();
  expect(await unwanted).toBeUndefined();
  await expect.poll(shown).toEqual(['from a sheet']);
});

test('a page that did not load is offered again, and opens once', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await showFirstPage(null);
  const load = vi.fn(async () => 'late');
  load.mockRejectedValue(new Error('offline'));
  // The second request outdates the first, which therefore makes no offer and gives nothing. The
  // second passes on what its retry opened, hence `[undefined, layer]` below.
  const opened = [openWhenLoaded('late', load, openPage), openWhenLoaded('late', load, openPage)];
  const tryAgain = page.getByRole('button', { name: 'Try again' });
  await expect.element(tryAgain).toBeVisible();
  load.mockResolvedValue('late');
  await tryAgain.click();
  await expect.element(page.getByRole('heading', { name: 'late' })).toBeVisible();
  expect(appLayers.layers).toHaveLength(1);
  expect(await Promise.all(opened)).toEqual([undefined, appLayers.layers[0]]);
});

test('what did not load comes by itself once a network is back', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Fails on the first call and gives the part from the second on. The comma in `<Part,>` keeps
  // TSX from reading a tag.
  const lostOnce = <Part,>(part: Part) =>
    vi.fn(async () => part).mockRejectedValueOnce(new Error('offline'));
  const load = lostOnce({ default: () => <h1>Inside</h1> });
  await showFirstPage(<PageFiles name="inside" load={load} startAnew={() => {}} />);
  await expect.element(page.getByText('This page couldn’t be loaded.')).toBeVisible();
  const opened = openWhenLoaded('awaited', lostOnce('awaited'), openPage);
  // One message is the notice inside the first page, the other the toast for "awaited".
  await expect.poll(() => page.getByText('This page couldn’t be loaded.').all()).toHaveLength(2);

  // Going to false first makes sure that true is a change, which is what the retries wait for.
  browserNetwork.isThere.value = false;
  browserNetwork.isThere.value = true;
  await expect.element(page.getByRole('heading', { name: 'awaited' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('heading', { name: 'Inside' })).toBeVisible();
  expect((await opened)?.options.name).toBe('awaited');
});

/**
 * Lies outside React, so changing it renders nothing: the page stays failed until "Try again"
 * renders it anew.
 */
let isBroken = true;
function Fragile() {
  if (isBroken) throw new RangeError('private');
  return <h1>Whole</h1>;
}

test('a page that fails says so, keeps what the error tells to itself, and can be tried again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const copied = vi.spyOn(browserClipboard, 'writeText').mockResolvedValue(true);
  await showFirstPage(<p>Below</p>);
  void pushAppPage(<Fragile />, { screen: 'day' });
  await expect.element(page.getByRole('alert')).toHaveTextContent('Local records are preserved');
  await page.getByRole('button', { name: 'Copy diagnostic information' }).click();
  // The type of the error is copied, but its message, "private", is not.
  expect(copied).toHaveBeenCalledWith('{"version":1,"screen":"day","error":{"type":"RangeError"}}');
  isBroken = false;
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect.element(page.getByRole('heading', { name: 'Whole' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByText('Below')).toBeVisible();
});

/**
 * The button goes 300 ms after the click, well after the key press is over, so the focus can't be
 * mended while the key is handled.
 */
function Vanishing() {
  const [isThere, setThere] = useState(true);
  return (
    <>
      <h2>Elsewhere</h2>
      <section>
        {isThere && (
          <button type="button" onClick={() => setTimeout(() => setThere(false), 300)}>
            Remove me
          </button>
        )}
        <button type="button">Neighbour</button>
      </section>
    </>
  );
}

test('the focus moves on when its control goes some time after a key', async () => {
  await showFirstPage(<Vanishing />);
  const button = page.getByRole('button', { name: 'Remove me' });
  await expect.element(button).toBeVisible();
  // Focused from code, so that Enter is the last input before the button goes.
  (button.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(page.getByRole('button', { name: 'Neighbour' })).toHaveFocus();
});
