import { isLandscape, isShortWindow } from '#ui/layout/device-layout.ts';
import {
  useDeviceLayout,
  useHasLayoutOverride,
  useIsWideLandscapeView,
} from '#ui/layout/use-device-layout.tsx';

/** Whether a figure stands beside its text. In a low window it would be higher than the page. */
export function useIsSplit(): boolean {
  const layout = useDeviceLayout();
  const isPane = useHasLayoutOverride();
  const isWide = useIsWideLandscapeView();
  return isWide || (!isPane && isShortWindow(layout) && isLandscape(layout));
}
