import { type CSSProperties, createContext, type ReactNode, useContext, useMemo } from 'react';
import { browserWindow, type WindowMetrics } from '#platform/window.ts';
import { useValue } from '../use-value.ts';
import type { DisplayFeature, Edges, Size } from './device-layout.ts';

/** The window as the views inside see it: a pane is the window of what it shows. */
export interface WindowData {
  readonly size: Size;
  /** What notches and system bars take, whether the keyboard covers them or not. */
  readonly padding: Edges;
  /** What the keyboard hides of this window. */
  readonly keyboardHeight: number;
  /** Also where the keyboard is out of the way already, as inside a sheet that stands on it. */
  readonly isKeyboardVisible: boolean;
  readonly displayFeatures: readonly DisplayFeature[];
  readonly textScale: number;
}

export const windowDataFrom = (metrics: WindowMetrics): WindowData => ({
  size: { width: metrics.width, height: metrics.height },
  padding: metrics.safeInsets,
  keyboardHeight: metrics.keyboardHeight,
  isKeyboardVisible: metrics.keyboardHeight > 0,
  displayFeatures: metrics.folds.map(({ bounds, halfOpen }) => ({
    bounds,
    kind: 'fold',
    state: halfOpen ? 'postureHalfOpened' : 'postureFlat',
  })),
  textScale: metrics.textScale,
});

const WindowContext = createContext<WindowData | undefined>(undefined);

export function useWindowData(): WindowData {
  const given = useContext(WindowContext);
  const metrics = useValue(browserWindow.metrics);
  return useMemo(() => given ?? windowDataFrom(metrics), [given, metrics]);
}

interface WindowScopeProps {
  readonly window: WindowData;
  readonly className?: string;
  readonly style?: CSSProperties;
  readonly testId?: string;
  readonly children: ReactNode;
}

/** Gives what is inside a window of its own, to views and to style sheets alike. */
export function WindowScope({ window, className, style, testId, children }: WindowScopeProps) {
  const { padding, keyboardHeight } = window;
  const properties = {
    '--safe-left': `${padding.left}px`,
    '--safe-top': `${padding.top}px`,
    '--safe-right': `${padding.right}px`,
    '--safe-bottom': `${padding.bottom}px`,
    '--keyboard': `${keyboardHeight}px`,
  } as CSSProperties;
  return (
    <WindowContext value={window}>
      <div
        className={className}
        data-testid={testId}
        style={{ ...(!className && !style && { display: 'contents' }), ...properties, ...style }}
      >
        {children}
      </div>
    </WindowContext>
  );
}
