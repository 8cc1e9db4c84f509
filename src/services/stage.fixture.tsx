/*
 * Mounts an empty app into the test's document and takes it down when the test ends.
 */
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished } from 'vitest';
import { loadText } from '#l10n/load-text.ts';
import { TextProvider } from '#l10n/use-text.tsx';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { UiRoot } from '#ui/pages/ui-root.tsx';
import { AppShell } from './app-shell.ts';
import type { AppServices } from './services.ts';
import { ServicesContext } from './use-services.ts';

/** An empty app in English, with those services that the pages of a test ask for. */
export async function openStage(services: object = {}): Promise<void> {
  const text = await loadText('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  // The caller's services are spread last, so a shell among them replaces the new one; the cast
  // lets the rest stay undefined.
  root.render(
    <ServicesContext value={{ shell: new AppShell(), ...services } as AppServices}>
      <TextProvider text={text}>
        <UiRoot>{null}</UiRoot>
      </TextProvider>
    </ServicesContext>,
  );
  onTestFinished(async () => {
    appLayers.closeAll();
    // Waits until the layers have left the list, while React is still mounted to take them down.
    await expect.poll(() => appLayers.layers.length).toBe(0);
    root.unmount();
  });
}
