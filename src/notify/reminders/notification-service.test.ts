/*
 * Checks who gets an invitation to turn on notifications. Each row describes a person by
 * permission and stored marks; the test sets these up, asks for the invitation once, and compares
 * the answer and what was recorded.
 */
import { expect, test } from 'vitest';
import { memorySettings } from '#place/stand-ins.ts';
import type { NoticePermission } from '#platform/notice-permission.ts';
import { noNotifications } from '#platform/notifications.ts';
import type { AppServices } from '#services/services.ts';
import { NotificationService } from './notification-service.ts';
import { markNotifyAsked, markNotifyOptedIn } from './reminder-prefs.ts';

interface Person {
  readonly permission: NoticePermission;
  readonly wasAsked?: boolean;
  readonly wantsIt?: boolean;
  readonly isBusy?: boolean;
}

test.each<[string, Person, boolean]>([
  ['whom nobody has asked', { permission: 'default' }, true],
  ['who has waved the question away', { permission: 'default', wasAsked: true }, false],
  ['who has refused', { permission: 'denied' }, false],
  ['who allowed it elsewhere', { permission: 'granted' }, true],
  ['who is reminded already', { permission: 'granted', wantsIt: true }, false],
  ['whose phone wants the app on its home screen', { permission: 'home screen only' }, false],
  ['who was interrupted today', { permission: 'default', isBusy: true }, false],
])('an invitation for people %s', async (_, person, isInvited) => {
  const settings = memorySettings();
  if (person.wasAsked) await markNotifyAsked(settings.preferences);
  if (person.wantsIt) await markNotifyOptedIn(settings.preferences);
  const told: string[] = [];
  // Only what the invitation reads is filled in, hence the cast. The constructor already takes the
  // permission, so there is no need to start the service.
  const reminders = new NotificationService({
    settings,
    platform: { notifications: { ...noNotifications, permission: () => person.permission } },
    touchpoints: {
      service: {
        // False stands for a day on which another interruption has taken the slot.
        tryClaimSlot: () => !person.isBusy,
        recordOutcome: (kind: string, outcome: string) => told.push(`${kind} ${outcome}`),
      },
    },
  } as unknown as AppServices);
  expect(reminders.claimInvite('sealLanded')).toBe(isInvited);
  // An invitation that isn't given must leave no record of having been shown.
  expect(told).toEqual(isInvited ? ['notifyInvite shown'] : []);
});
