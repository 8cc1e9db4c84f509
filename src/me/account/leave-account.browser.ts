import { expect, test } from 'vitest';
import type { AccountState } from '#backend/account/session/account-service.ts';
import { loadText } from '#l10n/load-text.ts';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { toasts, type Words } from '#ui/sheets/toast.ts';
import { runSignOutFlow } from './leave-account.tsx';

const text = await loadText('en');
const spoken = (words: Words) => (typeof words === 'string' ? words : words(text));

test.each<[AccountState, string]>([
  [{ status: 'signedOut' }, 'Signed out'],
  [{ status: 'failed', failure: 'unavailable' }, 'Try again later'],
])('who signs out is told how it ended: %o', async (end, words) => {
  const account = {
    isBusy: false,
    state: { status: 'revoked', failure: 'sessionRevoked' } as AccountState,
    async signOut() {
      this.state = end;
    },
  };
  const flow = runSignOutFlow(text, { account });
  appLayers.layers.at(-1)!.close(true);
  await flow;
  expect(toasts.value.map(({ message }) => spoken(message))).toContain(words);
});
