import type { CSSProperties } from 'react';
import readerStyles from '#ui/text/for-readers.module.css';
import styles from './reader.module.css';

/** A text that is written letter by letter, and read out as one. */
export function Written({ children }: { readonly children: string }) {
  return (
    <>
      <span className={readerStyles.forReaders}>{children}</span>
      <span aria-hidden="true">
        {[...children].map((letter, place) => (
          <span
            key={place}
            className={styles.letter}
            style={{ '--written': place } as CSSProperties}
          >
            {letter}
          </span>
        ))}
      </span>
    </>
  );
}
