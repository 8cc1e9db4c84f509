import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { browserWindow } from '#platform/window.ts';
import styles from './ink-lead-in.module.css';

/** How far above the window's lower edge the light comes from: there is the field. */
const sourceHeight = 104;

/** The first paragraph of what is being written: a light passes over it and uncovers it. */
export function InkLeadIn({ children }: { readonly children: ReactNode }) {
  const box = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const { height, keyboardHeight } = browserWindow.metrics.value;
    const source =
      height - keyboardHeight - sourceHeight - box.current!.getBoundingClientRect().top;
    box.current!.style.setProperty('--source', `${Math.max(0, source)}px`);
  }, []);
  return (
    <div ref={box} className={styles.leadIn}>
      <div className={styles.written}>{children}</div>
      <span className={styles.beam} aria-hidden="true" data-testid="ask-beam">
        <span className={styles.streak} />
        <span className={styles.line} />
      </span>
    </div>
  );
}
