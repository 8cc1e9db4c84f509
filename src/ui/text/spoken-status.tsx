import { useEffect, useState } from 'react';
import styles from './for-readers.module.css';

/** What changes quickly is said once, when it has come to rest. */
const restMs = 500;

/**
 * Tells a screen reader what has changed away from the focus. It has to stand there before its text
 * comes, and outside of all that becomes `inert`.
 */
export function SpokenStatus({ children }: { readonly children: string | undefined }) {
  const [said, setSaid] = useState('');
  useEffect(() => {
    const timer = setTimeout(() => setSaid(children ?? ''), restMs);
    return () => clearTimeout(timer);
  }, [children]);
  return (
    <p role="status" className={styles.forReaders}>
      {said}
    </p>
  );
}
