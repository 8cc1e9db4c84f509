/*
 * Scrolls a box of rows and checks how many `useGrowingList` has built: a few at first, all after
 * a jump to the end, few again for another list. The hook runs in `Numbers`, but its rows mount
 * later, inside `LatePage`. Building goes on after each render, so the counts are polled.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test } from 'vitest';
import { useGrowingList } from './use-growing-list.tsx';

/** As a page that comes in with its title, and builds what it holds afterwards. */
function LatePage({ children }: { readonly children: ReactNode }) {
  const [isThere, setThere] = useState(false);
  useEffect(() => setThere(true), []);
  return isThere && children;
}

function Numbers({ count, list }: { readonly count: number; readonly list: string }) {
  // Rows are 60 high, not 50, so the room kept for unbuilt ones is only an estimate.
  const { built, unbuilt } = useGrowingList(count, { atOnce: 20, pixelsEach: 50, list });
  // `built` grows by 20 or more at a time and may pass `count`.
  const numbers = Array.from({ length: Math.min(built, count) }, (_, number) => number);
  return (
    <LatePage>
      <div data-testid="scroller" style={{ height: 400, overflow: 'auto' }}>
        {numbers.map((number) => (
          <p key={number} style={{ height: 60, margin: 0 }} />
        ))}
        {unbuilt}
      </div>
    </LatePage>
  );
}

test('a long list is built as far as people come, and begins anew when it is another', async () => {
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => root.unmount());
  const built = () => document.querySelectorAll('p').length;
  root.render(<Numbers count={1000} list="first" />);
  await expect.poll(built).toBeGreaterThan(20);
  expect(built()).toBeLessThan(100);

  const scroller = document.querySelector('[data-testid=scroller]')!;
  scroller.scrollTop = scroller.scrollHeight;
  await expect.poll(built).toBe(1000);

  // A few more don't take away what is there.
  root.render(<Numbers count={1010} list="first" />);
  // The ten new items add height whether they are built or only have their room kept.
  await expect.poll(() => scroller.scrollHeight).toBeGreaterThan(1000 * 60);
  expect(built()).toBeGreaterThanOrEqual(1000);
  root.render(<Numbers count={1010} list="second" />);
  // Left at the end, the new list would have its unbuilt part in view and go on building.
  scroller.scrollTop = 0;
  await expect.poll(built).toBeLessThan(100);
});
