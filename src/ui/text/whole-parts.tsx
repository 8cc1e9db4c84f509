import { Fragment, type ReactNode } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { rightToLeftMark } from '#l10n/join-texts.ts';
import styles from './whole-parts.module.css';

interface WholePartsProps {
  readonly parts: readonly string[];
  /** Stays with the last part. */
  readonly end?: ReactNode;
}

/** Letters of Arabic, or the mark for lines without any. */
const startsFromRight = /^[^\p{L}]*[\u200f\p{Script=Arabic}]/u;

/** A text whose lines end between its parts, and inside one only if that has no line to itself. */
export function WholeParts({ parts, end }: WholePartsProps) {
  const last = parts.length - 1;
  // Where letters decide the direction, parts and the line around them see none of each other's.
  const mark = last > 0 && startsFromRight.test(parts[0]!) ? rightToLeftMark : '';
  return parts.map((part, place) => {
    const words = (
      <>
        {mark}
        <ChineseNames>{part}</ChineseNames>
        {place === last && end}
      </>
    );
    return (
      <Fragment key={place}>
        {place > 0 ? ' ' : mark}
        {last > 0 ? <span className={styles.part}>{words}</span> : words}
      </Fragment>
    );
  });
}
