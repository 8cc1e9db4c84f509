/*
 * Plays several tabs within one page, using real locks and broadcast channels, to check who gets
 * the app when tabs close, ask and compete. Each test has its own channel name, which is also the
 * lock's name, so they don't disturb one another.
 */
import { expect, test } from 'vitest';
import { openSoleUse } from './sole-use.ts';

/**
 * Each tab needs a channel object of its own, since a channel doesn't hear what it posts itself.
 */
const openTab = (app: string) => openSoleUse(navigator.locks, new BroadcastChannel(app));

/** As when a tab is closed: whoever holds the lock loses it. */
const closeRunningTab = (app: string) => navigator.locks.request(app, { steal: true }, () => {});

test('the next tab in line goes on by itself, and who hurries passes the others', async () => {
  const [first, second, third] = [openTab('line'), openTab('line'), openTab('line')];
  expect(await first.begin()).toBe(true);
  expect(await second.begin()).toBe(false);
  expect(await third.begin()).toBe(false);
  await closeRunningTab('line');
  await second.wait();

  const events: string[] = [];
  second.onAsked(async () => void events.push('second left'));
  const fourth = openTab('line');
  expect(await fourth.begin()).toBe(false);
  void third.wait().then(() => events.push('third runs'));
  expect(await fourth.takeOver()).toBe('done');
  // The request also made `third` give up its place, so `fourth` was next and "third runs" is
  // missing.
  expect(events).toEqual(['second left']);
});

test('of two tabs that ask at once one has the app, and the other can ask again', async () => {
  const [first, second, third] = [openTab('race'), openTab('race'), openTab('race')];
  // Without this a tab that is asked would wait for its leave step and never release the lock.
  for (const tab of [first, second, third]) tab.onAsked(async () => {});
  await first.begin();
  await Promise.all([second.begin(), third.begin()]);
  const outcomes = await Promise.all([second.takeOver(), third.takeOver()]);
  // Whoever had it first may have been asked by the other one already.
  expect(outcomes).toContain('done');
  // Polled because the app may still be passing from one to the other, with neither holding it.
  await expect.poll(() => [second, third].filter((tab) => tab.isOurs()).length).toBe(1);
  const loser = second.isOurs() ? third : second;
  expect(await loser.takeOver()).toBe('done');
});

test('a tab that is asked in the middle of its start goes once it can let go of everything', async () => {
  const [first, second] = [openTab('start'), openTab('start')];
  await first.begin();
  expect(await second.begin()).toBe(false);
  const others = new BroadcastChannel('start');
  const isAsked = new Promise((resolve) => {
    others.onmessage = ({ data }) => data === 'please leave' && resolve(undefined);
  });
  const events: string[] = [];
  const takingOver = second.takeOver().then((outcome) => events.push(outcome));
  await isAsked;
  // `first` was asked before it had a leave step; giving it one now lets the pending request go
  // on.
  first.onAsked(async () => void events.push('first left'));
  await takingOver;
  expect(events).toEqual(['first left', 'done']);
});
