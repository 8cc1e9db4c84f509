import type { ScreenTurning, Turning } from '#platform/orientation.ts';
import { browserWindow } from '#platform/window.ts';

const tabletSide = 600;

/** Phones stay upright; tablets, and phones unfolded to one, may turn. */
export function lockOrientation(screen: ScreenTurning): void {
  let told: Turning | undefined;
  const apply = () => {
    const side = screen.shortestSide();
    const turning = side < tabletSide ? 'upright' : 'free';
    if (side <= 0 || turning === told) return;
    told = turning;
    screen.setTurning(turning);
  };
  apply();
  browserWindow.metrics.listen(apply);
}
