import { useEffect, useRef } from 'react';
import type { SignViewerOptions } from '#services/sign-viewer-args.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import type { LayerPhase } from '#ui/pages/layer-stack.ts';
import type { SignFaceState } from './sign-face-state.ts';
import type { CardActions } from './use-card-actions.ts';

interface Arrival extends Pick<SignViewerOptions, 'face' | 'opensNote' | 'addsPhoto'> {
  readonly signs: readonly SignResult[];
  readonly initialIndex: number;
}

/** Once the viewer has come in: does what it was opened for. */
export function useArrival(
  { signs, initialIndex, face: wanted, opensNote, addsPhoto }: Arrival,
  phase: LayerPhase,
  face: SignFaceState,
  actions: Pick<CardActions, 'addPhoto'>,
): void {
  const isDone = useRef(false);
  useEffect(() => {
    if (phase !== 'settled' || isDone.current) return;
    isDone.current = true;
    if (opensNote) {
      face.openNotePanel();
    } else if (wanted === 'back' || addsPhoto) {
      face.showBack();
      if (addsPhoto) afterNextFrame(() => void actions.addPhoto(signs[initialIndex]!));
    }
  }, [phase, face, wanted, opensNote, addsPhoto, actions, signs, initialIndex]);
}
