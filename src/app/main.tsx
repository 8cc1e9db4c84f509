import { createRoot } from 'react-dom/client';
import { headStart } from '#base/head-start.ts';
import { pageAddress } from '#platform/page-address.ts';
import { browserPlatform } from '#platform/platform.ts';
import { forPrivateWindow, isPrivateWindow } from '#platform/private-window.ts';
import { prepareDatabaseWorker } from '#store/database/database-worker.ts';
import { loadAppLanguage } from '#store/settings/app-language-setting.ts';
import { loadFirstLetters } from '#ui/text/first-letters.ts';
import { BootGate } from './startup/boot-gate.tsx';
import { loadFirstTexts } from './startup/first-texts.ts';
import { StartupProgress } from './startup/startup-progress.ts';

const slowStartMs = 20_000;

const root = createRoot(document.querySelector('#root')!);

async function showCatalogue(): Promise<void> {
  // Its pages open the database, too, which the page's head may have in its hands.
  prepareDatabaseWorker(browserPlatform);
  const { Catalogue } = await import('./catalogue/catalogue.tsx');
  root.render(<Catalogue platform={browserPlatform} />);
}

async function showApp(): Promise<void> {
  if (__SERVICE_ZONE__ === 'cn') {
    const { passConsentGate } = await import('./first-run/consent-gate.tsx');
    await passConsentGate(root);
  }
  // It has the longest way to go before anything can be shown.
  prepareDatabaseWorker(browserPlatform);
  const { openPreferences, hasDatabases, soleUse, files } = browserPlatform;
  const preferences = openPreferences();
  const platform = {
    ...browserPlatform,
    openPreferences: headStart(openPreferences, preferences),
    hasDatabases: headStart(hasDatabases),
    soleUse: { ...soleUse, begin: headStart(soleUse.begin) },
  };
  // The first words come beside the script that needs them.
  preferences
    .then(loadAppLanguage)
    .then(() => loadFirstTexts(platform))
    .then(loadFirstLetters)
    .catch(() => {});
  const load = headStart(() =>
    Promise.all([import('./startup/launch-app.ts'), isPrivateWindow(files, () => preferences)]),
  );
  const progress = new StartupProgress();
  const start = async () => {
    const [{ openApp }, isPrivate] = await load();
    return openApp(isPrivate ? forPrivateWindow(platform) : platform, progress);
  };
  root.render(
    <BootGate platform={browserPlatform} progress={progress} start={start} limitMs={slowStartMs} />,
  );
}

// Nothing is awaited here: what comes later needs parts of this file, and would wait for its end.
if (__CATALOGUE__ && /^\/catalogue(\/|$)/.test(pageAddress().pathname)) void showCatalogue();
else void showApp();
