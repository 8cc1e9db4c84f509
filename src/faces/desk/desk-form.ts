import type { ComponentType } from 'react';
import type { Text } from '#l10n/text.ts';
import type { DeskFrame } from '#services/desk-frame.ts';

export interface FaceProps {
  readonly frame: DeskFrame;
}

/** One look of the desk. */
export interface DeskForm {
  /** Moves only where its surroundings are active; a frame that is still never does. */
  readonly Face: ComponentType<FaceProps>;
  /** What the face says, for who can't see it. */
  readonly speak: (text: Text, frame: DeskFrame) => string;
  /** It reaches under notches and folds. */
  readonly fillsWindow?: boolean;
}
