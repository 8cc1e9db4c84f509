import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { loadText } from '#l10n/load-text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { DeviceLocale } from '#platform/device-locale.ts';
import { LanguageProvider } from './language-provider.tsx';

const Greeting = () => useText()('cancelAction');

test('the app goes along when its device speaks another language', async () => {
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
  tags = ['de-AT', 'en-GB'];
  changeOver();
  await expect.poll(() => box.textContent).toBe('Abbrechen');
});
