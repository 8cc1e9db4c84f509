/*
 * Runs BootGate in a real browser page with a start that each test makes slow, failing or broken.
 * showGate renders it over a platform whose lifecycle, network and clipboard the test controls,
 * and gives back the handles to drive and read them. Rendering and the start are asynchronous, so
 * the tests poll for the first result; the notifiers afterwards act at once and are checked
 * directly.
 */
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import type { LifecycleState } from '#platform/lifecycle.ts';
import { browserPlatform } from '#platform/platform.ts';
import { StoreError } from '#platform/store-error.ts';
import { BootGate } from './boot-gate.tsx';
import { StartupProgress } from './startup-progress.ts';

function showGate(start: (progress: StartupProgress) => Promise<ReactNode>) {
  const state = new ValueNotifier<LifecycleState>('resumed');
  const isThere = new ValueNotifier(true);
  const restart = vi.fn();
  const writeText = vi.fn(async () => true);
  // The rest is the browser's own platform. The language is fixed to English because the tests
  // look for English words.
  const platform = {
    ...browserPlatform,
    lifecycle: { state, restart },
    network: { isThere },
    clipboard: { writeText },
    locale: { ...browserPlatform.locale, languageTags: () => ['en'] },
  };
  const progress = new StartupProgress();
  const page = document.body.appendChild(document.createElement('div'));
  const root = createRoot(page);
  const begin = () => start(progress);
  // A limit of 100 ms lets the notice of a slow start come soon enough for a test.
  root.render(<BootGate platform={platform} progress={progress} start={begin} limitMs={100} />);
  onTestFinished(() => root.unmount());
  // Without an alert this is an empty string, so that it can be polled and compared before one
  // appears.
  const alert = () => page.querySelector('[role=alert]')?.textContent ?? '';
  return { page, alert, state, isThere, restart, writeText };
}

test('a slow start is told of with its stage, and goes on', async () => {
  // The start stays open until this is called, so the limit is sure to run out first.
  let arrive = (_view: string) => {};
  const { page, alert } = showGate((progress) => {
    progress.begin('account');
    return new Promise((resolve) => {
      arrive = resolve;
    });
  });
  await expect.poll(() => page.querySelector('[role=progressbar]')).not.toBeNull();
  expect(alert()).toBe('');
  await expect.poll(alert).toContain('not finished');
  expect(page.textContent).toContain('Account restoration');
  arrive('The app');
  // An exact match: the notice and its button have to be gone as well.
  await expect.poll(() => page.textContent).toBe('The app');
});

test('a failed start gives its report, and begins anew when the app comes back to the front', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { page, alert, state, restart, writeText } = showGate(async (progress) => {
    progress.begin('database');
    throw new RangeError('private');
  });
  await expect.poll(alert).toContain('Startup failed');
  // For this failure the only button copies the report.
  page.querySelector('button')?.click();
  const report = expect.stringMatching(/"id":"database","status":"failed".*"type":"RangeError"/);
  expect(writeText).toHaveBeenCalledWith(report);
  // The report names the type of the error, but its message may hold personal data and must not
  // reach the console.
  expect(error.mock.calls.flat().join()).not.toContain('private');

  // The gate begins as 'resumed', so the app has to leave the front before it can come back.
  // Leaving alone must not restart it.
  state.value = 'paused';
  expect(restart).not.toHaveBeenCalled();
  state.value = 'resumed';
  expect(restart).toHaveBeenCalledOnce();
});

test('a start that failed begins anew when the network is back', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { alert, isThere, restart } = showGate(async () => {
    throw new TypeError('Failed to fetch');
  });
  await expect.poll(alert).toContain('Startup failed');
  // The network counts as there from the beginning; only its return after a loss may restart the
  // app.
  isThere.value = false;
  expect(restart).not.toHaveBeenCalled();
  isThere.value = true;
  expect(restart).toHaveBeenCalledOnce();
});

test('where storage is full, people read why, and can try again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { page, alert, restart } = showGate(async () => {
    throw new StoreError('database', 'full');
  });
  await expect.poll(alert).toContain('Storage is full');
  // Here the button tries again instead of copying the report.
  page.querySelector('button')?.click();
  expect(restart).toHaveBeenCalledOnce();
});

function Broken(): ReactNode {
  // Throws while React renders it, so the start itself succeeds and the error reaches the gate
  // through its AppBoundary.
  throw new RangeError('private');
}

test('an app that fails outside of its pages ends in the notice of the start', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { alert } = showGate(async () => <Broken />);
  await expect.poll(alert).toContain('Startup failed');
});
