import { accounts } from './accounts/accounts.ts';
import { signIn } from './accounts/sign-in.ts';
import { answers } from './answers/answers.ts';
import { contentHost } from './content-host.ts';
import { events } from './events.ts';
import { feedback } from './feedback.ts';
import type { MakeApiService } from './ground/api-service.ts';
import { manifest } from './manifest.ts';
import { media } from './media/media.ts';
import { records } from './records/records.ts';
import type { StandInService } from './service.ts';
import { settings } from './settings/settings.ts';

/** What the app finds in place of its maker's backend when it runs on this machine. */
export const apiServices: readonly MakeApiService[] = [
  accounts,
  signIn,
  events,
  manifest,
  records,
  media,
  answers,
  feedback,
  settings,
];

/** Hosts beside the backend. */
export const services: readonly StandInService[] = [contentHost];
