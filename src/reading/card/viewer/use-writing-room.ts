import { useEffect } from 'react';
import { useWindowData } from '#ui/layout/window-data.tsx';
import type { StageMotion } from './stage-motion.ts';

/** Keyboards come in steps; the card follows where they end. */
const settledMs = 100;

/** Lifts the card above the keyboard while its note is written. */
export function useWritingRoom(
  motion: StageMotion,
  noteIsOpen: boolean,
  windowHeight: number,
): void {
  const { keyboardHeight } = useWindowData();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the keyboard is followed below
  useEffect(() => {
    if (noteIsOpen) motion.openNote(keyboardHeight, windowHeight);
    else motion.closeNote();
  }, [noteIsOpen, motion]);
  useEffect(() => {
    if (!noteIsOpen) return;
    const timer = setTimeout(() => motion.followKeyboard(keyboardHeight), settledMs);
    return () => clearTimeout(timer);
  }, [noteIsOpen, keyboardHeight, motion]);
}
