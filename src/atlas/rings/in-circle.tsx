import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { ownLettersArrived } from '#ui/text/app-fonts.ts';
import styles from './in-circle.module.css';

interface InCircleProps {
  readonly radius: number;
  /** One element for each line or paragraph. */
  readonly children: ReactNode;
}

/** How far the corners of the lines lie from the middle. */
function reachOf(block: HTMLElement): number {
  const middle = block.offsetHeight / 2;
  const reaches = (Array.from(block.children) as HTMLElement[]).map((line) => {
    const top = line.offsetTop - middle;
    const height = Math.max(Math.abs(top), Math.abs(top + line.offsetHeight));
    return Math.hypot(line.offsetWidth / 2, height);
  });
  return Math.max(1, ...reaches);
}

/** Small letters on few lines may be larger than large ones on many. */
const widths = [1.8, 2.4, 3.2, 4.4];

function shrink(block: HTMLElement, radius: number): void {
  let best = { share: 0, width: 0 };
  for (const width of widths) {
    block.style.inlineSize = `${width * radius}px`;
    const share = Math.min(1, radius / reachOf(block));
    if (share > best.share + 0.02) best = { share, width };
    if (share === 1) break;
  }
  block.style.inlineSize = `${best.width * radius}px`;
  block.style.scale = `${best.share}`;
  const { offsetHeight } = block.firstElementChild as HTMLElement;
  block.style.setProperty('--to-middle', `${(block.offsetHeight - offsetHeight) / 2}px`);
}

/** Lines in the middle of a circle, made smaller until they lie within it. */
export function InCircle({ radius, children }: InCircleProps) {
  const block = useRef<HTMLDivElement>(null);
  const madeFor = useRef('');
  const { textScale } = useWindowData();
  // Measuring is slow, and most often nothing has changed.
  useLayoutEffect(() => {
    const wanted = `${radius} ${textScale} ${block.current!.textContent}`;
    if (wanted === madeFor.current) return;
    madeFor.current = wanted;
    shrink(block.current!, radius);
  });
  useLayoutEffect(() => {
    const lines = block.current!;
    return ownLettersArrived(lines, () => shrink(lines, radius));
  }, [radius]);
  return (
    <div ref={block} className={styles.block}>
      {children}
    </div>
  );
}
