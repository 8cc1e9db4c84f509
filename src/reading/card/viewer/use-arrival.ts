/*
 * Carries out, once the layer phase is 'settled', the one request that the viewer was opened with.
 * Asking goes before the note, and the note before the back face or adding a photo, so of several
 * requests only the first in that order is met.
 */
import { useEffect, useRef } from 'react';
import type { SignViewerOptions } from '#services/sign-viewer-args.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import type { LayerPhase } from '#ui/pages/layer-stack.ts';
import type { SignFaceState } from './sign-face-state.ts';
import type { CardActions } from './use-card-actions.ts';

interface Arrival extends Pick<SignViewerOptions, 'face' | 'opensNote' | 'addsPhoto' | 'asks'> {
  readonly signs: readonly SignResult[];
  readonly initialIndex: number;
}

interface ArrivedCard {
  readonly face: SignFaceState;
  readonly actions: Pick<CardActions, 'addPhoto'>;
  readonly onAsk: ((messageId?: string) => void) | undefined;
}

/** Once the viewer has come in: does what it was opened for. */
export function useArrival(
  { signs, initialIndex, face: wanted, opensNote, addsPhoto, asks }: Arrival,
  phase: LayerPhase,
  { face, actions, onAsk }: ArrivedCard,
): void {
  const isDone = useRef(false);
  useEffect(() => {
    if (phase !== 'settled' || isDone.current) return;
    // Set before acting, because the effect runs again whenever a dependency changes and would
    // otherwise repeat the request.
    isDone.current = true;
    if (asks) {
      onAsk?.(asks.messageId);
    } else if (opensNote) {
      face.openNotePanel();
    } else if (wanted === 'back' || addsPhoto) {
      face.showBack();
      // Waits a frame after the turn to the back, and takes the sign the viewer opened at.
      if (addsPhoto) afterNextFrame(() => void actions.addPhoto(signs[initialIndex]!));
    }
  }, [phase, face, wanted, opensNote, addsPhoto, asks, onAsk, actions, signs, initialIndex]);
}
