/*
 * Lists the six lines of a hexagram from the top down, each as a row that unfolds to its statement
 * and a link to the source. Line numbers count from the bottom, as in the tables, and are turned
 * into an index only where the array of lines is read. Each row keeps its own open state, so
 * several can be open together. The texts come from sets that may not be there yet, and the rows
 * render without them until then.
 */
import { useState } from 'react';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { useText } from '#l10n/use-text.tsx';
import { useTextSet } from '#l10n/use-text-set.ts';
import { openClassicsReader } from '#services/classics-reader.ts';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { hexagramCharacterOrReading } from '#signs/tables/hexagram-meanings.ts';
import type { HexagramEntry } from '#signs/tables/hexagrams.ts';
import { lineRoleGloss, lineStatementText } from '#signs/tables/line-statements.ts';
import { linePlaceName, lineTitleInSource } from '#signs/words/line-title.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { LineBar } from '#ui/icons/line-bar.tsx';
import styles from './line-rows.module.css';

/**
 * Numbers and not indexes: they also serve as keys, in the test ids and in the address of the
 * source.
 */
const fromTop = [6, 5, 4, 3, 2, 1];

/**
 * The numbers in lit count from 1 at the bottom, like the rows' own.
 */
interface LineRowsProps {
  readonly hexagram: HexagramEntry;
  /** Lines that light up, by number. */
  readonly lit: readonly number[];
}

/** The six places of a hexagram, the top one first; each opens to the old words on its line. */
export function LineRows({ hexagram, lit }: LineRowsProps) {
  const lines = hexagramLines(hexagram.number);
  // The list is marked as reversed, so its numbering runs from 6 to 1 and matches the lines. An
  // unlit row gets undefined rather than false, which leaves the attribute out; data-lit="false"
  // would still match a bare attribute selector.
  return (
    <ol className={styles.rows} reversed>
      {fromTop.map((line) => (
        <li key={line} data-lit={lit.includes(line) || undefined}>
          <LineRow {...{ hexagram, line }} isYang={lines[line - 1]!} />
        </li>
      ))}
    </ol>
  );
}

/**
 * Shared by the row and its statement, which needs isYang as well, for the title of the line.
 */
interface LineRowProps {
  readonly hexagram: HexagramEntry;
  readonly line: number;
  readonly isYang: boolean;
}

function LineRow({ hexagram, line, isYang }: LineRowProps) {
  const text = useText();
  const type = useType();
  const [isOpen, setOpen] = useState(false);
  // While the set is missing, an empty one stands in, so the row can be drawn and tapped before
  // its keyword and gloss arrive.
  const positions = useTextSet('positions');
  const { keyword, gloss } = lineRoleGloss(positions ?? {}, line);
  // The statement is mounted even while the row is closed, which leaves the folding to the style
  // sheet. For that reason the closed part is inert: without it, the hidden link to the source
  // could still be reached with the keyboard or a screen reader.
  return (
    <>
      <Pressable
        className={styles.row}
        radius={6}
        press={{ scale: 1, opacity: 0.7 }}
        aria-expanded={isOpen}
        testId={`hex-detail-yao-${line}`}
        onTap={() => setOpen(!isOpen)}
      >
        <span className={styles.line}>
          <span className={styles.name} style={type.serif(13, { em: 0.06 })}>
            {linePlaceName(text, line)}
          </span>
          <LineBar isYang={isYang} width={32} thickness={4} />
          <span className={styles.words}>
            <span className={styles.keyword} style={type.serif(15)}>
              {keyword}
            </span>{' '}
            <span className={styles.gloss} style={type.plain(13, { height: 1.45, em: 0.02 })}>
              {gloss}
            </span>
          </span>
        </span>
        <RowChevron isOpen={isOpen} />
      </Pressable>
      <div className={styles.fold} data-open={isOpen || undefined} inert={!isOpen}>
        <div>
          <Statement {...{ hexagram, line, isYang }} />
        </div>
      </div>
    </>
  );
}

/** What the old book says of the line. */
function Statement({ hexagram, line, isYang }: LineRowProps) {
  const text = useText();
  const type = useType();
  const statements = useTextSet('lines');
  // Empty until the set is there; the source line and the link below don't wait for it.
  const words = statements ? lineStatementText(statements, hexagram, line) : '';
  const lineName = lineTitleInSource(text, line, isYang);
  return (
    <blockquote className={styles.statement}>
      <p style={type.serif(15, { height: 1.8, em: 0.06 })}>
        <ChineseNames>{words}</ChineseNames>
      </p>
      <footer style={type.plain(11.5)}>
        <ChineseNames>
          {text('hexagramLineStatementSource', {
            hexagramName: hexagramCharacterOrReading(text, hexagram),
            lineName,
          })}
        </ChineseNames>
      </footer>
      <Pressable
        className={styles.source}
        style={type.plain(13)}
        testId={`hex-detail-yao-${line}-source`}
        onTap={() =>
          void openClassicsReader(`zhouyi.hex.${hexagram.number}.yao.${line}`, hexagram.name)
        }
      >
        {text('readSourceAction')} <RowChevron />
      </Pressable>
    </blockquote>
  );
}
