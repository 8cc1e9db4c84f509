/*
 * Loads the Vite config as a build in a given mode would and checks the constants it defines,
 * without building anything.
 */
import { loadConfigFromFile } from 'vite';
import { expect, test, vi } from 'vitest';

const settingsIn = async (mode: string) =>
  (await loadConfigFromFile({ command: 'build', mode }))?.config.define;

test('the app for people knows of no stand-in, and the one that runs beside them does', async () => {
  expect(JSON.stringify(await settingsIn('production'))).not.toContain('standin');
  expect(JSON.stringify(await settingsIn('trial'))).toContain('standin');
});

test('an address that is set but empty counts as not set', async () => {
  // Stubbed before the config is loaded, so that loading it meets the empty values.
  vi.stubEnv('API_HOST', '');
  vi.stubEnv('HELPLINE_DIRECTORY', '');
  expect(await settingsIn('production')).toMatchObject({
    __API_HOST__: '"/"',
    __HELPLINE_DIRECTORY__: '"https://findahelpline.com"',
  });
  vi.unstubAllEnvs();
});
