/*
 * Explains the moving lines of a sign and ends with the hexagram they lead to. The rule for the
 * number of moving lines yields a note and at most one line that counts, which is either a moving
 * one or a resting one. That choice sets the suffix in each title, and a resting line gets a
 * passage of its own ahead of the moving ones. The passages share one component, which is told the
 * hexagram whose words to show.
 */
import { Fragment } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useTextSet } from '#l10n/use-text-set.ts';
import type { SignReading } from '#signs/engine/casting-methods.ts';
import { hexagramCharacterOrTitle, hexagramOverviewText } from '#signs/tables/hexagram-meanings.ts';
import type { HexagramEntry } from '#signs/tables/hexagrams.ts';
import { lineRoleGloss, lineStatementText } from '#signs/tables/line-statements.ts';
import { localizedLineTitle } from '#signs/words/line-title.ts';
import { useType } from '#ui/controls/use-type.ts';
import { PaperLayer } from '../paper/paper-layer.tsx';
import styles from './moving-lines.module.css';
import { movingRuleFor } from './moving-rule.ts';
import { ReadingText, SectionTitle } from './paper-section.tsx';

/** The lines that move, which of them counts, and what the hexagram becomes. */
export function MovingLines({ reading }: { readonly reading: SignReading }) {
  const text = useText();
  const type = useType();
  const { movingLines, primary, changed, lines } = reading;
  // A sign without change shows nothing here. This comes after the hooks, which have to run in the
  // same order on every render, and it lets the code below rely on a changed hexagram.
  if (!changed || movingLines.length === 0) return null;

  const { note, mainLine, quietLine } = movingRuleFor(text, reading);
  // Also right for the quiet line: it does not move, so it is the same in the cast hexagram and in
  // the changed one.
  const titleOf = (line: number) => localizedLineTitle(text, line, lines[line - 1]!);
  const suffixOf = (line: number): string => {
    if (quietLine) return text('hexagramAlsoConsiderSuffix');
    if (!mainLine) return '';
    return text(line === mainLine ? 'hexagramPrimarySuffix' : 'hexagramSecondarySuffix');
  };
  return (
    <PaperLayer kind="block">
      <section>
        {note && (
          <p
            className={styles.rule}
            style={type.plain(12, { height: 1.5, em: 0.04 })}
            data-testid="deep-rule"
          >
            {text('movingRuleCitation', { ruleText: note })}
          </p>
        )}
        {quietLine && (
          <>
            <SectionTitle>
              {text('movingRuleQuietLineFocus', { lineText: titleOf(quietLine) })}
            </SectionTitle>
            <LineReading hexagram={changed} line={quietLine} />
          </>
        )}
        {movingLines.map((line) => (
          <Fragment key={line}>
            <SectionTitle>
              {text('cardChangingLine', { line: titleOf(line) }) + suffixOf(line)}
            </SectionTitle>
            <LineReading hexagram={primary} line={line} />
          </Fragment>
        ))}
        <SectionTitle>
          {text('cardRelatingHexagram', { hexagram: hexagramCharacterOrTitle(text, changed) })}
        </SectionTitle>
        <ReadingText>{hexagramOverviewText(text, changed)}</ReadingText>
      </section>
    </PaperLayer>
  );
}

interface LineReadingProps {
  readonly hexagram: HexagramEntry;
  readonly line: number;
}

/** The old words of a line, and below them what its place means. */
function LineReading({ hexagram, line }: LineReadingProps) {
  const text = useText();
  const type = useType();
  const statements = useTextSet('lines');
  const positions = useTextSet('positions');
  // Both text sets have to be there; until then the title above stands alone.
  if (!statements || !positions) return null;
  const { keyword, gloss } = lineRoleGloss(positions, line);
  return (
    <>
      <ReadingText>{lineStatementText(statements, hexagram, line)}</ReadingText>
      <p className={styles.role} style={type.plain(13, { height: 1.6 })}>
        {text('labelValuePair', { label: keyword, value: gloss })}
      </p>
    </>
  );
}
