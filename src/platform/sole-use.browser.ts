import { expect, test } from 'vitest';
import { openSoleUse } from './sole-use.ts';

const openTab = () => openSoleUse(navigator.locks, new BroadcastChannel('tessavel'));

/** As when a tab is closed: whoever holds the lock loses it. */
const closeRunningTab = () => navigator.locks.request('tessavel', { steal: true }, () => {});

test('the next tab in line goes on by itself, and who hurries passes the others', async () => {
  const [first, second, third] = [openTab(), openTab(), openTab()];
  expect(await first.begin()).toBe(true);
  expect(await second.begin()).toBe(false);
  expect(await third.begin()).toBe(false);
  await closeRunningTab();
  await second.wait();

  const events: string[] = [];
  second.onAsked(async () => void events.push('second left'));
  const fourth = openTab();
  expect(await fourth.begin()).toBe(false);
  void third.wait().then(() => events.push('third runs'));
  expect(await fourth.takeOver()).toBe(true);
  expect(events).toEqual(['second left']);
});
