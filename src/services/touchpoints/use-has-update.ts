import { emptyStatus } from '#backend/manifest/platform-status.ts';
import { ValueNotifier } from '#base/notifier.ts';
import { isStoreInstallChannel } from '#platform/app-store.ts';
import { useValue } from '#ui/use-value.ts';
import { useServices } from '../use-services.ts';

const noStatus = new ValueNotifier(emptyStatus);

/** Whether a newer version can be had on the way on which the app came. */
export function useHasUpdate(): boolean {
  const { touchpoints } = useServices();
  const { updateAvailable } = useValue(touchpoints?.manifest.platformStatus ?? noStatus);
  return updateAvailable && touchpoints !== undefined && isStoreInstallChannel(touchpoints.channel);
}
