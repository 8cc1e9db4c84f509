import { purgeScopeLocalData } from '#store/purge-scope.ts';
import type { AppServices } from './services.ts';

/** Removes what the device keeps of a deleted account, once nothing works for it any more. */
export async function purgeScopeUnlessCurrent(
  services: AppServices,
  accountId: string,
): Promise<void> {
  await services.accountScope.teardowns;
  if (services.settings.scope !== accountId) await purgeScopeLocalData(services, accountId);
}
