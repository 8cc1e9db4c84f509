/*
 * Draws a stack of layers over a first page and decides for each slot whether it can be used, is
 * covered or is hidden. The host reads the stack's state and works out each slot from the layers
 * above it; the slot then sets its attributes, its activity, its skin and the focus. Contexts hand
 * the stack and the surrounding layer to the views inside, which is how a page can hold up its own
 * closing.
 */
import {
  createContext,
  memo,
  type ReactNode,
  useContext,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
} from 'react';
import { ValueNotifier } from '#base/notifier.ts';
import { browserWindow } from '#platform/window.ts';
import '../kit.css';
import { isComposingKey } from '../controls/own-key.ts';
import { ActivityScope } from '../motion/activity.tsx';
import { applySkin } from '../skin/skin-css.ts';
import { SkinScope } from '../skin/use-skin.ts';
import { useValue } from '../use-value.ts';
import { FailureBoundary } from './failure-boundary.tsx';
import { focusStart, returnFocus } from './focus.ts';
import { appBackLevels, appLayers, type Layer, type LayerStack } from './layer-stack.ts';
import styles from './layers.module.css';
import { ScreenFrame } from './screen-frame.tsx';

const StackContext = createContext<LayerStack>(appLayers);

/** The stack that the view lies in: that of its pane, or the app's. */
export const useLayers = (): LayerStack => useContext(StackContext);

/**
 * The host sets this to undefined around its first page, so a pane that lies inside a sheet
 * doesn't take that sheet for its own layer.
 */
const LayerContext = createContext<Layer | undefined>(undefined);

/** The page or sheet around the view; none on the first page. */
export const useLayer = (): Layer | undefined => useContext(LayerContext);

/** Whether Back would close the page around the view. */
export const useCanClose = (): boolean => useLayer() !== undefined;

/** Lets a page stay when Back is pressed: the question answers true to let it go. */
export function useLeaveGuard(mayLeave: () => boolean): void {
  const layer = useLayer();
  useEffect(() => {
    if (!layer) return;
    // A layer holds one question only: a second guard in the same layer takes the place of the
    // first. Pass a stable function, or it is set anew at each render.
    layer.mayLeave = mayLeave;
    return () => {
      layer.mayLeave = () => true;
    };
  }, [layer, mayLeave]);
}

interface LayerHostProps {
  readonly stack?: LayerStack;
  readonly children: ReactNode;
}

/** The first page, and over it whatever its stack has open. */
export function LayerHost({ stack = appLayers, children }: LayerHostProps) {
  const { layers, still } = useValue(stack.state);
  useEffect(() => {
    // What a pane has open goes with it.
    if (stack !== appLayers) return () => stack.closeAll();
  }, [stack]);
  // Layers on their way out don't count, so what lies below can be used as soon as the closing
  // begins. A place of -1 stands for the first page and takes in all layers.
  const above = (place: number) =>
    layers.slice(place + 1).filter((layer) => layer.phase !== 'leaving');
  // With an opaque page still coming over a sheet, the sheet is covered but not hidden, since it
  // can still be seen around the moving page; it is hidden once that page has settled.
  const stateAt = (place: number): SlotState => {
    const over = above(place);
    const covers = over.filter(({ options }) => options.opaque);
    return {
      isTop: over.length === 0,
      isCovered: covers.length > 0,
      isHidden: covers.some(({ phase }) => phase === 'settled'),
    };
  };
  return (
    <StackContext value={stack}>
      <div className={styles.host} data-still={still || undefined}>
        <LayerContext value={undefined}>
          <Slot {...stateAt(-1)}>{children}</Slot>
        </LayerContext>
        {layers.map((layer, place) => (
          <LayerSlot key={layer.id} layer={layer} phase={layer.phase} {...stateAt(place)} />
        ))}
      </div>
    </StackContext>
  );
}

/** The keys and gestures that stand for Back. Once, around everything. */
export function useBackKey(): void {
  useEffect(() => {
    const levels = appBackLevels();
    const heed = (event: KeyboardEvent) => {
      // A control that has used Escape for itself prevents the default, and then no layer closes.
      if (event.key !== 'Escape' || event.defaultPrevented || isComposingKey(event)) return;
      // `back` gives true even when the top level refuses to go, so the key counts as used then,
      // too.
      if (levels.back()) event.preventDefault();
    };
    addEventListener('keydown', heed);
    return () => removeEventListener('keydown', heed);
  }, []);
}

interface SlotState {
  readonly isTop: boolean;
  readonly isCovered: boolean;
  readonly isHidden: boolean;
}

interface SlotProps extends SlotState {
  readonly layer?: Layer;
  readonly children: ReactNode;
}

/**
 * The first page comes without a layer, and so without a skin or any moving of the focus.
 */
function Slot({ isTop, isCovered, isHidden, layer, children }: SlotProps) {
  const ref = useRef<HTMLDivElement>(null);
  const isLeaving = layer?.phase === 'leaving';
  const skin = layer?.options.skin;

  // Painted before the browser shows the slot, and again whenever the contrast setting tells of a
  // change; the listener ends with the slot or its skin.
  useLayoutEffect(() => {
    if (!skin) return;
    const paint = () => applySkin(ref.current!, skin);
    paint();
    return browserWindow.highContrast.listen(paint);
  }, [skin]);

  useLayoutEffect(() => {
    const element = ref.current;
    if (!layer || !element) return;
    // By now the same draw has taken `inert` off the page below, so its opener can take the focus
    // again.
    if (isLeaving) return returnFocus(element, layer.opener);
    // Panes come once they have been measured, and the title may be in one of them.
    queueMicrotask(() => {
      // A view inside may have taken the focus itself, and keeps it. This also runs when a layer
      // is caught on its way out.
      if (!element.contains(document.activeElement)) focusStart(element);
    });
  }, [layer, isLeaving]);

  return (
    <div
      ref={ref}
      className={styles.slot}
      data-layer
      tabIndex={layer && -1}
      inert={!isTop || (isLeaving && !layer.canReturn)}
      data-covered={isCovered || undefined}
      data-hidden={isHidden || undefined}
      data-leaving={isLeaving || undefined}
    >
      <ActivityScope
        active={!isCovered && (!layer || layer.phase === 'settled')}
        onTop={isTop && !isLeaving}
      >
        {children}
      </ActivityScope>
    </div>
  );
}

interface LayerSlotProps extends SlotState {
  readonly layer: Layer;
  /** Drawn again when it changes. */
  readonly phase: Layer['phase'];
}

/**
 * The layer object stays the same while its phase changes inside it, so memo would see no
 * difference without `phase` as a prop of its own.
 */
const LayerSlot = memo(function LayerSlot({ layer, phase: _, ...state }: LayerSlotProps) {
  const { frame: Frame, screen, content, skin } = layer.options;
  const outerSkin = useContext(SkinScope);
  // Kept for as long as the skin is the same, so that those who listen to the notifier aren't
  // handed a new one at each draw. A layer without a skin passes on the one around it.
  const ownSkin = useMemo(() => skin && new ValueNotifier(skin), [skin]);
  return (
    <SkinScope value={ownSkin ?? outerSkin}>
      <LayerContext value={layer}>
        <Slot layer={layer} {...state}>
          <Frame layer={layer}>
            <ScreenFrame screen={screen}>
              <FailureBoundary screen={screen} onClose={() => layer.dismiss()}>
                {content}
              </FailureBoundary>
            </ScreenFrame>
          </Frame>
        </Slot>
      </LayerContext>
    </SkinScope>
  );
});
