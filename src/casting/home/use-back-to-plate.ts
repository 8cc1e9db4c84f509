import { useEffect } from 'react';
import { appBackLevels, appLayers } from '#ui/pages/layer-stack.ts';
import type { HomeDialState } from './state/home-dial-state.ts';
import { isCastUnderWay, panelStageOf } from './state/home-view.ts';

/**
 * Back lowers the panel before it leaves the app. From the press that casts until the sign's page
 * has its own place in the way back, it doesn't leave either.
 */
export function useBackToPlate(home: HomeDialState, isShown: boolean): void {
  useEffect(() => {
    if (!isShown) return;
    const levels = appBackLevels();
    const level = { leave: () => home.stepBack() };
    let isOpen = false;
    let hasSignCome = false;
    // At once, and not with the next drawing: a sign that opens meanwhile counts what is open.
    const follow = () => {
      const { now } = home;
      hasSignCome =
        now.resultOpening && (hasSignCome || appLayers.find('signViewer') !== undefined);
      const awaitsSign = isCastUnderWay(now) || (now.resultOpening && !hasSignCome);
      const isWanted = awaitsSign || panelStageOf(now) !== 'small';
      if (isWanted === isOpen) return;
      isOpen = isWanted;
      if (isWanted) levels.open(level);
      else levels.remove(level);
    };
    follow();
    const stops = [home.view.listen(follow), appLayers.state.listen(follow)];
    return () => {
      for (const stop of stops) stop();
      levels.remove(level);
    };
  }, [home, isShown]);
}
