/*
 * Turns the document's marked text into paragraphs: a body is a list of paragraphs, and a
 * paragraph a list of runs, each drawn by its flags. Runs and paragraphs are keyed by their place.
 */
import type { CSSProperties } from 'react';
import type { KbBody, KbRun, KbParagraph as Paragraph } from '#backend/packs/knowledge-pack.ts';
import { classNames } from '#ui/controls/class-names.ts';
import { useType } from '#ui/controls/use-type.ts';
import styles from './kb-text.module.css';
import { useKbLanguage } from './kb-ways.ts';

interface KbParagraphProps {
  readonly runs: Paragraph;
  readonly style?: CSSProperties;
  readonly className?: string;
}

/** A paragraph with what is marked in it. */
export function KbParagraph({ runs, style, className }: KbParagraphProps) {
  return (
    <p className={classNames(styles.paragraph, className)} style={style} {...useKbLanguage()}>
      {runs.map((run, place) => (
        <Run key={place} {...run} />
      ))}
    </p>
  );
}

/**
 * The first flag that applies wins, so a run with both `action` and `b` is drawn as an action,
 * without `strong`. A run without flags stays bare text.
 */
function Run({ t, action, rite, ui, b }: KbRun) {
  const type = useType();
  if (action) return <span className={styles.action}>{t}</span>;
  if (rite) return <span style={{ fontFamily: type.serif(15.5).fontFamily }}>{t}</span>;
  return ui || b ? <strong>{t}</strong> : t;
}

interface KbParagraphColumnProps {
  readonly body: KbBody;
  readonly style?: CSSProperties;
}

/**
 * An empty body gives false, which React draws as nothing, so no empty column takes up room.
 */
export const KbParagraphColumn = ({ body, style }: KbParagraphColumnProps) =>
  body.length > 0 && (
    <div className={styles.column}>
      {body.map((runs, place) => (
        <KbParagraph key={place} runs={runs} style={style} />
      ))}
    </div>
  );
