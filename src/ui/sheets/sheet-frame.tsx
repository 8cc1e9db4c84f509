/*
 * Draws the frame around a sheet's content: the barrier, the area and the panel that moves in it.
 * The layer's phase drives a motion object, whose openness is painted straight onto the panel and
 * the barrier; a drag changes the same openness, so finger and animation share one value. Where
 * the panel lies comes from the device layout. The content gets a window and layout of its own in
 * which the keyboard is already dealt with, and can ask through a context whether it floats.
 */
import {
  type CSSProperties,
  createContext,
  useContext,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { useText } from '#l10n/use-text.tsx';
import { type Color, cssColor } from '../color/color.ts';
import {
  DeviceLayoutScope,
  deviceLayoutFrom,
  useDeviceLayout,
} from '../layout/use-device-layout.tsx';
import { useIsRightToLeft } from '../layout/use-direction.ts';
import { useWindowData, WindowScope } from '../layout/window-data.tsx';
import { arrive } from '../motion/curves.ts';
import { prefersReducedMotion, useReducedMotion } from '../motion/reduced-motion.ts';
import { useHeadingLabel } from '../pages/heading-label.ts';
import type { FrameProps } from '../pages/layer-stack.ts';
import { dragSheet } from './drag-sheet.ts';
import styles from './sheet.module.css';
import { SheetMotion } from './sheet-motion.ts';
import { type SheetSurfaceStyle, sheetPlace } from './sheet-place.ts';

export interface SheetLook {
  readonly surface?: SheetSurfaceStyle;
  /** May take the whole height; otherwise nine sixteenths. */
  readonly tall?: boolean;
  readonly barrier?: Color;
  readonly draggable?: boolean;
}

interface SheetFrameInfo {
  readonly surface: SheetSurfaceStyle;
  readonly floating: boolean;
}

/**
 * Undefined stands for no sheet around, so readers have to allow for it.
 */
const SheetContext = createContext<SheetFrameInfo | undefined>(undefined);
/** How the sheet around a view is shown; nothing outside of sheets. */
export const useSheetFrame = (): SheetFrameInfo | undefined => useContext(SheetContext);

const halfBlack: Color = 0x8a000000;

/** Moves a sheet in and out, follows the finger, and keeps it above the keyboard. */
export function SheetFrame({
  layer,
  children,
  surface = 'skin',
  tall = false,
  barrier = halfBlack,
  draggable,
}: FrameProps & SheetLook) {
  const panelRef = useRef<HTMLDivElement>(null);
  const barrierRef = useRef<HTMLButtonElement>(null);
  // Made once and kept through all renders, since a new one would lose the position and any
  // running animation.
  const [motion] = useState(() => new SheetMotion(layer));
  const text = useText();
  const isReduced = useReducedMotion();
  const isRightToLeft = useIsRightToLeft();
  const window = useWindowData();
  const layout = useDeviceLayout();
  const { phase } = layer;

  const { floating, area, width, maxHeight, radius } = useMemo(() => {
    // The corner where reading starts. When a fold cuts a wide window, the sheet goes to the piece
    // nearest to it, so it changes sides with the direction of the text.
    const anchor = { x: isRightToLeft ? layout.size.width : 0, y: 0 };
    return sheetPlace({ layout, surface, tall, anchor });
  }, [layout, surface, tall, isRightToLeft]);

  // Runs before the browser paints, so the panel isn't seen for a moment in the wrong place. Later
  // values are written straight to the elements, without rendering React for each frame.
  useLayoutEffect(() => {
    const { openness } = motion;
    const paint = () => {
      const panel = panelRef.current!.style;
      // At 0.9 a docked panel is moved down by 10% of its height, while a floating one has opacity
      // 0.9 and scale 0.996. With reduced motion both only fade. The empty strings clear what
      // another mode left behind, as when the window grows and a docked sheet begins to float.
      const value = openness.value;
      barrierRef.current!.style.opacity = `${value}`;
      panel.opacity = floating || isReduced ? `${value}` : '';
      panel.scale = floating && !isReduced ? `${0.96 + 0.04 * value}` : '';
      panel.translate = floating || isReduced ? '' : `0 ${(1 - value) * 100}%`;
    };
    paint();
    return openness.listen(paint);
  }, [motion, floating, isReduced]);

  // Only coming and leaving start an animation; a settled phase changes nothing.
  useEffect(() => motion.follow(phase), [motion, phase]);

  // An explicit choice wins, false included; otherwise only docked sheets can be pulled.
  const canDrag = draggable ?? !floating;
  // The cleanup matters when dragging ends while the sheet is open: a sheet left half pulled is
  // then released and springs back.
  useEffect(() => {
    if (canDrag) return dragSheet(panelRef.current!, motion);
  }, [motion, canDrag]);

  useStandOnKeyboard(panelRef, window.keyboardHeight);
  const labelId = useHeadingLabel(panelRef);

  // The area already keeps the keyboard's height free below the panel. Content that saw it too
  // would make room for it twice.
  const inner = useMemo(() => ({ ...window, keyboardHeight: 0 }), [window]);
  // The fresh values from the inner window replace those of the outer layout, and the posture
  // override is put back last so that they can't displace it.
  const innerLayout = useMemo(
    () => ({ ...layout, ...deviceLayoutFrom(inner), postureOverride: layout.postureOverride }),
    [layout, inner],
  );
  const info = useMemo(() => ({ surface, floating }), [surface, floating]);

  // The frame is marked as closed only when it leaves for good. A dismissed sheet that can still
  // return isn't, as a finger may yet catch it.
  return (
    <div
      className={styles.frame}
      role="dialog"
      aria-modal="true"
      aria-labelledby={labelId}
      data-closed={(phase === 'leaving' && !layer.canReturn) || undefined}
      data-bright={barrier === 0 || undefined}
    >
      {/* A keyboard has Escape. By touch, a screen reader finds the way out here. */}
      <button
        ref={barrierRef}
        type="button"
        tabIndex={-1}
        aria-label={text('closeAction')}
        className={styles.barrier}
        style={{ background: cssColor(barrier) }}
        data-testid="sheet-barrier"
        onClick={() => layer.dismiss()}
      />
      <div
        className={styles.area}
        data-floating={floating || undefined}
        style={{
          left: area.left,
          top: area.top,
          width: area.right - area.left,
          height: area.bottom - area.top,
          paddingBlock: `${window.padding.top}px ${window.keyboardHeight}px`,
        }}
      >
        <div
          ref={panelRef}
          className={styles.panel}
          style={{ width, maxHeight, '--radius': `${radius}px` } as CSSProperties}
        >
          <SheetContext value={info}>
            <WindowScope window={inner}>
              <DeviceLayoutScope value={innerLayout}>{children}</DeviceLayoutScope>
            </WindowScope>
          </SheetContext>
        </div>
      </div>
    </div>
  );
}

/** When the keyboard comes or goes the sheet glides to its new place, its field in view. */
function useStandOnKeyboard(
  panelRef: { readonly current: HTMLElement | null },
  keyboardHeight: number,
): void {
  const before = useRef({ keyboardHeight, top: 0 });
  // Has no dependency list on purpose: the place is noted after each render, so that it is up to
  // date when the keyboard next changes.
  useLayoutEffect(() => {
    const panel = panelRef.current!;
    // The layout position, which transforms don't alter, so a drag or a running glide doesn't
    // falsify it.
    const top = panel.offsetTop;
    const last = before.current;
    // Stored before the early returns; otherwise the next change would be measured from an old
    // place.
    before.current = { keyboardHeight, top };
    if (last.keyboardHeight === keyboardHeight) return;
    const focused = document.activeElement;
    if (focused && panel.contains(focused)) focused.scrollIntoView({ block: 'nearest' });
    if (prefersReducedMotion() || last.top === top) return;
    // If the top went from 500 to 200, the panel starts 300 pixels below its new place and glides
    // up. This animates transform, while the openness is painted through translate and scale, so
    // neither overwrites the other.
    panel.animate([{ transform: `translateY(${last.top - top}px)` }, { transform: 'none' }], {
      duration: 240,
      easing: arrive.css,
    });
  });
}
