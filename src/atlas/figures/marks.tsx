import { useText } from '#l10n/use-text.tsx';
import type { TrigramEntry } from '#signs/tables/trigrams.ts';
import { trigramImage } from '#signs/words/trigram-texts.ts';
import { useType } from '#ui/controls/use-type.ts';
import { inTextUnits } from '#ui/text/text-style.ts';
import styles from './marks.module.css';

/** A small diamond in the colour of the text beside it. */
export function GlyphDot() {
  return (
    <svg
      style={{ inlineSize: inTextUnits(5), blockSize: inTextUnits(5), flex: 'none' }}
      viewBox="0 0 5 5"
      fill="currentColor"
      aria-hidden="true"
    >
      <path d="M2.5 0 5 2.5 2.5 5 0 2.5Z" />
    </svg>
  );
}

/** 乾 ☰ Heaven. */
export function TrigramRow({ trigram }: { readonly trigram: TrigramEntry }) {
  const text = useText();
  const type = useType();
  return (
    <span className={styles.trigram}>
      <span className={styles.name} style={type.serif(15, { em: 0.14 })} lang="zh-Hans">
        {trigram.name}
      </span>
      <span className={styles.sign} style={type.serif(13)} aria-hidden="true">
        {trigram.symbol}
      </span>
      <span className={styles.image} style={type.display(12, { em: 0.14 })}>
        {trigramImage(text, trigram)}
      </span>
    </span>
  );
}

/** How far something has come, from its beginning to its end. */
export function ProgressTrack({ progress }: { readonly progress: number }) {
  const share = `${100 * Math.min(1, Math.max(0, progress))}%`;
  return (
    <div className={styles.track} aria-hidden="true">
      <div className={styles.passed} style={{ inlineSize: share }} />
      <div className={styles.knob} style={{ insetInlineStart: share }} />
    </div>
  );
}

/**
 * Two strokes beside the trigrams of a hexagram's lines, in the frame of its large picture. They
 * grow from their middles, by the share in `--joined`.
 */
export function RelationJoin() {
  return (
    <svg className={styles.join} viewBox="0 0 362 300" aria-hidden="true">
      <path d="M346 35V64" />
      <path d="M346 71V100" />
    </svg>
  );
}
