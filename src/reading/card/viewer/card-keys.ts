import type { KeyboardEvent } from 'react';
import { ownKey } from '#ui/controls/own-key.ts';
import type { SignFaceState } from './sign-face-state.ts';

interface CardKeys {
  /** 1 where the next page lies to the right, -1 where it lies to the left. */
  readonly way: number;
  readonly current: number;
  readonly face: SignFaceState;
  readonly pageTo: (index: number) => void;
}

/** Arrow keys lead to the next card, Enter turns this one over. */
export function pressOnCard(event: KeyboardEvent<HTMLElement>, keys: CardKeys): void {
  const target = event.target as Element;
  if (target.closest('textarea') || event.defaultPrevented) return;
  const { way, current, face, pageTo } = keys;
  // Only who uses keys needs to see where they are.
  event.currentTarget.setAttribute('data-keys', '');
  const step = { ArrowRight: way, ArrowLeft: -way }[ownKey(event)];
  if (step) {
    event.preventDefault();
    if (!face.noteIsOpen) pageTo(current + step);
  } else if (ownKey(event) === 'Enter' && !target.closest('button, a')) {
    event.preventDefault();
    face.flipSignCard({ forward: true });
  }
}
