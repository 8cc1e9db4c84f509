import { Fragment } from 'react';
import styles from './sentences.module.css';

/** A title of several sentences, whose lines rather end with one than inside it. */
export function Sentences({ children }: { readonly children: string }) {
  const sentences = children.split(/(?<=[?!.]) /);
  if (sentences.length === 1) return children;
  return sentences.map((sentence, place) => (
    <Fragment key={sentence}>
      {place > 0 && ' '}
      <span className={styles.sentence}>{sentence}</span>
    </Fragment>
  ));
}
