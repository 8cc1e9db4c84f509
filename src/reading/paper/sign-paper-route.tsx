/*
 * Runs the page that grows out of a tapped card and shrinks back onto it. Layout effects first put
 * the card's picture into the frame, then attach the motion to the elements, then open or close
 * according to the layer's phase; React runs them in the order written, and the later ones rely on
 * the earlier. The page's content is mounted separately, once there is time for it, and only then
 * is its writing shown and focus moved.
 */
import { startTransition, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { signCardPlace } from '#services/sign-paper.ts';
import { useServices } from '#services/use-services.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { afterNextFrame } from '#ui/motion/frame-loop.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { focusStart } from '#ui/pages/focus.ts';
import type { FrameProps } from '#ui/pages/layer-stack.ts';
import { usePanelColors } from '#ui/skin/use-skin.ts';
import { cardSize } from '../card/viewer/full-sign-layout.ts';
import { PaperMotionScope } from './paper-layer.tsx';
import { PaperMotion } from './paper-motion.ts';
import styles from './sign-paper-route.module.css';

interface SignPaperRouteProps extends FrameProps {
  readonly signId: string;
  /** The card as it was when it was tapped. */
  readonly picture: HTMLCanvasElement;
}

/** Unfolds the card of a sign into the page, and folds the page back onto the card. */
export function SignPaperRoute({ layer, signId, picture, children }: SignPaperRouteProps) {
  const { sound } = useServices();
  const colors = usePanelColors();
  const frame = useRef<HTMLElement>(null);
  const ground = useRef<HTMLDivElement>(null);
  const page = useRef<HTMLDivElement>(null);
  // The initializer runs once, so the same motion lasts through every render and can turn from
  // opening to closing midway.
  const [motion] = useState(() => new PaperMotion(() => sound.lightHaptic()));
  const { phase } = layer;
  const isLeaving = phase === 'leaving';
  const { size } = useWindowData();

  // The canvas was made outside React, so it is styled, added and removed by hand. It must be in
  // the frame before the motion is attached to it as the face.
  useLayoutEffect(() => {
    picture.className = styles.face!;
    picture.style.inlineSize = `${cardSize.width}px`;
    picture.style.blockSize = `${cardSize.height}px`;
    frame.current!.append(picture);
    return () => picture.remove();
  }, [picture]);
  // Runs again when the panel colours change, so that the motion gets the new ones.
  useLayoutEffect(() => {
    motion.attach(
      { frame: frame.current!, ground: ground.current!, page: page.current!, face: picture },
      { paper: colors.surface, isDark: colors.dark },
    );
  }, [motion, picture, colors]);

  useLayoutEffect(() => {
    // Looked up at each turn of direction, because the card may have moved since it was tapped.
    const card = signCardPlace(signId);
    motion.moveCard(card);
    // The layer hears of the end only when the motion reports that it arrived: gone() after
    // closing, settle() after opening.
    if (isLeaving) void motion.close(card).then((arrived) => arrived && layer.gone());
    else void motion.open(card).then((arrived) => arrived && layer.settle());
  }, [motion, layer, isLeaving, signId]);
  const hasPage = usePageInSpareTime();
  useEffect(() => {
    if (!hasPage) return;
    motion.showWriting();
    // Reading begins on the page, and not on what stood there before it.
    if (!page.current!.contains(document.activeElement)) focusStart(page.current!);
  }, [motion, hasPage]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the card stands elsewhere then
  useEffect(() => motion.moveCard(signCardPlace(signId)), [motion, signId, size]);
  // Disposal has an effect of its own, so that a change of colours, size or phase does not end the
  // motion.
  useEffect(() => () => motion.dispose(), [motion]);

  return (
    <main
      ref={frame}
      className={styles.frame}
      onPointerDownCapture={(event) => {
        // While the page is leaving, a touch calls it back instead of reaching what lies under the
        // finger; the capture phase sees it before the children do. At other times it passes
        // through.
        if (!isLeaving) return;
        event.stopPropagation();
        layer.comeBack();
      }}
    >
      <div ref={ground} className={styles.ground} data-testid="paper-sign-card" />
      <div ref={page} className={styles.page}>
        <PaperMotionScope value={motion}>{hasPage && children}</PaperMotionScope>
      </div>
    </main>
  );
}

/** The card moves at once, and the long page is built between its frames. */
function usePageInSpareTime(): boolean {
  // With reduced motion the content is there from the first render, as there is no unfolding to
  // keep smooth.
  const [hasPage, setPage] = useState(prefersReducedMotion);
  // A transition lets React break up the long render, so frames of the unfolding can come between
  // its parts. What afterNextFrame returns goes to React as the effect's cleanup.
  useEffect(() => afterNextFrame(() => startTransition(() => setPage(true))), []);
  return hasPage;
}
