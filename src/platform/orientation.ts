export type Turning = 'upright' | 'free';

export interface ScreenTurning {
  /** The shorter side of the whole screen, in logical pixels. */
  shortestSide(): number;
  /** Browsers only heed it in an installed app, and some never; a refusal changes nothing. */
  setTurning(turning: Turning): void;
}

export const browserTurning: ScreenTurning = {
  shortestSide: () => Math.min(screen.width, screen.height),
  setTurning(turning) {
    const orientation: Partial<ScreenOrientation> | undefined = screen.orientation;
    if (turning === 'upright') void orientation?.lock?.('portrait-primary').catch(() => {});
    else orientation?.unlock?.();
  },
};
