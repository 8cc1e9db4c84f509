import type { CastFrame } from '../../painters/cast-frame.ts';
import type { HomeDialLayout } from './home-dial-layout.ts';

type Three = readonly [number, number, number];

/**
 * Where the home screen stands between its states. Everything on the stage has its size, place and
 * opacity from these, so that any of them may move while others do.
 */
export interface StagePositions {
  readonly layout: HomeDialLayout;
  readonly keyboardHeight: number;
  /** "method:" or "fact:" and a name, while such a page is involved. */
  readonly panelKey?: string;
  /** The top of the panel at its three sizes, and where it is between them, 0 to 2. */
  readonly detentTops: Three;
  readonly detentPosition: number;
  /** The same for the steps of an open page. */
  readonly stepTops: Three;
  readonly stepPosition: number;
  /** The step, kept within those that the page has. */
  readonly clampedStep: number;
  /** From the panel of the day, 0, to the page, 1. */
  readonly stageProgress: number;
  /** From the coins on their card, 0, to the coins in the hand, 1. */
  readonly coinStage: number;
  /** The first coming in of the screen. */
  readonly entrance: number;
  readonly entranceReduced: boolean;
  /** 1, but for changes of step under reduced motion. */
  readonly flowFade: number;
  readonly reducedMotion: boolean;
  readonly casting: boolean;
  readonly coinStageActive: boolean;
  /** The space under the small plate is below 440. */
  readonly shortCardSpace: boolean;
  /** How high the place hint is; 0 while there is none. */
  readonly placeHintHeight: number;
  readonly castFrame?: CastFrame;
}
