/*
 * Mounts `LanguageProvider` with a made-up device whose languages can be switched, and reads the
 * language from the one word it renders. Both tests open the greeting in English, call `speak` and
 * poll, since texts load asynchronously.
 */
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { loadText } from '#l10n/load-text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { DeviceLocale } from '#platform/device-locale.ts';
import { LanguageProvider } from './language-provider.tsx';

const Greeting = () => useText()('cancelAction');

/** The app on a device that speaks English until it is told otherwise. */
async function openGreeting() {
  // Has to come before the render: the provider throws if neither the wanted texts nor the English
  // ones are loaded.
  await loadText('en');
  let tags = ['en-GB'];
  let changeOver = () => {};
  const device: DeviceLocale = {
    languageTags: () => tags,
    onOtherLanguages(call) {
      changeOver = call;
      return () => {};
    },
    timeZoneId: async () => undefined,
  };
  const box = document.createElement('div');
  const root = createRoot(box);
  onTestFinished(() => root.unmount());
  root.render(
    <LanguageProvider device={device}>
      <Greeting />
    </LanguageProvider>,
  );
  await expect.poll(() => box.textContent).toBe('Cancel');
  const speak = (...others: string[]) => {
    // Changed before the call, because the provider works out the wanted language as soon as it is
    // told.
    tags = others;
    changeOver();
  };
  return { box, speak };
}

test('the app goes along when its device speaks another language', async () => {
  const { box, speak } = await openGreeting();
  speak('de-AT', 'en-GB');
  await expect.poll(() => box.textContent).toBe('Abbrechen');
});

test('without a network the words stay, and change over once the others can be had', async () => {
  const { box, speak } = await openGreeting();
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const lost = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  // French must not be loaded yet, or nothing would be fetched; the other test loads German.
  speak('fr-FR');
  await expect.poll(() => lost.mock.calls.length).toBe(1);
  // Forces a render while French is still missing, which must keep the English words.
  appLanguageNotifier.notify();
  await vi.advanceTimersByTimeAsync(1000);
  expect(box.textContent).toBe('Cancel');
  lost.mockRestore();
  // Well past the provider's wait of 10 seconds between tries, and `fetch` works again by now.
  await vi.advanceTimersByTimeAsync(60_000);
  await expect.poll(() => box.textContent).toBe('Annuler');
});
