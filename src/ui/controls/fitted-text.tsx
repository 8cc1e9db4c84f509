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

/** Half the height of a capital, by which smaller letters are raised to the middle of their line. */
const halfCapital = 0.35;

function setShare(text: HTMLElement, share: number): void {
  text.style.fontSize = `${share}em`;
  text.style.verticalAlign = `${(1 / share - 1) * halfCapital}em`;
}

/** The space between letters doesn't shrink with them, so that one step may not be enough. */
function shrinkToWidth(box: HTMLElement, text: HTMLElement): void {
  for (let share = 1, step = 0; step < 12; step++) {
    const fit = box.clientWidth / text.scrollWidth;
    if (!(fit > 0 && fit < 1)) return;
    share *= fit * 0.995;
    setShare(text, share);
  }
}

function shrinkToLines(box: HTMLElement, text: HTMLElement, lines: number): void {
  const lineHeight = () => {
    text.style.whiteSpace = 'nowrap';
    const height = text.offsetHeight;
    text.style.whiteSpace = '';
    return height;
  };
  const fits = () =>
    text.scrollHeight <= lineHeight() * lines + 1 && text.scrollWidth <= box.clientWidth + 1;
  for (let percent = 95; !fits() && percent > 0; percent -= 5) text.style.fontSize = `${percent}%`;
}

/** Shrinks the letters until the text fits its lines; never makes them larger. */
function shrinkToBox(box: HTMLElement, text: HTMLElement, lines: number): void {
  text.style.fontSize = '';
  text.style.verticalAlign = '';
  if (box.clientWidth === 0) return;
  if (lines === 1) shrinkToWidth(box, text);
  else shrinkToLines(box, text, lines);
}

/** A text that must not be cut: it is scaled down when its place is too small. */
export function FittedText({ lines = 1, className, style, children }: FittedTextProps) {
  const box = useRef<HTMLSpanElement>(null);
  const text = useRef<HTMLSpanElement>(null);
  const measured = useRef('');
  useLayoutEffect(() => {
    // To ask for a size costs a layout of the whole page.
    const look = [lines, className, JSON.stringify(style), text.current!.textContent].join('|');
    if (look === measured.current) return;
    measured.current = look;
    shrinkToBox(box.current!, text.current!, lines);
  });
  useLayoutEffect(() => {
    const measure = () => shrinkToBox(box.current!, text.current!, lines);
    const observer = new ResizeObserver(measure);
    observer.observe(box.current!);
    const stopListening = fontsArrived.listen(measure);
    return () => {
      observer.disconnect();
      stopListening();
    };
  }, [lines]);
  return (
    <span ref={box} className={classNames(styles.box, className)} style={style}>
      <span ref={text} className={lines === 1 ? styles.text : styles.lines}>
        {children}
      </span>
    </span>
  );
}
