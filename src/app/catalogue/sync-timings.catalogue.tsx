/*
 * Measures two things, repeated sync passes and the move of a guest's readings into an account.
 * `Timings` runs `prepare` outside the measured time, so writing the 1,000 readings does not
 * count.
 */
import { randomUuidV4 } from '#base/uuid.ts';
import type { AppServices } from '#services/services.ts';
import { keepMadeUpReadings, madeUpReadings } from '#store/readings/made-up-readings.ts';
import { guestScope } from '#store/records/user-scope.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { signInAs } from './sign-in-as.ts';
import { type Timing, Timings } from './timings.tsx';

/** Somebody new signs in, and what the guest had kept is ready to be sent. */
async function bringReadings(services: AppServices): Promise<void> {
  const { pushWanted } = services.readings.repository.store;
  // Listens before signing in, since a signal given during the sign-in would otherwise be missed.
  // The first signal settles the promise and ends the listening.
  const isQueued = new Promise<void>((resolve) => {
    const stop = pushWanted.listen(() => {
      stop();
      resolve();
    });
  });
  // A fresh name each time, so no run meets the account of an earlier one.
  await signInAs(`timings-${randomUuidV4()}`, services);
  await isQueued;
}

const timings: readonly Timing[] = [
  {
    name: 'Sync 20 times',
    async run({ accountScope }) {
      const { sync } = accountScope.current.value.members;
      // One after another, so that the passes do not overlap.
      for (let pass = 0; pass < 20; pass++) await sync.requestSync('manual');
    },
  },
  {
    name: 'Bring 1,000 readings of a guest into an account',
    prepare: ({ readings }) =>
      keepMadeUpReadings(readings.repository.store, guestScope, madeUpReadings({ count: 1000 })),
    run: bringReadings,
  },
];

export default {
  id: 'sync-timings',
  title: 'Sync: how long things take',
  Component: () => <Timings timings={timings} />,
} satisfies CataloguePage;
