import { type ReactNode, useCallback, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { addUsageSink } from '#base/usage-log.ts';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { showPanelSheet } from '../sheets/sheet-surface.tsx';
import { useLayer, useLeaveGuard } from './layer-host.tsx';
import { appLayers } from './layer-stack.ts';
import { openWhenLoaded } from './open-when-loaded.ts';
import { pushAppPage } from './page-routes.tsx';
import { UiRoot } from './ui-root.tsx';

async function showFirstPage(content: ReactNode): Promise<void> {
  const text = await loadText('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <TextProvider text={text}>
      <UiRoot>{content}</UiRoot>
    </TextProvider>,
  );
  onTestFinished(async () => {
    appLayers.closeAll();
    await expect.poll(() => appLayers.layers.length).toBe(0);
    root.unmount();
  });
}

const openDay = () => pushAppPage(<h1>A day</h1>, { screen: 'day' });

test('a page takes the focus, is reported, and gives both back', async () => {
  const reported: unknown[] = [];
  onTestFinished(addUsageSink((_, { screen }) => reported.push(screen)));
  await showFirstPage(
    <button type="button" onClick={openDay}>
      Open the day
    </button>,
  );
  const opener = page.getByRole('button', { name: 'Open the day' });
  await opener.click();
  await expect.element(page.getByRole('heading', { name: 'A day' })).toHaveFocus();
  await expect.element(opener).not.toBeInTheDocument();
  await expect.poll(() => reported).toEqual(['day']);

  await userEvent.keyboard('{Escape}');
  await expect.element(opener).toHaveFocus();
  expect(reported).toEqual(['day']);
});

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
  await userEvent.click(document.body);
  void openDay();
  void pushAppPage(<Form />, { screen: 'natalEdit' });
  const depth = () => history.state?.tessavelDepth ?? 0;
  await expect.poll(depth).toBe(2);

  const moves: number[] = [];
  const note = () => moves.push(depth());
  addEventListener('popstate', note);
  onTestFinished(() => removeEventListener('popstate', note));
  history.back();
  await expect.poll(() => moves).toEqual([1, 2]);
  expect(appLayers.layers).toHaveLength(2);

  await page.getByRole('button', { name: 'Save' }).click();
  history.back();
  await expect.poll(() => appLayers.layers.length).toBe(1);
  expect(depth()).toBe(1);
});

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
  await expect.poll(() => appLayers.layers.length).toBe(0);

  const dismissed = showPanelSheet(<Answers />, { screen: 'askIntro' });
  await expect.poll(() => appLayers.layers[0]?.phase).toBe('settled');
  await page.getByTestId('sheet-barrier').click({ position: { x: 100, y: 20 } });
  await expect(dismissed).resolves.toBeUndefined();
});

test('a page that did not load is offered again, and opens once', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await showFirstPage(null);
  const load = vi.fn(async () => <h1>Late</h1>);
  load.mockRejectedValueOnce(new Error('offline'));
  const open = () =>
    openWhenLoaded('late', load, (content) => void pushAppPage(content, { screen: 'kb' }));
  await Promise.all([open(), open()]);
  expect(load).toHaveBeenCalledOnce();
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect.element(page.getByRole('heading', { name: 'Late' })).toBeVisible();
  expect(appLayers.layers).toHaveLength(1);
});
