import { type ReactNode, useEffect } from 'react';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { loadedText, loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import type { DeviceLocale } from '#platform/device-locale.ts';
import { localeNameFor } from '#store/settings/app-language-setting.ts';
import { useListenable } from '#ui/use-value.ts';

interface LanguageProviderProps {
  readonly device: DeviceLocale;
  readonly children: ReactNode;
}

/**
 * Everything inside speaks the chosen language, and changes over when another one is chosen, here or,
 * where the app follows the device, there.
 */
export function LanguageProvider({ device, children }: LanguageProviderProps) {
  useListenable(appLanguageNotifier);
  useEffect(
    () =>
      device.onOtherLanguages(() => {
        loadText(localeNameFor(appLanguageNotifier.value, device))
          .then(() => appLanguageNotifier.notify())
          .catch((error) => console.warn(`language: ${error}`));
      }),
    [device],
  );
  useEffect(() => {
    // Some captions are Chinese in every language; who needs them asks again if this fails.
    loadText('zh').catch(() => undefined);
  }, []);
  const text = loadedText(localeNameFor(appLanguageNotifier.value, device)) ?? loadedText('en');
  if (!text) throw new Error('No texts are loaded');
  return <TextProvider text={text}>{children}</TextProvider>;
}
