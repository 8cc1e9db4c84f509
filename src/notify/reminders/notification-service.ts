/*
 * Keeps the device's planned notifications in step with preferences, app state and permission, and
 * decides when to invite people to turn them on. Once started, it listens for events that can
 * change the plan, and they lead to the same run: read the permission, wait for a quiet moment,
 * check that this tab has the app, load the planner, plan. Runs go through one queue. Asking for
 * permission stores the answer and then starts such a run.
 */
import { ValueNotifier } from '#base/notifier.ts';
import { withinMs } from '#base/time-limit.ts';
import { turns } from '#base/turns.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import type { Text } from '#l10n/text.ts';
import type { LinkSource } from '#platform/app-links.ts';
import { loadPart } from '#platform/load-part.ts';
import type { NoticePermission } from '#platform/notice-permission.ts';
import { afterStart } from '#platform/spare-time.ts';
import type { NotifyInviteSite, Reminders } from '#services/reminders.ts';
import type { AppServices } from '#services/services.ts';
import { NotificationTaps } from './notification-taps.ts';
import {
  isNotifyAsked,
  isNotifyOptedIn,
  markNotifyAsked,
  markNotifyOptedIn,
  readReminderPrefs,
} from './reminder-prefs.ts';
import { notificationSummaryText } from './summary-text.ts';

type ReminderServices = Pick<
  AppServices,
  'platform' | 'settings' | 'readings' | 'inbox' | 'touchpoints' | 'touchpointStats'
>;

/** A page behind another window gets no spare time. */
const longestWaitMs = 10_000;

/** Nobody who looks at the app is to wait for a plan; a hidden page may not get another chance. */
async function whenAtRest({ lifecycle }: AppServices['platform']): Promise<void> {
  if (lifecycle.state.value === 'paused') return;
  await withinMs(new Promise<void>(afterStart), longestWaitMs);
}

/**
 * Imported only when a plan is due, so the planner doesn't weigh on the start of the app.
 */
const loadUpkeep = () => import('./keep-plan.ts');

/** Keeps what the device has planned true to what people want and have done. */
export class NotificationService implements Reminders {
  readonly permission: ValueNotifier<NoticePermission>;
  readonly #services: ReminderServices;
  readonly #taps: NotificationTaps;
  readonly #inTurn = turns();

  constructor(services: ReminderServices) {
    this.#services = services;
    this.permission = new ValueNotifier(services.platform.notifications.permission());
    this.#taps = new NotificationTaps({
      stats: services.touchpointStats,
      inbox: services.inbox,
    });
  }

  /** The links of tapped notifications. */
  get taps(): LinkSource {
    return this.#taps;
  }

  /**
   * Call it once: nothing here removes the listeners, and a second call would double them.
   */
  start(followUp: Promise<void> | undefined): void {
    const { platform, settings } = this.#services;
    const { notifications, lifecycle } = platform;
    notifications.listenToTaps((tap) => this.#taps.handleTap(tap));
    const planAnew = () => void this.runSerialized();
    const occasions = [
      notifications.wakings,
      // What was kept or deleted since the last plan counts while the app is closed, too.
      lifecycle.state,
      appLanguageNotifier,
      settings.settingsRevision,
      settings.scopeNotifier,
    ];
    for (const occasion of occasions) occasion.listen(planAnew);
    // Preferences change for other reasons, too, so the wishes are compared with the last ones,
    // and only a real difference leads to a new plan.
    let wanted = this.#wishes;
    settings.preferences.changes.listen(() => {
      if (wanted === this.#wishes) return;
      wanted = this.#wishes;
      planAnew();
    });
    planAnew();
    // Plans once more when the follow-up ends, even if it fails.
    void followUp?.catch(() => {}).then(planAnew);
  }

  async runSerialized(): Promise<void> {
    const { platform } = this.#services;
    // Set ahead of the queue, so views that show the permission follow at once and not only after
    // the wait.
    this.permission.value = platform.notifications.permission();
    await this.#inTurn(async () => {
      await whenAtRest(platform);
      // Another tab has the app by now, and plans for itself.
      if (!platform.soleUse.isOurs()) return;
      const { keepPlan } = await loadPart(loadUpkeep);
      await keepPlan(this.#services);
    }).catch((error) => console.warn(`notification replan failed: ${error}`));
  }

  async requestPermission(): Promise<boolean> {
    const { platform, settings } = this.#services;
    // A failed request counts as a no. The question is marked as asked either way, which rules out
    // a later invitation while the permission is undecided.
    const isGranted = await platform.notifications.askPermission().catch(() => false);
    await markNotifyAsked(settings.preferences);
    if (isGranted) await markNotifyOptedIn(settings.preferences);
    void this.runSerialized();
    return isGranted;
  }

  claimInvite(site: NotifyInviteSite): boolean {
    const service = this.#services.touchpoints?.service;
    const { preferences } = this.#services.settings;
    const permission = this.permission.value;
    // The system puts its question once, and elsewhere there is none.
    const mayAsk = permission === 'default' && !isNotifyAsked(preferences);
    // Allowed by the system but not opted in here, so an invitation still has a purpose.
    const isForgotten = permission === 'granted' && !isNotifyOptedIn(preferences);
    const moment = site === 'challenge' ? 'challengeJoined' : site;
    if (!service || !(mayAsk || isForgotten)) return false;
    // Claimed after the other checks, as a claim may use up the slot: people who can't be invited
    // must not cost another message its turn.
    if (!service.tryClaimSlot('notifyInvite', moment)) return false;
    service.recordOutcome('notifyInvite', 'shown');
    return true;
  }

  summary(text: Text): string {
    return notificationSummaryText(
      text,
      this.permission.value,
      this.#services.settings.preferences,
    );
  }

  /**
   * One string, so that two states can be compared with a plain equality check; arrays built
   * afresh would differ each time.
   */
  get #wishes(): string {
    const { preferences } = this.#services.settings;
    return JSON.stringify([isNotifyOptedIn(preferences), readReminderPrefs(preferences)]);
  }
}
