import { createContext, useCallback, useContext, useSyncExternalStore } from 'react';
import { useListenable, useValue } from '#ui/use-value.ts';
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

/** One thing about it: whatever else changes, the view stays as it is drawn. */
export function useHomePart<Part>(partOf: (view: HomeView) => Part): Part {
  const { view } = useHome();
  return useSyncExternalStore(
    useCallback((listener) => view.listen(listener), [view]),
    () => partOf(view.value),
  );
}

/** As `useHomeView`, for what is often out of sight: there it follows a little later. */
export function useHomeViewLater(): HomeView {
  const { view } = useHome();
  useListenable(view);
  return view.value;
}
