/*
 * Holds up the start of the app until consent is stored. An answer that still counts lets the
 * caller go on at once; otherwise the sheet is drawn into the given root.
 */
import type { Root } from 'react-dom/client';
import { browserPlatform } from '#platform/platform.ts';
import { giveConsent, isConsentGiven } from '#platform/zone-consent.ts';
import { ConsentBackdrop, ConsentSheet } from './consent-sheet.tsx';

/**
 * Awaiting this keeps the caller waiting for good, so without preferences the app doesn't start.
 */
const never = new Promise<never>(() => {});

/** Completes once people have agreed. Until then nothing is read but their answer. */
export async function passConsentGate(
  root: Root,
  openPreferences = browserPlatform.openPreferences,
): Promise<void> {
  const preferences = await openPreferences().catch((error: unknown) => {
    console.warn(`Nobody can be asked for consent: ${error}`);
    root.render(<ConsentBackdrop />);
    return never;
  });
  if (isConsentGiven(preferences)) return;
  await new Promise<void>((resolve) => {
    const accept = async () => {
      const isStored = await giveConsent(preferences);
      // A failed write leaves the gate shut; the result goes back to the sheet, which allows
      // another try.
      if (isStored) resolve();
      return isStored;
    };
    root.render(<ConsentSheet onAccept={accept} />);
  });
}
