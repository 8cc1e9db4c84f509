/*
 * Follows the count of listeners down to zero, before and after disposal.
 */
import { expect, it, vi } from 'vitest';
import { IdleNotifier } from './idle-notifier.ts';

it('tells each time that its last listener has gone, and nothing once it is disposed', () => {
  const onIdle = vi.fn();
  const notifier = new IdleNotifier(onIdle);
  const [one, other] = [notifier.listen(() => {}), notifier.listen(() => {})];
  one();
  // Stopping twice must count once, or the count would reach zero while the other still listens.
  one();
  expect(onIdle).not.toHaveBeenCalled();
  other();
  notifier.listen(() => {})();
  expect(onIdle).toHaveBeenCalledTimes(2);
  const last = notifier.listen(() => {});
  notifier.dispose();
  last();
  expect(onIdle).toHaveBeenCalledTimes(2);
});
