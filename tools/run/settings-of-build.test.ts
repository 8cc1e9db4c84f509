import { loadConfigFromFile } from 'vite';
import { expect, test } from 'vitest';

const settingsIn = async (mode: string): Promise<string> =>
  JSON.stringify((await loadConfigFromFile({ command: 'build', mode }))?.config.define);

test('the app for people knows of no stand-in, and the one that runs beside them does', async () => {
  expect(await settingsIn('production')).not.toContain('standin');
  expect(await settingsIn('trial')).toContain('standin');
});
