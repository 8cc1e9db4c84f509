import type { CSSProperties, ReactNode } from 'react';
import { useServices } from '#services/use-services.ts';
import {
  bodyRect,
  bottomSafeGap,
  type DeviceLayout,
  dockRailTop,
  isRailOnRight,
  navigationStyleOf,
  railWidth,
} from '#ui/layout/device-layout.ts';
import {
  DeviceLayoutScope,
  useDeviceLayout,
  useHasLayoutOverride,
} from '#ui/layout/use-device-layout.tsx';
import { useWindowData, WindowScope } from '#ui/layout/window-data.tsx';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { useValue } from '#ui/use-value.ts';
import { bodyWindow } from './body-window.ts';
import styles from './shell.module.css';
import { ShellTabBar } from './tab-bar.tsx';

export const railPlace = (layout: DeviceLayout): CSSProperties => ({
  top: dockRailTop(layout),
  bottom: bottomSafeGap(layout.padding.bottom),
  width: railWidth(layout),
  [isRailOnRight(layout) ? 'right' : 'left']: 0,
});

/** Keeps the rail beside a page that lies over the main ones. */
export function RailCompanion({ children }: { readonly children: ReactNode }) {
  const layout = useDeviceLayout();
  const isPane = useHasLayoutOverride();
  if (isPane || navigationStyleOf(layout) !== 'rail') return children;
  return (
    <DeviceLayoutScope value={layout}>
      <BesideRail layout={layout}>{children}</BesideRail>
    </DeviceLayoutScope>
  );
}

interface BesideRailProps {
  readonly layout: DeviceLayout;
  readonly children: ReactNode;
}

function BesideRail({ layout, children }: BesideRailProps) {
  const { shell } = useServices();
  const current = useValue(shell.currentTab);
  const badges = useValue(shell.tabBadges);
  const window = useWindowData();
  const { left, right } = bodyRect(layout);
  return (
    <>
      <WindowScope
        window={bodyWindow(window, layout)}
        className={styles.pages}
        style={{ left, right: layout.size.width - right }}
      >
        {children}
      </WindowScope>
      <div className={styles.rail} style={railPlace(layout)}>
        <ShellTabBar
          axis="vertical"
          railSide={isRailOnRight(layout) ? 'right' : 'left'}
          selected={current}
          badges={badges}
          onSelect={(tab) => {
            appLayers.closeAll();
            shell.selectTab(tab);
          }}
        />
      </div>
    </>
  );
}
