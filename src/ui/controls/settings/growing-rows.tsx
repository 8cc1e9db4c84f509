import { Children, type ReactNode, useEffect, useRef, useState } from 'react';
import styles from './settings.module.css';

/** As many as fit on a phone. */
const rowsAtOnce = 16;
/** Of a row with one line, as in the style sheet. */
const rowPixels = 52;

/** Rows are built as they come near: a long list would hold up the page that it stands on. */
export function GrowingRows({ children }: { readonly children: ReactNode }) {
  const rows = Children.toArray(children);
  const [built, setBuilt] = useState(rowsAtOnce);
  const [rowCount, setRowCount] = useState(rows.length);
  // Another list, as after each letter of a search.
  if (rowCount !== rows.length) {
    setRowCount(rows.length);
    setBuilt(rowsAtOnce);
  }
  const sentinel = useRef<HTMLDivElement>(null);
  const missing = rows.length - built;

  useEffect(() => {
    if (missing <= 0) return;
    const observer = new IntersectionObserver(([entry]) => {
      if (!entry?.isIntersecting) return;
      const wantedPixels = entry.intersectionRect.bottom - entry.boundingClientRect.top;
      setBuilt(built + Math.max(rowsAtOnce, Math.ceil(wantedPixels / rowPixels)));
    });
    observer.observe(sentinel.current!);
    return () => observer.disconnect();
  }, [built, missing]);

  return (
    <>
      {rows.slice(0, built)}
      {missing > 0 && (
        <div className={styles.unbuilt} style={{ blockSize: missing * rowPixels }}>
          <div ref={sentinel} />
        </div>
      )}
    </>
  );
}
