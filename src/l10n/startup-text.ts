import startupTexts from 'virtual:startup-texts';
import { loadedText } from './load-text.ts';
import type { LocaleName } from './locales.ts';
import type { StartupTextKey } from './startup-text-keys.ts';

export interface StartupText {
  readonly localeName: LocaleName;
  readonly text: (key: StartupTextKey) => string;
}

/** Speaks a locale as far as possible now: without its file, Chinese or English. */
export function startupTextFor(localeName: LocaleName): StartupText {
  const loaded = loadedText(localeName);
  if (loaded) return { localeName, text: loaded };
  const spoken = localeName.startsWith('zh') ? 'zh' : 'en';
  return { localeName: spoken, text: (key) => startupTexts[spoken][key] };
}
