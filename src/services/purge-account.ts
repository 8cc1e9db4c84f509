import { purgeScopeLocalData } from '#store/purge-scope.ts';
import type { AppServices } from './services.ts';

/**
 * Removes what the device keeps of a deleted account, once nothing works for it any more. What fails
 * waits for the next start.
 */
export async function purgeScopeUnlessCurrent(
  services: AppServices,
  accountId: string,
): Promise<void> {
  await services.accountScope.teardowns;
  if (services.settings.scope === accountId) return;
  await purgeScopeLocalData(services, accountId).catch((error) =>
    console.warn(`Something of a deleted account is still here: ${error}`),
  );
}
