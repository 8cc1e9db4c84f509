import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { keepFailureText } from '#store/readings/failure-text.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { bringBackSign } from '../viewer/bring-back-sign.ts';
import type { SignFaceState } from '../viewer/sign-face-state.ts';

interface NoteDraft {
  /** What the card shows: what was typed, until it is kept. */
  readonly text: string;
  readonly write: (text: string) => void;
}

/**
 * Keeps what is typed when the note closes, the card goes or the app is left. What can't be kept
 * opens again in its field, but only once: one must get out of it. It stands there next time, as
 * does what the app had no time to keep.
 */
export function useNoteDraft(
  readings: ScopeReadings,
  sign: SignResult,
  face: SignFaceState,
  kept: string,
): NoteDraft {
  const { platform, readings: all } = useServices();
  const text = useText();
  const [draft, setDraft] = useState(() => readings.noteDraft(sign.id));
  /** What was typed since the note was last kept. */
  const unkept = useRef(draft);
  const hasReopened = useRef(false);

  const save = useCallback(async (): Promise<boolean> => {
    const typed = unkept.current;
    try {
      if (typed?.trim()) await bringBackSign(all, readings, sign);
      if (typed !== undefined) await readings.saveSignNote(sign.id, typed);
      if (unkept.current === typed) {
        unkept.current = undefined;
        if (!face.noteIsOpen) setDraft(undefined);
      }
      return true;
    } catch (error) {
      showToast(keepFailureText(text, error, 'noteStorageFull') ?? text('noteNotKept'));
      return false;
    }
  }, [all, readings, sign, face, text]);

  const saveClosed = useCallback(async () => {
    const isKept = await save();
    // Whoever has turned the card or left it meanwhile is elsewhere.
    if (!isKept && !hasReopened.current && face.showsBack) face.openNotePanel();
    hasReopened.current = !isKept;
  }, [save, face]);

  const latest = useRef({ save, saveClosed });
  latest.current = { save, saveClosed };
  useEffect(() => {
    let wasOpen = face.noteIsOpen;
    const stopFace = face.listen(() => {
      if (wasOpen && !face.noteIsOpen) void latest.current.saveClosed();
      wasOpen = face.noteIsOpen;
    });
    const { state } = platform.lifecycle;
    const stopLifecycle = state.listen(() => {
      if (state.value === 'paused') void latest.current.save();
    });
    return () => {
      stopFace();
      stopLifecycle();
      if (face.noteIsOpen) void latest.current.save();
    };
  }, [face, platform]);

  // A guest's card has come to the account of whoever is writing on it.
  const former = useRef(readings);
  useLayoutEffect(() => {
    if (former.current !== readings && face.noteIsOpen) {
      readings.takeNoteDraft(sign.id, former.current);
      unkept.current = readings.noteDraft(sign.id);
    }
    former.current = readings;
  }, [readings, sign.id, face]);

  const write = useCallback(
    (typed: string) => {
      readings.holdNoteDraft(sign.id, typed, draft ?? kept);
      unkept.current = typed;
      setDraft(typed);
    },
    [readings, sign.id, draft, kept],
  );
  return { text: draft ?? kept, write };
}
