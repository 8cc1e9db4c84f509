import { contentHost } from './content-host.ts';
import type { StandInService } from './service.ts';

/** What the app finds in place of its maker's services when it runs on this machine. */
export const services: readonly StandInService[] = [contentHost];
