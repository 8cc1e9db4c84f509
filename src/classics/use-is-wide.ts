import { useDeviceLayout, useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';

const lowest = 480;

/** Whether two panes stand side by side; windows without height need them even more. */
export function useIsWide(): boolean {
  const { size } = useDeviceLayout();
  const isWide = useIsWideLandscapeView();
  return isWide || (size.height < lowest && size.width > size.height);
}
