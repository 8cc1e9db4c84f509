import { type CSSProperties, type ReactNode, useLayoutEffect, useRef } from 'react';
import { fontsArrived } from '../text/app-fonts.ts';
import { classNames } from './class-names.ts';
import styles from './fitted-text.module.css';

interface FittedTextProps {
  /** More than one line may be filled before the letters shrink. */
  readonly lines?: number;
  readonly className?: string;
  readonly style?: CSSProperties;
  readonly children: ReactNode;
}

const smallest = 0.4;

/** Shrinks the letters until the text fits its lines; never makes them larger. */
function shrinkToBox(box: HTMLElement, text: HTMLElement, lines: number): void {
  text.style.fontSize = '';
  if (lines === 1) {
    // The space between letters doesn't shrink with them, so that one step may not be enough.
    for (let share = 1, step = 0; step < 3; step++) {
      const fit = box.clientWidth / text.scrollWidth;
      if (!(fit > 0 && fit < 1)) return;
      share = Math.max(smallest, share * fit * 0.995);
      text.style.fontSize = `${share}em`;
    }
    return;
  }
  const lineHeight = () => Number.parseFloat(getComputedStyle(text).lineHeight);
  const fits = () =>
    text.scrollHeight <= lineHeight() * lines + 1 && text.scrollWidth <= box.clientWidth + 1;
  for (let share = 1; !fits() && share > smallest; share -= 0.05)
    text.style.fontSize = `${share}em`;
}

/** A text that must not be cut: it is scaled down when its place is too small. */
export function FittedText({ lines = 1, className, style, children }: FittedTextProps) {
  const box = useRef<HTMLSpanElement>(null);
  const text = useRef<HTMLSpanElement>(null);
  const look = `${className} ${JSON.stringify(style)}`;
  // biome-ignore lint/correctness/useExhaustiveDependencies: other words or letters fit otherwise
  useLayoutEffect(() => {
    const measure = () => shrinkToBox(box.current!, text.current!, lines);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(box.current!);
    const stopListening = fontsArrived.listen(measure);
    return () => {
      observer.disconnect();
      stopListening();
    };
  }, [children, lines, look]);
  return (
    <span ref={box} className={classNames(styles.box, className)} style={style}>
      <span ref={text} className={lines === 1 ? styles.text : styles.lines}>
        {children}
      </span>
    </span>
  );
}
