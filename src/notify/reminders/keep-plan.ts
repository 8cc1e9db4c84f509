/*
 * Works out anew what the device should remind of, from the wishes, the casts and the clock. It
 * loads the words and the zone data, builds one request, posts the letter of a term that falls
 * today, hands over the notices and shows late ones that still matter. The letter doesn't depend
 * on the permission; the notices do.
 */
import type { AppManifestService } from '#backend/manifest/app-manifest-service.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { loadText } from '#l10n/load-text.ts';
import type { Platform } from '#platform/platform.ts';
import type { InboxStore } from '#store/inbox/inbox-store.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { localeNameFor } from '#store/settings/app-language-setting.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import { castDayTest } from './cast-days.ts';
import { noticeOf } from './notice-of.ts';
import { isStillWanted, planReminders } from './plan-reminders.ts';
import { isNotifyOptedIn, readReminderPrefs } from './reminder-prefs.ts';
import { letterOfTerm } from './reminder-texts.ts';

export interface PlanServices {
  readonly platform: Pick<Platform, 'notifications' | 'clock' | 'zone' | 'locale' | 'lifecycle'>;
  readonly settings: AppSettings;
  readonly readings: { readonly current: Pick<ScopeReadings, 'ownCasts'> };
  readonly inbox: Pick<InboxStore, 'post'>;
  readonly touchpoints: { readonly manifest: Pick<AppManifestService, 'notices'> } | undefined;
}

/** Has the device plan what is to come, and puts today's solar term into the letterbox. */
export async function keepPlan(services: PlanServices): Promise<void> {
  const { platform, settings, inbox, touchpoints } = services;
  const { notifications, clock, lifecycle } = platform;
  const text = await loadText(localeNameFor(appLanguageNotifier.value, platform.locale));
  await ensureTimeZoneDatabase();
  // Read after the two loads, so the time they take doesn't make the plan out of date.
  const nowMs = clock.now();
  const request = {
    text,
    nowMs,
    device: platform.zone,
    prefs: readReminderPrefs(settings.preferences),
    notices: touchpoints?.manifest.notices ?? [],
    skipDay: castDayTest(services, nowMs),
    isInFront: lifecycle.state.value === 'resumed',
  };
  const { planned, termToday } = planReminders(request);
  if (termToday) await inbox.post(letterOfTerm(text, termToday));

  const isWanted =
    notifications.permission() === 'granted' && isNotifyOptedIn(settings.preferences);
  // Called even when reminders are unwanted, then with an empty list, so that turning them off
  // reaches the device, too.
  const due = await notifications.plan(isWanted ? planned.map(noticeOf) : []);
  if (!isWanted) return;
  // The request is consulted once more, so a late reminder for a card that is there by now isn't
  // shown.
  for (const notice of due) if (isStillWanted(notice, request)) await notifications.show(notice);
}
