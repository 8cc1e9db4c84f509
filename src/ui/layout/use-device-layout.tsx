import { createContext, type ReactNode, useContext, useMemo } from 'react';
import type { Posture } from '#platform/posture.ts';
import {
  type DeviceLayout,
  type DisplayScreen,
  type DuoInfo,
  devicePostureOf,
  type Edges,
  type HingeStatus,
  isLandscape,
  isWideLayout,
  type Size,
} from './device-layout.ts';
import { metricsForTextScale, type TextScaleMetrics } from './text-scale-metrics.ts';
import { useWindowData, type WindowData } from './window-data.tsx';

/** What the device last told about its hinge and screens. */
export interface PostureReport {
  readonly angle?: string;
  readonly hinge?: HingeStatus;
  readonly divisions: readonly { readonly bounds: Edges; readonly isHinge: boolean }[];
  readonly cutouts: readonly { readonly bounds: Edges; readonly present: boolean }[];
  readonly reportedSize: Size;
  readonly screen: DisplayScreen;
  readonly screenSource: string;
  readonly duo: DuoInfo;
}

export const noPostureReport: PostureReport = {
  divisions: [],
  cutouts: [],
  reportedSize: { width: 0, height: 0 },
  screen: 'unknown',
  screenSource: 'none',
  duo: { isDuo: false, duoSource: 'none' },
};

/** Half open, a phone that shows the window on one screen does so on its outer one. */
export const postureReportOf = ({ isFolded, segmentCount, canFold }: Posture): PostureReport => ({
  ...noPostureReport,
  ...(isFolded && { hinge: 'partiallyOpen' }),
  screen: isFolded && segmentCount === 1 ? 'outer' : 'unknown',
  screenSource: canFold ? 'viewport segments' : 'none',
  duo: { isDuo: canFold, duoSource: canFold ? 'device posture' : 'none' },
});

/** Provided at the root. */
export const PostureScope = createContext<PostureReport>(noPostureReport);
export const usePostureReport = (): PostureReport => useContext(PostureScope);

export const deviceLayoutFrom = (
  { size, padding, displayFeatures }: WindowData,
  { hinge, screen, duo }: PostureReport = noPostureReport,
): DeviceLayout => ({ size, padding, displayFeatures, hinge, screen, duo });

export const DeviceLayoutScope = createContext<DeviceLayout | undefined>(undefined);

/** The layout of the pane around the view, or else of the whole window. */
export function useDeviceLayout(): DeviceLayout {
  const given = useContext(DeviceLayoutScope);
  const window = useWindowData();
  const report = usePostureReport();
  return useMemo(() => given ?? deviceLayoutFrom(window, report), [given, window, report]);
}

const OverrideContext = createContext(false);

interface LayoutOverrideScopeProps {
  readonly isPane?: boolean;
  readonly children: ReactNode;
}

/** Marks a pane: the views inside are laid out as on a phone, however wide the window is. */
export function LayoutOverrideScope({ isPane = true, children }: LayoutOverrideScopeProps) {
  return <OverrideContext value={isPane}>{children}</OverrideContext>;
}

export const useHasLayoutOverride = (): boolean => useContext(OverrideContext);

export function useIsTabletopPosture(): boolean {
  const layout = useDeviceLayout();
  return !useHasLayoutOverride() && devicePostureOf(layout) === 'tabletop';
}

/** Whether the view has the width for two panes. */
export function useIsWideLandscapeView(): boolean {
  const layout = useDeviceLayout();
  return !useHasLayoutOverride() && isWideLayout(layout) && isLandscape(layout);
}

export const useTabBarMetrics = (): TextScaleMetrics =>
  metricsForTextScale(useWindowData().textScale);

/** The space under the last thing of a panel: the keyboard covers the system's bar. */
export function bottomInsetGap({ padding, isKeyboardVisible }: WindowData, gap = 16): number {
  return isKeyboardVisible ? gap : padding.bottom + gap;
}
