import { createContext, useContext } from 'react';
import { useValue } from '#ui/use-value.ts';
import type { HomeDialState } from '../state/home-dial-state.ts';
import type { HomeView } from '../state/home-view.ts';

export const HomeContext = createContext<HomeDialState | undefined>(undefined);

/** The state of the home screen around the view. */
export function useHome(): HomeDialState {
  const home = useContext(HomeContext);
  if (!home) throw new Error('No home screen stands around this view');
  return home;
}

/** How the home screen stands; the view is drawn again when that changes. */
export const useHomeView = (): HomeView => useValue(useHome().view);
