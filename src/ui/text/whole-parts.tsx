import { Fragment, type ReactNode } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import styles from './whole-parts.module.css';

interface WholePartsProps {
  readonly parts: readonly string[];
  /** Stays with the last part. */
  readonly end?: ReactNode;
}

/** A text whose lines end between its parts, and inside one only if that has no line to itself. */
export function WholeParts({ parts, end }: WholePartsProps) {
  const last = parts.length - 1;
  return parts.map((part, place) => {
    const words = (
      <>
        <ChineseNames>{part}</ChineseNames>
        {place === last && end}
      </>
    );
    return (
      <Fragment key={place}>
        {place > 0 && ' '}
        {last > 0 ? <span className={styles.part}>{words}</span> : words}
      </Fragment>
    );
  });
}
