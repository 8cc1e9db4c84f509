import { ValueNotifier } from '#base/notifier.ts';
import { isFolded, onFold, viewportSegments } from './posture.ts';

export interface Edges {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/** Where the screen bends, or where two screens meet. */
export interface ScreenFold {
  readonly bounds: Edges;
  readonly halfOpen: boolean;
}

export interface WindowMetrics {
  readonly width: number;
  readonly height: number;
  /** What camera notches, round corners and the system's bars take from the edges. */
  readonly safeInsets: Edges;
  /** How far the keyboard reaches up into the window, else 0. */
  readonly keyboardHeight: number;
  readonly folds: readonly ScreenFold[];
  /** 1 at the size that the browser gives plain text by itself. */
  readonly textScale: number;
}

export interface AppWindow {
  readonly metrics: ValueNotifier<WindowMetrics>;
  /** The wish for less motion, as set on the device. */
  readonly reducedMotion: ValueNotifier<boolean>;
  /** The wish for clear contrasts: plain grounds, nothing that only adorns. */
  readonly highContrast: ValueNotifier<boolean>;
  /** The wish for dark pages. */
  readonly darkMode: ValueNotifier<boolean>;
}

const noEdges: Edges = { left: 0, top: 0, right: 0, bottom: 0 };

/** A browser tells its safe insets to style sheets only, so an unseen box carries them over. */
function createProbe(): HTMLElement {
  const probe = document.createElement('div');
  probe.setAttribute('aria-hidden', 'true');
  probe.style.cssText =
    'position:fixed;visibility:hidden;pointer-events:none;inline-size:1rem;' +
    'padding:env(safe-area-inset-top,0px) env(safe-area-inset-right,0px) ' +
    'env(safe-area-inset-bottom,0px) env(safe-area-inset-left,0px);box-sizing:content-box';
  document.documentElement.append(probe);
  return probe;
}

const isTyping = (): boolean => {
  const focused = document.activeElement;
  return (
    focused instanceof HTMLElement &&
    (focused.isContentEditable || focused.matches('input, textarea, select'))
  );
};

/** A browser's own bar that slides in or out is no keyboard. */
const longestBar = 100;

function keyboardHeight(): number {
  const seen = window.visualViewport;
  if (!seen || seen.scale > 1.01 || !isTyping()) return 0;
  const covered = window.innerHeight - seen.height;
  // Some phones push the page up under the keyboard, which then hides less of it.
  return covered > longestBar ? Math.max(0, Math.round(covered - seen.offsetTop)) : 0;
}

function readFolds(): readonly ScreenFold[] {
  const segments = viewportSegments();
  const halfOpen = isFolded();
  return segments.slice(1).map((after, place) => {
    const before = segments[place]!;
    const sideBySide = after.left >= before.right;
    const bounds = sideBySide
      ? { left: before.right, top: before.top, right: after.left, bottom: before.bottom }
      : { left: before.left, top: before.bottom, right: before.right, bottom: after.top };
    return { bounds, halfOpen };
  });
}

function readMetrics(probe: HTMLElement): WindowMetrics {
  const style = getComputedStyle(probe);
  const pixels = (text: string) => Number.parseFloat(text) || 0;
  return {
    width: window.innerWidth,
    height: window.innerHeight,
    safeInsets: {
      left: pixels(style.paddingLeft),
      top: pixels(style.paddingTop),
      right: pixels(style.paddingRight),
      bottom: pixels(style.paddingBottom),
    },
    keyboardHeight: keyboardHeight(),
    folds: readFolds(),
    textScale: pixels(style.width) / 16,
  };
}

/** Phones from one maker tell their text size only through a system font, 17 pixels by itself. */
function followSystemTextSize(): void {
  if (!CSS.supports('font: -apple-system-body') || !CSS.supports('-webkit-touch-callout: none'))
    return;
  const sample = document.createElement('span');
  sample.style.font = '-apple-system-body';
  sample.hidden = true;
  document.documentElement.append(sample);
  const read = () => {
    const scale = Number.parseFloat(getComputedStyle(sample).fontSize) / 17;
    document.documentElement.style.fontSize = `${scale * 100}%`;
  };
  read();
  document.addEventListener('visibilitychange', read);
}

function openBrowserWindow(): AppWindow {
  followSystemTextSize();
  const probe = createProbe();
  const metrics = new ValueNotifier(readMetrics(probe));
  let seen = JSON.stringify(metrics.value);
  const read = () => {
    const next = readMetrics(probe);
    const text = JSON.stringify(next);
    if (text === seen) return;
    seen = text;
    metrics.value = next;
  };
  window.addEventListener('resize', read);
  window.visualViewport?.addEventListener('resize', read);
  window.visualViewport?.addEventListener('scroll', read);
  document.addEventListener('focusout', () => setTimeout(read));
  onFold(read);
  // The insets are the probe's padding.
  new ResizeObserver(read).observe(probe, { box: 'border-box' });

  return {
    metrics,
    reducedMotion: wishOf('(prefers-reduced-motion: reduce)'),
    highContrast: wishOf('(prefers-contrast: more), (forced-colors: active)'),
    darkMode: wishOf('(prefers-color-scheme: dark)'),
  };
}

function wishOf(query: string): ValueNotifier<boolean> {
  const wish = matchMedia(query);
  const notifier = new ValueNotifier(wish.matches);
  wish.addEventListener('change', () => {
    notifier.value = wish.matches;
  });
  return notifier;
}

const windowless = (): AppWindow => ({
  metrics: new ValueNotifier<WindowMetrics>({
    width: 0,
    height: 0,
    safeInsets: noEdges,
    keyboardHeight: 0,
    folds: [],
    textScale: 1,
  }),
  reducedMotion: new ValueNotifier(false),
  highContrast: new ValueNotifier(false),
  darkMode: new ValueNotifier(false),
});

/** The window that the app runs in; where there is none, as in a worker, an empty one. */
export const browserWindow: AppWindow =
  typeof document === 'undefined' ? windowless() : openBrowserWindow();
