/** Where the home screen's controls are: they come and go under the face of the desk. */
export type DeskControls = 'expanded' | 'revealing' | 'hiding' | 'hidden';

/** How far the half-hour has run in which the desk keeps the screen on. */
export type WakePhase = 'running' | 'lastMinute' | 'ended';

export interface DeskSituation {
  readonly isFolded: boolean;
  /** The app can be seen. */
  readonly isInFront: boolean;
  /** Nothing goes on at the home screen that the desk would hide. */
  readonly isAllowed: boolean;
  readonly controls: DeskControls;
  readonly phase: WakePhase;
}

export interface DeskPlan {
  /** There is a desk, be it under the controls. */
  readonly isOpen: boolean;
  /** The face hides the home screen. */
  readonly isCovered: boolean;
  /** It does, or is just going away. */
  readonly showsFace: boolean;
  /** Controls that nobody touches go in a while. */
  readonly hidesControls: boolean;
  /** Controls are on their way, and have come or gone in a moment. */
  readonly settles: boolean;
  /** The face is drawn anew with each minute. */
  readonly ticks: boolean;
  /** Things on the face move. */
  readonly moves: boolean;
  readonly mayHoldScreen: boolean;
}

/** What runs at the desk. All that it depends on may change by itself and at any time. */
export function deskPlanFor(situation: DeskSituation): DeskPlan {
  const { isFolded, isInFront, isAllowed, controls, phase } = situation;
  const isOpen = isFolded && isAllowed;
  const isLive = isOpen && isInFront;
  const areHidden = controls === 'hidden' || controls === 'hiding';
  const isLively = isLive && phase !== 'ended';
  return {
    isOpen,
    isCovered: isOpen && areHidden,
    showsFace: isOpen && controls !== 'expanded',
    hidesControls: isLive && !areHidden,
    settles: isLive && (controls === 'hiding' || controls === 'revealing'),
    // A charger, or somebody who wakes the phone, keeps the screen on for longer than the desk does.
    ticks: isLive,
    moves: isLively && areHidden,
    mayHoldScreen: isLively,
  };
}
