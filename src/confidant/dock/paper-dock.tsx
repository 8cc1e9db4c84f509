import { type CSSProperties, type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react';
import { clamp } from '#base/numbers.ts';
import { useText } from '#l10n/use-text.tsx';
import { classNames } from '#ui/controls/class-names.ts';
import { bottomSafeGap } from '#ui/layout/device-layout.ts';
import { useHasLayoutOverride, useTabBarMetrics } from '#ui/layout/use-device-layout.tsx';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { liftToasts } from '#ui/sheets/toast.ts';
import { isGlassSmooth } from '#ui/texture/frosted-glass.ts';
import { useValue } from '#ui/use-value.ts';
import { DockEdge } from '../ink/dock-lines.tsx';
import type { DockMotion } from './dock-motion.ts';
import { DockSeal } from './dock-seal.tsx';
import styles from './paper-dock.module.css';
import { PhotoButton } from './photo-button.tsx';
import type { QuestionField } from './question-field.ts';
import { goOnWriting, QuestionLine } from './question-line.tsx';

export interface PaperDockProps {
  readonly field: QuestionField;
  readonly motion: DockMotion;
  /** Stands in the empty field. */
  readonly hint: string;
  /** Nothing else is on its way. */
  readonly canSend: boolean;
  readonly hasRoomForPhotos: boolean;
  /** The photos of the question. */
  readonly photos: ReactNode;
  /** Says why nobody can ask now; stands there in place of all else. */
  readonly notice: ReactNode;
  /** Gives whether there are more photos now. */
  readonly onPhoto: () => Promise<boolean>;
  readonly onSend: () => void;
  readonly onFocus: () => void;
}

/** Where questions are written, at the foot of the paper: a bar that opens for typing. */
export function PaperDock(props: PaperDockProps) {
  const { field, motion, hint, canSend, photos, notice } = props;
  const text = useText();
  const slot = useRef<HTMLDivElement>(null);
  const panel = useRef<HTMLElement>(null);
  const isSmooth = useValue(isGlassSmooth);
  const { style, barHeight, chipHeight } = useDockSizes();
  useLayoutEffect(() => motion.attach(panel.current!, barHeight), [motion, barHeight]);
  useLayoutEffect(
    () =>
      motion.shrink.listen(() => {
        if (motion.shrink.value > 0) measurePill(panel.current!, chipHeight);
      }),
    [motion, chipHeight],
  );
  useToastsAbove(slot);
  async function addPhotos(): Promise<void> {
    const hasMore = await props.onPhoto();
    const area = panel.current?.querySelector('textarea');
    // They are only seen in the open dock.
    if (hasMore && area) goOnWriting(area, field);
  }
  return (
    <div ref={slot} className={styles.slot} style={style} data-testid="paper-dock-slot">
      <section
        ref={panel}
        className={classNames(styles.panel, !isSmooth && styles.plain)}
        aria-label={text('askAction')}
        // The field keeps the focus, and the phone its keyboard, whatever else is touched here.
        onMouseDown={(event) => {
          if (!(event.target instanceof HTMLTextAreaElement)) event.preventDefault();
        }}
        data-testid="paper-dock"
      >
        <DockEdge />
        {notice ? (
          <div className={styles.notice}>{notice}</div>
        ) : (
          <>
            <div className={styles.above} data-testid="paper-dock-panel">
              {photos}
            </div>
            <div className={styles.row}>
              <PhotoButton
                isDimmed={!props.hasRoomForPhotos || !canSend}
                onTap={() => void addPhotos()}
              />
              <QuestionLine {...{ field, motion, hint, canSend }} onFocus={props.onFocus} />
              <DockSeal field={field} canSend={canSend} onSend={props.onSend} />
            </div>
          </>
        )}
      </section>
    </div>
  );
}

const headerHeight = 44;

/** Of a low window, the open dock leaves a third to the paper, and that below its header. */
function useDockSizes() {
  const { barHeight, chipHeight } = useTabBarMetrics();
  const { size, padding, keyboardHeight } = useWindowData();
  const isInPane = useHasLayoutOverride();
  // It may be up for a sheet that lies over the paper.
  const { onTop } = useMotionSettings();
  const keyboard = onTop ? keyboardHeight : 0;
  const visible = size.height - keyboard;
  const header = isInPane ? 0 : padding.top + headerHeight;
  const head = clamp(visible / 12, 10, 32);
  const gap = isInPane ? padding.bottom + 8 : bottomSafeGap(padding.bottom);
  const style = {
    '--bar': `${barHeight}px`,
    '--seal-size': `${chipHeight}px`,
    '--margin': `${Math.max(8, (62 - barHeight) / 2 + 22)}px`,
    '--gap': `${gap}px`,
    '--under': `${Math.max(0, padding.bottom - keyboard)}px`,
    '--over': `${keyboard}px`,
    '--side': `${isInPane ? 0 : 8}px`,
    // A pane would cut the shadow off at its sides.
    '--spread': `${isInPane ? -14 : 0}px`,
    '--head': `${head}px`,
    '--tallest': `${(visible * 2) / 3 - header}px`,
  } as CSSProperties;
  return { style, barHeight, chipHeight };
}

/** As wide as its words need, once the bar is narrow. */
function measurePill(panel: HTMLElement, sealSize: number): void {
  const words = panel.querySelector('[data-dock-words]');
  if (!words) return;
  const range = document.createRange();
  range.selectNodeContents(words);
  const needed = 44 + range.getBoundingClientRect().width + 12 + sealSize + 12 + 2;
  const widest = Math.max(120, 0.72 * innerWidth);
  panel.style.setProperty('--pill', `${clamp(needed, 120, widest)}px`);
}

/** What is said in passing stands above the dock. */
function useToastsAbove(slot: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    let stop: (() => void) | undefined;
    const observer = new ResizeObserver(() => {
      stop?.();
      stop = liftToasts(slot.current!.offsetHeight + 12);
    });
    observer.observe(slot.current!);
    return () => {
      observer.disconnect();
      stop?.();
    };
  }, [slot]);
}
