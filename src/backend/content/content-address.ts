import type { ServiceZone } from '#platform/service-zone.ts';

/** Of the content host that the app was built for; empty in the China zone, where none is asked. */
export const contentAddressIn = (zone: ServiceZone): string =>
  zone === 'cn' ? '' : __CONTENT_HOST__;
