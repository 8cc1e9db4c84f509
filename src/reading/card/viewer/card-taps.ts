import type { MouseEvent } from 'react';
import type { SignFaceState } from './sign-face-state.ts';

interface CardTaps {
  readonly face: SignFaceState;
  /** A tap to the right of it leafs on, one to the left leafs back. */
  readonly middle: number;
  /** What a tap beside the card does; without it, that turns the card as well. */
  readonly onBeside: (() => void) | undefined;
}

/** What can be tapped for itself. */
export const isOnControl = ({ target }: Pick<Event, 'target'>): boolean =>
  (target as Element).closest('button, textarea, a') !== null;

/** A tap turns the card over, and ends a note first. */
export function tapOnCard(event: MouseEvent, { face, middle, onBeside }: CardTaps): void {
  if (isOnControl(event)) return;
  if (face.noteIsOpen) face.closeNotePanel();
  else if (onBeside && !(event.target as Element).closest('[data-card="current"]')) onBeside();
  else face.flipSignCard({ forward: event.clientX >= middle });
}
