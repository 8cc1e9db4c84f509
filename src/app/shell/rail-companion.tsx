/*
 * Sets a page that lies over the main ones beside a navigation rail, where the layout has one. The
 * layout decides on the rail; the page then gets a window cut down to the body, and the rail is
 * drawn in the strip left over. A tap on the rail closes what lies above before it changes the
 * tab.
 */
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

/**
 * Top and bottom are both fixed, so the height follows from them. ShellDock uses this place too,
 * with a bottom of its own.
 */
export const railPlace = (layout: DeviceLayout): CSSProperties => ({
  top: dockRailTop(layout),
  bottom: bottomSafeGap(layout.padding.bottom),
  width: railWidth(layout),
  [isRailOnRight(layout) ? 'right' : 'left']: 0,
});

/** Keeps the rail beside a page that lies over the main ones. */
export function RailCompanion({ children }: { readonly children: ReactNode }) {
  // Where a layout has already been set from above, the page gets neither a narrower window nor a
  // rail here.
  const isPane = useHasLayoutOverride();
  return isPane ? children : <BesideRail>{children}</BesideRail>;
}

/** With and without a rail the page stays the same one: turning the phone begins nothing anew. */
function BesideRail({ children }: { readonly children: ReactNode }) {
  const layout = useDeviceLayout();
  const window = useWindowData();
  // Without a rail the scope gets undefined instead of being left out; taking the wrapper away
  // would make React mount the children anew and lose their state.
  const hasRail = navigationStyleOf(layout) === 'rail';
  // Both edges are measured from the left, but the style's right counts from the other side: in a
  // window 800 wide, a body that ends at 720 gets 80.
  const { left, right } = bodyRect(layout);
  return (
    <DeviceLayoutScope value={hasRail ? layout : undefined}>
      <WindowScope
        window={bodyWindow(window, layout)}
        className={styles.pages}
        style={{ left, right: layout.size.width - right }}
      >
        {children}
      </WindowScope>
      {hasRail && <PageRail layout={layout} />}
    </DeviceLayoutScope>
  );
}

/**
 * Reads the tab and badges here, so a change to them draws only the rail again and not the page
 * beside it.
 */
function PageRail({ layout }: { readonly layout: DeviceLayout }) {
  const { shell } = useServices();
  const current = useValue(shell.currentTab);
  const badges = useValue(shell.tabBadges);
  return (
    <div className={styles.rail} style={railPlace(layout)}>
      <ShellTabBar
        axis="vertical"
        railSide={isRailOnRight(layout) ? 'right' : 'left'}
        selected={current}
        badges={badges}
        onSelect={(tab) => {
          // The layers go first, or the chosen tab would come up beneath them.
          appLayers.closeAll();
          shell.selectTab(tab);
        }}
      />
    </div>
  );
}
