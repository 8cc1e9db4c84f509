import { useEffect } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { inSpareTime } from '#platform/spare-time.ts';
import { openSignPaper, prepareSignPaper } from '#services/sign-paper.ts';
import type { PaperPlace } from '#services/sign-paper-args.ts';
import type { SignSource } from '#services/sign-viewer-args.ts';
import { useOffersAsk } from '#services/use-confidant.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { pictureOfCard } from '../sign-card/card-picture.ts';
import { canvasDensity } from '../sign-card/face-canvas.tsx';
import type { SignCardHandle } from '../sign-card/sign-page-card.tsx';
import type { SignFaceState } from './sign-face-state.ts';

interface PaperActionsInput {
  readonly sign: SignResult;
  readonly readings: ScopeReadings;
  readonly face: SignFaceState;
  readonly source: SignSource;
  readonly card: () => SignCardHandle | null | undefined;
  /** At which the card rests, in pixels of the page for each of its units. */
  readonly restScale: number;
  readonly onChanged?: (() => void) | undefined;
}

interface PaperActions {
  readonly onRead?: () => void;
  /** Begins with what is asked about the sign, at that message if one is given. */
  readonly onAsk?: (messageId?: string) => void;
}

/** Unfolds the card into the paper on which the sign is read; not everywhere may it be offered. */
export function usePaperActions(input: PaperActionsInput): PaperActions {
  const { zone } = useServices();
  const offersAsk = useOffersAsk();
  const { localeName } = useText();
  useEffect(() => {
    if (zone === 'cn') return;
    return inSpareTime(() => {
      prepareSignPaper(localeName);
      return true;
    });
  }, [zone, localeName]);
  if (zone === 'cn') return {};

  const { sign, readings, face, source, card, restScale, onChanged } = input;
  async function open(place: PaperPlace): Promise<void> {
    const handle = card();
    const picture = handle ? pictureOfCard(handle, canvasDensity(restScale)) : undefined;
    await openSignPaper(sign, { ...place, source, readings, picture });
    onChanged?.();
  }
  const openAt = (place: PaperPlace) => {
    if (face.noteIsOpen) {
      face.closeNotePanel();
      afterNextFrame(() => void open(place));
    } else void open(place);
  };
  return {
    onRead: () => openAt({ anchor: 'read' }),
    ...(offersAsk && { onAsk: (messageId) => openAt({ anchor: 'ask', messageId }) }),
  };
}
