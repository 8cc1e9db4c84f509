import { type ReactNode, useEffect, useState } from 'react';
import { pause } from '#base/pause.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { loadedText, loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import type { DeviceLocale } from '#platform/device-locale.ts';
import { localeNameFor } from '#store/settings/app-language-setting.ts';
import { useListenable } from '#ui/use-value.ts';

const retryMs = 10_000;

interface LanguageProviderProps {
  readonly device: DeviceLocale;
  readonly children: ReactNode;
}

/**
 * Everything inside speaks the chosen language, and changes over when another one is chosen, here or,
 * where the app follows the device, there. Until its texts can be had, the words on screen stay.
 */
export function LanguageProvider({ device, children }: LanguageProviderProps) {
  useListenable(appLanguageNotifier);
  useEffect(() => {
    let isOver = false;
    const wantedText = () => loadedText(localeNameFor(appLanguageNotifier.value, device));
    const changeOver = async () => {
      while (!isOver && !wantedText())
        await loadText(localeNameFor(appLanguageNotifier.value, device)).catch(() =>
          pause(retryMs),
        );
      if (!isOver) appLanguageNotifier.notify();
    };
    // The app has started without them.
    if (!wantedText()) void changeOver();
    const stop = device.onOtherLanguages(() => void changeOver());
    return () => {
      isOver = true;
      stop();
    };
  }, [device]);
  useEffect(() => {
    // Some captions are Chinese in every language; who needs them asks again if this fails.
    loadText('zh').catch(() => undefined);
  }, []);
  const wanted = loadedText(localeNameFor(appLanguageNotifier.value, device));
  const [shown, setShown] = useState(() => wanted ?? loadedText('en'));
  // Texts are functions, which React would call.
  if (wanted && wanted !== shown) setShown(() => wanted);
  const text = wanted ?? shown;
  if (!text) throw new Error('No texts are loaded');
  return <TextProvider text={text}>{children}</TextProvider>;
}
