import { loadConfigFromFile } from 'vite';
import { expect, test, vi } from 'vitest';

const settingsIn = async (mode: string) =>
  (await loadConfigFromFile({ command: 'build', mode }))?.config.define;

test('the app for people knows of no stand-in, and the one that runs beside them does', async () => {
  expect(JSON.stringify(await settingsIn('production'))).not.toContain('standin');
  expect(JSON.stringify(await settingsIn('trial'))).toContain('standin');
});

test('a backend whose address is set but empty is on the app’s own', async () => {
  vi.stubEnv('API_HOST', '');
  expect(await settingsIn('production')).toMatchObject({ __API_HOST__: '"/"' });
  vi.unstubAllEnvs();
});
