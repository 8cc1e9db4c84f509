import { Notifier } from '#base/notifier.ts';

/** Tells when letters have changed their shape: whoever measured or drew text does it again. */
export const fontsArrived = new Notifier();

let asked = false;

/** Brings the app's own faces after the first frame; until they are there, system faces show. */
export function loadAppFonts(): void {
  if (asked) return;
  asked = true;
  document.fonts.addEventListener('loadingdone', (event) => {
    if (event.fontfaces.length > 0) fontsArrived.notify();
  });
  void import('./app-fonts.css').catch(() => {
    asked = false;
  });
}
