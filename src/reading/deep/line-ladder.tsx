/*
 * Draws the cast hexagram as a list of six rows, each wrapped in a highlight that waits for its
 * line number on the shared notifier. A row looks up its own line in the reading and takes its old
 * words from a text set. Every row holds the words twice: once for screen readers, and once as
 * label, bar and text for the eye.
 */
import type { ValueNotifier } from '#base/notifier.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { useTextSet } from '#l10n/use-text-set.ts';
import type { SignReading } from '#signs/engine/casting-methods.ts';
import { lineStatementText } from '#signs/tables/line-statements.ts';
import { localizedLineTitle } from '#signs/words/line-title.ts';
import { useType } from '#ui/controls/use-type.ts';
import { LineBar } from '#ui/icons/line-bar.tsx';
import { useTabBarMetrics } from '#ui/layout/use-device-layout.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import readerStyles from '#ui/text/for-readers.module.css';
import styles from './line-ladder.module.css';
import { LinePulseHighlight } from './line-pulse-highlight.tsx';

/** It ends nothing where a word follows. */
const lastStop = /[.。।]$/;

/**
 * Line numbers count from the bottom, so 6 comes first; the reversed list numbers its items down
 * from 6 to match.
 */
const fromTop = [6, 5, 4, 3, 2, 1];

interface LineLadderProps {
  readonly reading: SignReading;
  /** The line that is to light up. */
  readonly pulse: ValueNotifier<number | undefined>;
}

/** The six lines as they stand, the top one first, each with its old words. */
export function LineLadder({ reading, pulse }: LineLadderProps) {
  const { sideInset } = useTabBarMetrics();
  return (
    <ol className={styles.ladder} reversed>
      {fromTop.map((line) => (
        <li key={line} data-paper-line={line} data-testid={`deep-yao-${line}`}>
          <LinePulseHighlight line={line} pulse={pulse} bleed={sideInset}>
            <LineRow reading={reading} line={line} />
          </LinePulseHighlight>
        </li>
      ))}
    </ol>
  );
}

function LineRow({ reading, line }: { readonly reading: SignReading; readonly line: number }) {
  const text = useText();
  const type = useType();
  const statements = useTextSet('lines');
  const isYang = reading.lines[line - 1]!;
  const isMoving = reading.movingLines.includes(line);
  const title = localizedLineTitle(text, line, isYang);
  // Until the text set is there the statement is empty, and the row still shows its title and bar.
  const statement = statements ? lineStatementText(statements, reading.primary, line) : '';
  // A moving line's statement goes into a longer phrase, so one closing full stop is cut off
  // first. A resting line keeps its own.
  const words = isMoving
    ? text('cardLineChanging', { line: statement.replace(lastStop, '') })
    : statement;
  const isShort = isCjkLanguage(type.language);
  return (
    <div className={styles.row} data-moving={isMoving || undefined}>
      <span className={readerStyles.forReaders}>{joinTexts(text, [title, words])}</span>
      <span
        className={styles.label}
        style={{
          ...type.serif(12, { height: 1.2, em: isShort ? 0.1 : 0 }),
          inlineSize: isShort ? '1.875rem' : '4.5rem',
        }}
        aria-hidden="true"
      >
        {title}
      </span>
      <LineBar isYang={isYang} width={48} thickness={4} />
      <span className={styles.words} style={type.plain(14.5, { height: 1.5 })} aria-hidden="true">
        {words}
      </span>
    </div>
  );
}
