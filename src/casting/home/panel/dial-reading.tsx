import { useEffect, useState } from 'react';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { useText } from '#l10n/use-text.tsx';
import { doubleHourOfBranch } from '#l10n/words/calendar-names.ts';
import { hexagramForLines, linesOfTrigrams } from '#signs/tables/hexagram-lines.ts';
import { hexagramFullName } from '#signs/tables/hexagram-names.ts';
import { useType } from '#ui/controls/use-type.ts';
import { useFollowed } from '#ui/motion/use-followed.ts';
import { HexagramLinesGlyph } from '../../painters/hexagram-lines-glyph.tsx';
import { dialInputsFromReading, dialSlotIndex, readRings } from '../plate/dial-values.ts';
import { useHome } from './home-context.ts';
import styles from './today-column.module.css';

/** What the plate would cast where it stands now. */
export function DialReading() {
  const { dial } = useHome().core;
  const text = useText();
  const type = useType();
  const [{ upper, lower, moving, slot }, setReading] = useState(() => readingOf(dial));
  useEffect(
    () =>
      dial.listen(() => {
        const next = readingOf(dial);
        setReading((before) => (isSame(before, next) ? before : next));
      }),
    [dial],
  );
  const charge = useFollowed<HTMLSpanElement>([dial], ({ style }) => {
    style.scale = `${dial.shownProgress * dial.chargeVisibility.value} 1`;
  });
  const lines = linesOfTrigrams(upper, lower);
  return (
    <div className={styles.reading} data-testid="home-wide-dial-point">
      <div className={styles.readingRow}>
        <HexagramLinesGlyph lines={lines} marked={[moving]} width={48} height={44} thickness={4} />
        <div className={styles.readingText}>
          <span className={styles.slot} style={type.plain(12)}>
            {doubleHourOfBranch(text, slot)}
          </span>
          <span className={styles.hexagram} style={type.display(21, { height: 1.3 })}>
            {hexagramFullName(contentLanguageOf(type.language), hexagramForLines(lines))}
          </span>
          <span className={styles.hint} style={type.plain(12.5)}>
            {text('ringDialTurnHint')}
          </span>
        </div>
      </div>
      <div className={styles.progress} data-testid="home-wide-dial-progress">
        <span ref={charge} />
      </div>
    </div>
  );
}

type Dial = ReturnType<typeof useHome>['core']['dial'];

const readingOf = ({ shownAngles }: Dial) => ({
  ...dialInputsFromReading(readRings(shownAngles)),
  slot: dialSlotIndex(shownAngles),
});

type Reading = ReturnType<typeof readingOf>;

const isSame = (a: Reading, b: Reading): boolean =>
  a.upper === b.upper && a.lower === b.lower && a.moving === b.moving && a.slot === b.slot;
