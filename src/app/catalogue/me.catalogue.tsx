/*
 * Puts the Me tab above buttons that fill the real store with made-up signs and photos, so that
 * the tab can be seen with little or a lot in it. Signs and attachments both go through
 * `keepMadeUpReadings` into the current scope, and `MeTab` finds them there without props. Photos
 * need signs to hang on, so signs have to be added first. While such work runs, the controls are
 * taken off the page.
 */
import { useState } from 'react';
import { challengeIdText } from '#backend/manifest/challenge-schedule.ts';
import { currentTermChallenge } from '#days/term-challenge.ts';
import { MeTab } from '#me/me-tab.tsx';
import { MomentField, SealFields } from '#me/seals/made-up-seals.tsx';
import { MeWatchEntry } from '#me/watch/watch-entry.tsx';
import type { WatchLink } from '#platform/watch.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import {
  keepMadeUpReadings,
  madeUpAttachment,
  madeUpReadings,
} from '#store/readings/made-up-readings.ts';
import { signPhotoLimit } from '#store/readings/sign-photos.ts';
import { SampleButton } from '#ui/catalogue/sample.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import styles from './shelf.module.css';

/**
 * A fixed answer: the watch has the app, but its complication is not in use.
 */
const watch: WatchLink = {
  status: async () => ({ isAppInstalled: true, isComplicationActive: false, updatedAtMs: 0 }),
};

/** A landscape as large as a phone's, in a colour of its own. */
async function madeUpPhoto(number: number): Promise<Blob> {
  const canvas = new OffscreenCanvas(2048, 1536);
  const pen = canvas.getContext('2d')!;
  const sky = pen.createLinearGradient(0, 0, 0, 1536);
  // Steps of 47 degrees keep neighbouring photos apart in colour: photo 1 has hue 47 and photo 8
  // has 376 % 360 = 16. As 47 and 360 share no factor, hues repeat only after 360 photos.
  sky.addColorStop(0, `hsl(${(number * 47) % 360} 45% 62%)`);
  sky.addColorStop(1, '#f3e9d8');
  pen.fillStyle = sky;
  pen.fillRect(0, 0, 2048, 1536);
  pen.fillStyle = `hsl(${(number * 47 + 90) % 360} 20% 30%)`;
  // The ground starts between 1050 and 1349, and photo 10 gets 1050 + 310 % 300 = 1060. With a
  // height of 600 it reaches past the lower edge at 1536 from any of these.
  pen.fillRect(0, 1050 + ((number * 31) % 300), 2048, 600);
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.8 });
}

/** The Me tab by itself, with as much as somebody may have kept. */
function MeSample() {
  const { readings, platform } = useServices();
  const current = useReadings();
  const [isBusy, setBusy] = useState(false);
  // Wraps work into a tap handler. `isBusy` removes the buttons, so a second job cannot be started
  // from them meanwhile, and `finally` brings them back after a failure too.
  const during = (work: () => Promise<void>) => async () => {
    setBusy(true);
    await work().finally(() => setBusy(false));
  };
  const addSigns = (count: number) =>
    during(() => {
      const { scope } = current;
      // The count is also the seed, so the three buttons work from different seeds.
      const made = madeUpReadings({ scope, count, seed: count });
      return keepMadeUpReadings(readings.repository.store, scope, made);
    });
  const addPhotos = during(async () => {
    const { photos, repository } = readings;
    const { scope, shelfSigns } = current;
    const made: SignPhotoRef[] = [];
    // Stored one after another, which keeps one large canvas in work at a time. `made.length` is
    // both the loop's counter and the number that colours the photo.
    while (made.length < 20) made.push(await photos.storeSignPhoto(await madeUpPhoto(made.length)));
    // Covers fewer signs when the shelf holds fewer than 100, and none when it is empty.
    const attachments = shelfSigns.slice(0, 100).flatMap(({ id }, place) => {
      const entryId = repository.activeEntryBySignId(scope, id)!.id;
      return Array.from({ length: signPhotoLimit }, (_, index) => {
        // Deals the 20 photos round and round, so many attachments share one stored photo. If the
        // limit were 3, the sign at place 7 would begin with photo 21 % 20 = 1.
        const photo = made[(signPhotoLimit * place + index) % made.length]!;
        const nowMs = platform.clock.now();
        // Positions count from 1, while `index` counts from 0.
        return madeUpAttachment(photo, { scope, entryId, position: index + 1, nowMs });
      });
    });
    await keepMadeUpReadings(repository.store, scope, attachments);
  });
  return (
    <main className={styles.page}>
      <MeTab />
      {!isBusy && (
        <div className={styles.fill}>
          <MeWatchEntry link={watch} />
          <SampleButton onTap={addSigns(3)}>3 signs</SampleButton>
          <SampleButton onTap={addSigns(100)}>100 signs</SampleButton>
          <SampleButton onTap={addSigns(2000)}>2,000 signs</SampleButton>
          <SampleButton onTap={addPhotos}>Photos for the first 100</SampleButton>
          <ChallengeFields />
        </div>
      )}
    </main>
  );
}

/** The challenge that runs, or is near, at any moment; with any seals. */
function ChallengeFields() {
  const { clock } = useServices().platform;
  // May find no challenge, and then the seal fields are left out. Their key is the challenge's id,
  // so another challenge gets fresh fields, not the state of the last one.
  const challenge = currentTermChallenge(clock.now());
  return (
    <details>
      <summary>Challenge</summary>
      <MomentField />
      {challenge && <SealFields key={challengeIdText(challenge)} {...challenge} />}
    </details>
  );
}

export default { id: 'me', title: 'The Me tab', Component: MeSample } satisfies CataloguePage;
