import { type CSSProperties, type ReactNode, useRef } from 'react';
import { classNames } from './class-names.ts';
import styles from './fitted-text.module.css';
import { useFitted } from './use-fitted.ts';

interface FittedTextProps {
  /** More than one line may be filled before the letters shrink. */
  readonly lines?: number;
  /** Large letters shrink before a word breaks. */
  readonly wholeWords?: boolean;
  readonly className?: string;
  readonly style?: CSSProperties;
  readonly children: ReactNode;
}

/**
 * A text that must not be cut: it is scaled down when its place is too small. Those that stand side
 * by side belong in one `FittedFrame`.
 */
export function FittedText(props: FittedTextProps) {
  const { lines = 1, wholeWords, className, style, children } = props;
  const box = useRef<HTMLSpanElement>(null);
  const text = useRef<HTMLSpanElement>(null);
  useFitted(box, { text, lines, look: [className, JSON.stringify(style)].join('|') });
  return (
    <span ref={box} className={classNames(styles.box, className)} style={style}>
      <span
        ref={text}
        className={classNames(
          lines === 1 ? styles.text : styles.lines,
          wholeWords && styles.wholeWords,
        )}
      >
        {children}
      </span>
    </span>
  );
}
