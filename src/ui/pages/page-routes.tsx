import {
  type ComponentType,
  type CSSProperties,
  createContext,
  Fragment,
  type ReactNode,
  useContext,
  useEffect,
  useRef,
} from 'react';
import { type Color, cssColor } from '../color/color.ts';
import { motionDuration } from '../motion/reduced-motion.ts';
import { useHeadingLabel } from './heading-label.ts';
import { useLayers } from './layer-host.tsx';
import { appLayers, type FrameProps, type Layer, type LayerStack } from './layer-stack.ts';
import styles from './layers.module.css';
import type { ScreenId } from './screen-id.ts';

/** For frames whose motion is a transition in CSS: says when it is over. */
export function useTimedPhases(layer: Layer, enterMs: number, exitMs: number): void {
  const { phase } = layer;
  useEffect(() => {
    if (phase === 'settled') return;
    const timer =
      phase === 'coming'
        ? setTimeout(() => layer.settle(), motionDuration(enterMs))
        : setTimeout(() => layer.gone(), motionDuration(exitMs));
    return () => clearTimeout(timer);
  }, [layer, phase, enterMs, exitMs]);
}

const pageMs = 300;
const pageTime = { '--page-time': `${pageMs}ms` } as CSSProperties;
const leaving = (layer: Layer) => layer.phase === 'leaving' || undefined;

/** What the shell puts beside pages, such as its rail. Pages that fill the screen go without. */
export const PageCompanion =
  createContext<ComponentType<{ readonly children: ReactNode }>>(Fragment);

/** Screen readers jump to it. What a pane shows is a part of the page around it. */
function MainContent({ children }: { readonly children: ReactNode }) {
  const isPane = useLayers() !== appLayers;
  return isPane ? children : <main className={styles.main}>{children}</main>;
}

/** Slides in from where reading goes on, while the page below gives way a little. */
export function AppPageRoute({ layer, children }: FrameProps) {
  useTimedPhases(layer, pageMs, pageMs);
  const Companion = useContext(PageCompanion);
  const Beside = layer.options.fillsScreen ? Fragment : Companion;
  return (
    <div
      className={styles.page}
      style={pageTime}
      data-moving={layer.phase !== 'settled' || undefined}
      data-leaving={leaving(layer)}
    >
      <Beside>
        <MainContent>{children}</MainContent>
      </Beside>
    </div>
  );
}

function PresentedPageRoute({ layer, children }: FrameProps) {
  useTimedPhases(layer, pageMs, pageMs);
  return (
    <div className={styles.presented} style={pageTime} data-leaving={leaving(layer)}>
      <MainContent>{children}</MainContent>
    </div>
  );
}

export interface PageOptions {
  readonly screen: ScreenId;
  readonly name?: string;
  readonly fillsScreen?: boolean;
  /** The app's own unless a pane has one. */
  readonly stack?: LayerStack;
}

export function pushAppPage<Result>(
  content: ReactNode,
  { stack = appLayers, ...options }: PageOptions,
): Promise<Result | undefined> {
  return stack.open<Result>({ ...options, content, frame: AppPageRoute, opaque: true }).result;
}

/** A page that fades in and grows into place, for what belongs to no row of pages. */
export function pushAppRoute<Result>(
  content: ReactNode,
  { screen }: { readonly screen: ScreenId },
): Promise<Result | undefined> {
  return appLayers.open<Result>({ screen, content, frame: PresentedPageRoute, opaque: true })
    .result;
}

interface OverlayLook {
  readonly enterMs: number;
  readonly exitMs: number;
  readonly barrier?: Color;
  /** Otherwise the content moves by itself. */
  readonly fade?: boolean;
}

/** Something over everything that brings its own look. */
export function AppOverlayRoute(props: FrameProps & OverlayLook) {
  const { layer, children, enterMs, exitMs, barrier, fade } = props;
  useTimedPhases(layer, enterMs, exitMs);
  const style = {
    '--enter': `${motionDuration(enterMs)}ms`,
    '--exit': `${motionDuration(exitMs)}ms`,
    background: barrier === undefined ? undefined : cssColor(barrier),
  } as CSSProperties;
  const box = useRef<HTMLDivElement>(null);
  const labelId = useHeadingLabel(box);
  return (
    <div
      ref={box}
      role="dialog"
      aria-modal="true"
      aria-labelledby={labelId}
      className={styles.overlay}
      style={style}
      data-fade={fade || undefined}
      data-leaving={leaving(layer)}
    >
      {children}
    </div>
  );
}

export interface OverlayOptions extends OverlayLook {
  readonly screen: ScreenId;
  readonly opaque?: boolean;
}

export function pushOverlayRoute<Result>(
  content: ReactNode,
  { screen, opaque = true, ...look }: OverlayOptions,
): Promise<Result | undefined> {
  const frame = (props: FrameProps) => <AppOverlayRoute {...props} {...look} />;
  return appLayers.open<Result>({ screen, content, frame, opaque }).result;
}
