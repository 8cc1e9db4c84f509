import { useRef } from 'react';
import type { SignSource } from '#services/sign-viewer-args.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { useListenable } from '#ui/use-value.ts';
import type { SignCardHandle } from '../sign-card/sign-page-card.tsx';
import type { SignFaceState } from './sign-face-state.ts';
import { actionsOnCard, useCardActions } from './use-card-actions.ts';
import { usePaperActions } from './use-paper-actions.ts';

interface SignCardInput {
  readonly sign: SignResult;
  readonly readings: ScopeReadings;
  readonly faceOf: (signId: string) => SignFaceState;
  readonly source: SignSource;
  /** At which the card rests, in pixels of the page for each of its units. */
  readonly restScale: number;
  readonly onChanged?: (() => void) | undefined;
  /** Runs within the tap that opens a note. */
  readonly beforeNote?: (sign: SignResult) => void;
}

/**
 * A sign's card and the bar of what can be done with it, wired once for all who show them. A host
 * keeps its own layout and gestures.
 */
export function useSignCard(input: SignCardInput) {
  const { sign, readings, faceOf, source, restScale, onChanged, beforeNote } = input;
  useListenable(useServices().readings.changes);
  const face = faceOf(sign.id);
  useListenable(face);
  const { actions, isKeepHintShown, pendingPhotos } = useCardActions({
    readings,
    faceOf,
    onChanged,
  });
  const handles = useRef(new Map<string, SignCardHandle | null>());
  const handleOf = (signId: string) => handles.current.get(signId) ?? undefined;
  const { onRead, onAsk } = usePaperActions({
    sign,
    readings,
    face,
    source,
    card: () => handleOf(sign.id),
    restScale,
    onChanged,
  });
  const openNote = (of: SignResult) => {
    beforeNote?.(of);
    actions.openNote(of);
  };

  return {
    face,
    actions,
    isKeepHintShown,
    handleOf,
    onAsk,
    /** Of the sign's card, or of one beside it. */
    cardProps: (each: SignResult) => ({
      ref: (handle: SignCardHandle | null) => {
        handles.current.set(each.id, handle);
      },
      sign: each,
      readings,
      face: faceOf(each.id),
      restScale,
      pendingPhotos: pendingPhotos.get(each.id) ?? 0,
      onRead,
      actions: { ...actionsOnCard(actions, each), openNote: () => openNote(each) },
    }),
    barProps: {
      hasNote: readings.entryNoteBody(sign.id).trim() !== '',
      kept: readings.isSignFavorite(sign.id),
      onRead,
      onAsk: onAsk && (() => onAsk()),
      onNote: () => openNote(sign),
      onKeep: () => void actions.keep(sign),
      onSend: () => actions.send(sign),
    },
  };
}
