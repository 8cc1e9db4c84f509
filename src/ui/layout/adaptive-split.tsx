import { type ReactNode, useMemo } from 'react';
import styles from './adaptive-split.module.css';
import type { ContentKind } from './content-metrics.ts';
import { devicePostureOf } from './device-layout.ts';
import { type PanePlace, sideBySidePanes, stackedPanes } from './pane-layout.ts';
import {
  DeviceLayoutScope,
  deviceLayoutFrom,
  LayoutOverrideScope,
  useDeviceLayout,
  useHasLayoutOverride,
  useIsTabletopPosture,
} from './use-device-layout.tsx';
import { useIsRightToLeft } from './use-direction.ts';
import { useSize } from './use-size.ts';
import { useWindowData, WindowScope } from './window-data.tsx';

interface AdaptiveSplitProps {
  readonly kind: ContentKind;
  readonly first: ReactNode;
  readonly second: ReactNode;
  /** Left out, the way that the device is held decides. */
  readonly axis?: 'horizontal' | 'vertical';
  /** The second has all the room for now; it stays as it is when the first comes. */
  readonly isAlone?: boolean;
}

/** Two panes that keep clear of a fold, each a window of its own for what it shows. */
export function AdaptiveSplit({ kind, first, second, axis, isAlone }: AdaptiveSplitProps) {
  const [ref, size] = useSize<HTMLDivElement>();
  const layout = useDeviceLayout();
  const { padding } = useWindowData();
  const isTabletop = useIsTabletopPosture();
  const stacked = axis ? axis === 'vertical' : isTabletop;
  const isRightToLeft = useIsRightToLeft();
  const places =
    !isAlone &&
    size &&
    (stacked
      ? stackedPanes(size, layout, padding)
      : sideBySidePanes(size, {
          kind,
          layout,
          padding,
          boxLeft: leftInWindow(ref.current),
          isRightToLeft,
        }));
  return (
    <div ref={ref} className={styles.split}>
      {places && (
        <Pane key="first" place={places[0]} testId="wide-pane-left">
          {first}
        </Pane>
      )}
      {(places || isAlone) && (
        <Pane key="second" place={places ? places[1] : undefined} testId="wide-pane-right">
          {second}
        </Pane>
      )}
    </div>
  );
}

/** As laid out: a page that slides in counts as there. */
function leftInWindow(element: HTMLElement | null): number {
  let left = 0;
  for (let box = element; box; box = box.offsetParent as HTMLElement | null) left += box.offsetLeft;
  return left;
}

interface PaneProps {
  /** Left out, it is no pane, and its content sees the window around it. */
  readonly place: PanePlace | undefined;
  readonly testId: string;
  readonly children: ReactNode;
}

function Pane({ place, testId, children }: PaneProps) {
  const outer = useWindowData();
  const outerLayout = useDeviceLayout();
  const isInPane = useHasLayoutOverride();
  const isPane = place !== undefined;
  const { size, padding } = place ?? outer;
  const { width, height } = size;
  const window = useMemo(
    () => ({ ...outer, size: { width, height }, padding }),
    [outer, width, height, padding],
  );
  const layout = useMemo(
    () =>
      isPane
        ? {
            ...deviceLayoutFrom(window),
            duo: outerLayout.duo,
            postureOverride: devicePostureOf(outerLayout),
          }
        : outerLayout,
    [isPane, window, outerLayout],
  );
  return (
    <WindowScope
      window={window}
      className={isPane ? styles.pane : styles.whole}
      style={place && { left: place.left, top: place.top, width, height }}
      testId={isPane ? testId : undefined}
    >
      <LayoutOverrideScope isPane={isPane || isInPane}>
        <DeviceLayoutScope value={layout}>{children}</DeviceLayoutScope>
      </LayoutOverrideScope>
    </WindowScope>
  );
}
