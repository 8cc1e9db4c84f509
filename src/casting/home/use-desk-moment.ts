import { useEffect } from 'react';
import { useServices } from '#services/use-services.ts';
import { deskMomentOf } from './state/desk-moment.ts';
import type { HomeDialState } from './state/home-dial-state.ts';
import { type HomeView, isCastUnderWay } from './state/home-view.ts';

/** Lets a desk lie over the home screen, except from the beginning of a cast until its sign is closed. */
export function useDeskMoment(home: HomeDialState, view: HomeView): void {
  const { shell } = useServices();
  const isFree = !isCastUnderWay(view) && !view.resultOpening && !view.coinsInHand;
  useEffect(() => {
    if (!isFree) return;
    shell.deskMoment.value = () => deskMomentOf(home.core);
    return () => {
      shell.deskMoment.value = undefined;
    };
  }, [shell, home, isFree]);
}
