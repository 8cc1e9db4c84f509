/*
 * Opens a page by its route name in a real browser and follows its answer back to the opener.
 * `openRoute` loads the stub page and puts it on the pane's own stack; `useAnswer` closes that
 * layer, which completes the promise the opener is waiting on.
 */
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { LayerHost, useLayers } from '#ui/pages/layer-host.tsx';
import { appLayers, LayerStack } from '#ui/pages/layer-stack.ts';
import { UiRoot } from '#ui/pages/ui-root.tsx';
import { openRoute, type RouteName, setRoutePages, useAnswer } from './routes.ts';

const name = 'signViewer' satisfies RouteName;

function Question() {
  // This route declares no answer, so its answer type is `never`; the cast lets the stub close
  // with a string.
  const answer = useAnswer<typeof name>() as (answer: unknown) => void;
  return (
    <button type="button" onClick={() => answer('yes')}>
      Say yes
    </button>
  );
}

const answers: unknown[] = [];

function Opener() {
  const layers = useLayers();
  // The push waits until the page has closed, so a dismissed page adds `undefined` too.
  const ask = async () => answers.push(await openRoute(name, {} as never, { layers }));
  return (
    <button type="button" onClick={ask}>
      Ask
    </button>
  );
}

test('a page opens in the pane it is asked from, and its answer comes back there', async () => {
  const pane = new LayerStack();
  setRoutePages({ [name]: { screen: 'day', load: async () => ({ default: Question }) } });
  const text = await loadText('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => root.unmount());
  root.render(
    <TextProvider text={text}>
      <UiRoot>
        <LayerHost stack={pane}>
          <Opener />
        </LayerHost>
      </UiRoot>
    </TextProvider>,
  );

  await page.getByRole('button', { name: 'Ask' }).click();
  const yes = page.getByRole('button', { name: 'Say yes' });
  await expect.element(yes).toBeVisible();
  // A second tap on the same spot would be held back.
  (yes.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => answers).toEqual(['yes']);

  await page.getByRole('button', { name: 'Ask' }).click();
  await expect.element(yes).toBeVisible();
  // `openRoute` falls back to `appLayers` when no stack is given, so the empty app stack shows
  // that `layers` was heeded.
  expect([pane.layers.length, appLayers.layers.length]).toEqual([1, 0]);
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => answers).toEqual(['yes', undefined]);
});
