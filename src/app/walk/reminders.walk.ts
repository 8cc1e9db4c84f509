/*
 * Checks that reminders reach the app from outside its page: through a click on a notification,
 * and through a permission granted while the page is open.
 */
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

test('a tapped reminder of a solar term opens its pentads, and its letter is read', async () => {
  // The phone blocks service workers unless told otherwise, and this test needs one to hold the
  // notification.
  const page = await openPhone({ serviceWorkers: 'allow', permissions: ['notifications'] });
  await page.clock.setFixedTime(new Date(2026, 2, 20, 10));
  await page.goto('/inbox');
  const letter = page.getByTestId('inbox-item-term:2026-4');
  // This matches only while the letter lies within an element marked unread, so it falls to zero
  // once the letter is read.
  const unreadLetter = page.locator('[data-unread]').filter({ has: letter });
  await unreadLetter.waitFor();

  await page.evaluate(async () => {
    const payload = { u: 'tessavel://atlas/term/4?section=pentads', i: 'term:2026-4' };
    const registration = await navigator.serviceWorker.ready;
    await registration.showNotification('Spring Equinox', { data: JSON.stringify(payload) });
  });
  // A page can't tap a notification of the system, so the click is dispatched within the worker
  // itself.
  const [worker] = page.context().serviceWorkers();
  await worker!.evaluate(async () => {
    const { registration } = globalThis as unknown as ServiceWorkerGlobalScope;
    const [notification] = await registration.getNotifications();
    dispatchEvent(new NotificationEvent('notificationclick', { notification: notification! }));
  });
  await page.getByRole('heading', { name: 'Spring Equinox', exact: true }).waitFor();
  await page.goto('/inbox');
  // Without this wait a list that is still empty would pass for a letter that has been read.
  await letter.waitFor();
  expect(await unreadLetter.count()).toBe(0);
});

test('whoever allows reminders elsewhere while their page is open is reminded from then on', async () => {
  const page = await openPhone();
  await page.goto('/');
  await page.getByTestId('tab-item-3').tap();
  await page.getByTestId('me-settings').tap();
  const summary = page.getByTestId('profile-notify');
  await summary.tap();
  const system = page.getByTestId('notify-system-row');
  // Seeing "Off" first proves that the later "On" comes from the grant, with no reload between.
  await system.getByText('Off').waitFor();
  await page.context().grantPermissions(['notifications']);
  await system.getByText('On', { exact: true }).waitFor();
  await page.goBack();
  await summary.getByText('Daily').waitFor();
});
