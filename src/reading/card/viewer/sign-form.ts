import type { SignViewerArgs } from '#services/sign-viewer-args.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import type { FullSignLayout } from './full-sign-layout.ts';
import type { SignFaceState } from './sign-face-state.ts';

export interface FullSignViewProps extends Omit<SignViewerArgs, 'signs' | 'sign'> {
  readonly signs: readonly SignResult[];
  readonly initialIndex: number;
  /** Those in which everything done here is kept; see `useCardReadings`. */
  readonly readings: ScopeReadings;
}

/** What the forms of the viewer share: the signs, which of them is up, and their faces. */
export interface SignViewState {
  readonly current: number;
  readonly setCurrent: (index: number) => void;
  readonly faceOf: (signId: string) => SignFaceState;
}

/** What each form of the viewer is drawn from. */
export interface FormProps extends FullSignViewProps {
  readonly state: SignViewState;
  readonly layout: FullSignLayout;
}
