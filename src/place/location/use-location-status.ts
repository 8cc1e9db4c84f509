import { useEffect } from 'react';
import { useListenable } from '#ui/use-value.ts';
import type { LocationPermissionStatus } from './location-permission.ts';
import type { LocationService } from './location-service.ts';

/** The permission as it is now, also after the user has changed it outside the app. */
export function useLocationStatus(service: LocationService): LocationPermissionStatus {
  useListenable(service);
  useEffect(() => {
    const refresh = () => void service.refreshPermissionStatus().catch(() => {});
    refresh();
    return service.listenToReturns(refresh);
  }, [service]);
  return service.permissionStatus;
}
