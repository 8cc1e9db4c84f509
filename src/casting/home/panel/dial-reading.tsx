/*
 * Shows the hexagram, its moving line and the hour for the angle at which the dial stands, with a
 * bar for its charge. The dial is listened to in two ways: the reading goes through React state
 * and redraws the words, while the bar is written straight to its element. That keeps a turning
 * dial from rendering the component for each small move.
 */
import { useEffect, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { linesOfTrigrams } from '#signs/tables/hexagram-lines.ts';
import { useType } from '#ui/controls/use-type.ts';
import { HexagramLinesGlyph } from '#ui/icons/hexagram-lines-glyph.tsx';
import { useFollowed } from '#ui/motion/use-followed.ts';
import {
  dialReadingAt,
  dialReadingTexts,
  type DialReading as Reading,
} from '../plate/dial-reading.ts';
import { useHome } from './home-context.ts';
import styles from './today-column.module.css';

/** What the plate would cast where it stands now. */
export function DialReading() {
  const { dial } = useHome().core;
  const text = useText();
  const type = useType();
  const [reading, setReading] = useState(() => dialReadingAt(dial.shownRadians));
  useEffect(
    () =>
      dial.listen(() => {
        const next = dialReadingAt(dial.shownRadians);
        // Handing back the earlier object lets React skip the render while the dial moves within
        // one reading.
        setReading((before) => (isSame(before, next) ? before : next));
      }),
    [dial],
  );
  // The bar's width is progress times visibility: half charged and 0.8 visible gives a scale of
  // 0.4. At zero of either, nothing of it shows.
  const charge = useFollowed<HTMLSpanElement>([dial], ({ style }) => {
    style.scale = `${dial.shownProgress * dial.chargeVisibility.value} 1`;
  });
  const lines = linesOfTrigrams(reading.upper, reading.lower);
  const { hour, hexagram } = dialReadingTexts(text, reading);
  return (
    <div className={styles.reading} data-testid="home-wide-dial-point">
      <div className={styles.readingRow}>
        <HexagramLinesGlyph
          lines={lines}
          marked={[reading.moving]}
          width={48}
          height={44}
          thickness={4}
        />
        <div className={styles.readingText}>
          <span className={styles.slot} style={type.plain(12)}>
            {hour}
          </span>
          <span className={styles.hexagram} style={type.display(21, { height: 1.3 })}>
            {hexagram}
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

/**
 * A field that is added to the reading and drawn above must be compared here too, or its changes
 * alone won't show.
 */
const isSame = (a: Reading, b: Reading): boolean =>
  a.upper === b.upper && a.lower === b.lower && a.moving === b.moving && a.slot === b.slot;
