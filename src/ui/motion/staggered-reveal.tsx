/*
 * Follows an `AnimatedValue` and writes the styles straight to the DOM, so React doesn't render on
 * each frame. The linear share sets the room, the eased one the opacity.
 */
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import type { AnimatedValue } from './animated-value.ts';
import { stagedLayerOpacity, stagedLayerOpacityLinear } from './staged-layers.ts';

interface StaggeredRevealProps {
  readonly progress: AnimatedValue;
  readonly enter: number;
  readonly leave: number;
  readonly slidePixels?: number;
  readonly children: ReactNode;
}

/** Makes room for a piece, lets it fade in and takes it away again, as a view's stages go by. */
export function StaggeredReveal(props: StaggeredRevealProps) {
  const { progress, enter, leave, slidePixels = 0, children } = props;
  const ref = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const paint = () => {
      const box = ref.current!;
      const inner = box.firstElementChild as HTMLElement;
      const height = stagedLayerOpacityLinear(enter, leave, progress.value);
      const opacity = stagedLayerOpacity(enter, leave, progress.value);
      // Asking with a leave of 2 lets the slide follow the entrance alone, so the piece doesn't
      // slide again when it goes.
      const slide = enter === 1 ? slidePixels * (1 - stagedLayerOpacity(1, 2, progress.value)) : 0;
      // Below 1fr the row takes only that part of the content's height: at 0.5, half of it. The
      // inner `minHeight` of 0 lets it shrink so far.
      box.style.gridTemplateRows = `${height}fr`;
      box.style.visibility = height > 0 && opacity > 0 ? '' : 'hidden';
      box.style.overflow = height < 1 ? 'clip' : '';
      box.inert = height < 0.5 || opacity < 0.5;
      inner.style.opacity = opacity < 1 ? `${opacity}` : '';
      inner.style.translate = slide ? `0 ${slide}px` : '';
    };
    // Painted once by hand, as the listener only hears of later changes.
    paint();
    return progress.listen(paint);
  }, [progress, enter, leave, slidePixels]);
  return (
    <div ref={ref} style={{ display: 'grid' }}>
      <div style={{ minHeight: 0, minWidth: 0 }}>{children}</div>
    </div>
  );
}
