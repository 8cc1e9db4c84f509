/*
 * Puts a layer's page into a panel that slides over the page below, with a scrim that dismisses it
 * when tapped. One DrawerMotion per mounted frame holds the position; the frame feeds it window
 * size, layer phase and finger, and the followers write its values to the styles of scrim and
 * panel. The children reach the same object through context, so header and text act on the drawer
 * that surrounds them.
 */
import { createContext, useContext, useEffect, useLayoutEffect, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { followHand } from '#ui/gestures/follow-hand.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { easeInOut } from '#ui/motion/curves.ts';
import { useFollowed } from '#ui/motion/use-followed.ts';
import { useHeadingLabel } from '#ui/pages/heading-label.ts';
import type { FrameProps } from '#ui/pages/layer-stack.ts';
import { useColumnChoice } from '../vertical/use-column-choice.ts';
import styles from './drawer.module.css';
import { DrawerMotion } from './drawer-motion.ts';

const MotionContext = createContext<DrawerMotion | undefined>(undefined);

/**
 * Must be called below DrawerFrame: the assertion hides the undefined that the context gives
 * elsewhere.
 */
export const useDrawerMotion = (): DrawerMotion => useContext(MotionContext)!;

/** Marks what moves the drawer even where the text could scroll. */
export const handleMark = 'data-drawer-handle';

/** Shows a page of columns whole, with the header and a little of what is around it. */
function usePreferredPeekHeight(): number | undefined {
  const { metrics } = useColumnChoice(true);
  // With 10 rows of pitch 30 this asks for 484 pixels, so in a window 800 high the drawer rests at
  // 316. Until there are metrics the result is undefined, and the drawer rests at 45% of the
  // height.
  return metrics && metrics.rowsPerColumn * metrics.bodyPitch + 184;
}

const radius = 26;
/**
 * The entrance runs evenly over 440 ms, so the scrim is complete after 400 of them.
 */
const scrimShare = 400 / 440;

/** Rises over the page that it came from, and leaves it in sight. */
export function DrawerFrame({ layer, children }: FrameProps) {
  const text = useText();
  const { height } = useWindowData().size;
  const preferredHeight = usePreferredPeekHeight();
  const [motion] = useState(() => new DrawerMotion(layer));
  const { phase } = layer;
  const { offset, entrance, fade } = motion;

  const scrim = useFollowed<HTMLButtonElement>([offset, entrance, fade], ({ style }) => {
    const entered = easeInOut(Math.min(1, entrance.value / scrimShare));
    // While the drawer enters, presence stays 1 and the entrance alone brings the scrim. Later,
    // sinking below the rest thins it: with a rest at 360 in a window 800 high, an offset of 580
    // leaves half.
    style.opacity = `${entered * motion.presence * fade.value}`;
  });
  const panel = useFollowed<HTMLDivElement>([offset, fade], ({ style }) => {
    // Each other value means that the panel is painted anew.
    const round = 2 * Math.round(((1 - motion.expansion) * radius) / 2);
    style.translate = `0 ${offset.value}px`;
    // The radius goes in steps of two pixels: 26 at rest, 14 at half expansion (13 rounded), 0
    // when open.
    style.borderRadius = `${round}px ${round}px 0 0`;
    style.opacity = fade.value < 1 ? `${fade.value}` : '';
  });
  const labelId = useHeadingLabel(panel);

  // Has to stand before the effect that follows the phase: the entrance starts from the height and
  // springs to the rest that are set here. Both are layout effects, so the panel is placed before
  // the first paint.
  useLayoutEffect(() => motion.resize(height, preferredHeight), [motion, height, preferredHeight]);
  useLayoutEffect(() => motion.follow(phase), [motion, phase]);
  useEffect(() => () => motion.dispose(), [motion]);
  useEffect(
    () =>
      followHand(panel.current!, {
        mayDrag: () => true,
        // Gives the finger to the text only in an open drawer and away from the handle; otherwise
        // undefined, and the pull moves the drawer.
        scroller: ({ target }) =>
          motion.isOpen && !target.closest(`[${handleMark}]`)
            ? (motion.text ?? undefined)
            : undefined,
        pulled: motion,
      }),
    [motion, panel],
  );
  return (
    <div className={styles.frame} data-leaving={phase === 'leaving' || undefined}>
      <button
        ref={scrim}
        type="button"
        className={styles.scrim}
        aria-label={text('closeAction')}
        tabIndex={-1}
        data-testid="classics-drawer-scrim"
        onClick={() => layer.dismiss()}
      />
      <div
        ref={panel}
        role="dialog"
        aria-modal="true"
        aria-labelledby={labelId}
        className={styles.panel}
        data-testid="classics-drawer"
        onFocus={({ target }) => {
          // Most of the text lies below the window then.
          const isByKey = target.matches(':focus-visible');
          // Expanding does nothing if the drawer is already open or leaving, so each focus may ask
          // for it.
          if (isByKey && motion.text?.contains(target)) void motion.expand();
        }}
      >
        <MotionContext value={motion}>{children}</MotionContext>
      </div>
    </div>
  );
}
