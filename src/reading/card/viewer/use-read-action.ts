/*
 * Gives the function that opens a sign's paper from its card, or undefined where zone is 'cn'. The
 * paper is prepared ahead for the locale, and on opening it gets a picture of the card as it
 * stands then.
 */
import { useEffect } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { openSignPaper, prepareSignPaper } from '#services/sign-paper.ts';
import type { SignSource } from '#services/sign-viewer-args.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { pictureOfCard } from '../sign-card/card-picture.ts';
import { canvasDensity } from '../sign-card/face-canvas.tsx';
import type { SignCardHandle } from '../sign-card/sign-page-card.tsx';
import type { SignFaceState } from './sign-face-state.ts';

interface ReadActionInput {
  readonly sign: SignResult;
  readonly readings: ScopeReadings;
  readonly face: SignFaceState;
  readonly source: SignSource;
  readonly card: () => SignCardHandle | null | undefined;
  /** At which the card rests, in pixels of the page for each of its units. */
  readonly restScale: number;
  readonly onChanged?: (() => void) | undefined;
}

/** Unfolds the card into the paper on which the sign is read; not everywhere may it be offered. */
export function useReadAction(input: ReadActionInput): (() => void) | undefined {
  const { zone } = useServices();
  const { localeName } = useText();
  useEffect(() => {
    if (zone !== 'cn') afterNextFrame(() => prepareSignPaper(localeName));
  }, [zone, localeName]);
  // Stands after the hooks, since React needs them called in the same order in every render.
  if (zone === 'cn') return undefined;

  const { sign, readings, face, source, card, restScale, onChanged } = input;
  async function open(): Promise<void> {
    const handle = card();
    // A card that isn't mounted has no handle, and the paper then opens without a picture.
    const picture = handle ? pictureOfCard(handle, canvasDensity(restScale)) : undefined;
    await openSignPaper(sign, { source, readings, picture });
    // Runs once openSignPaper has resolved, whether or not anything was changed.
    onChanged?.();
  }
  return () => {
    // An open note is closed first and the picture taken a frame later, so that the closing has
    // begun by then.
    if (face.noteIsOpen) {
      face.closeNotePanel();
      afterNextFrame(() => void open());
    } else void open();
  };
}
