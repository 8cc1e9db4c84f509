import { useEffect, useState } from 'react';
import { withPieces } from '#l10n/rich-text.tsx';
import { useText } from '#l10n/use-text.tsx';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import styles from './chrome.module.css';

interface SignHintRowProps {
  readonly showsBack: boolean;
  readonly hasPhotos: boolean;
  /** In place of the hint: where signs that are kept can be found. */
  readonly keepHintShown: boolean;
  /** Nothing is under way, so that there is time for a second hint. */
  readonly idle: boolean;
}

const alternateMs = 4000;

/** Which side of the card is up, and what a touch does. */
export function SignHintRow({ showsBack, hasPhotos, keepHintShown, idle }: SignHintRowProps) {
  const text = useText();
  const type = useType();
  const [isAlternate, setAlternate] = useState(false);
  useEffect(() => {
    if (!idle) return;
    const timer = setInterval(() => setAlternate((current) => !current), alternateMs);
    return () => {
      clearInterval(timer);
      setAlternate(false);
    };
  }, [idle]);

  const hint = isAlternate
    ? 'cardHoldThisToWash'
    : !showsBack
      ? 'cardTapToTurnOver'
      : hasPhotos
        ? 'photoTapToEnlarge'
        : 'cardTapToTurnBack';
  const hintStyle = type.plain(11.5, { em: 0.18 });
  return (
    <SwitchingContent
      identity={keepHintShown || hint}
      alignment="center center"
      slide={0}
      inMs={200}
      outMs={120}
      inTurn
      className={styles.hintBox}
    >
      {keepHintShown ? (
        <div className={styles.keepToast} data-testid="sign-fav-toast">
          <span className={styles.keepSeal}>藏</span>
          <FittedText style={type.plain(12.5, { em: 0.12, height: 1.3 })}>
            {withPieces(text('shelfFilterHint', { filterName: '\u0000' }), [
              <b key="kept">{text('shelfKeptQuoted')}</b>,
            ])}
          </FittedText>
        </div>
      ) : (
        <div className={styles.hint} data-testid="sign-hint">
          <span className={styles.dot} data-up={!showsBack || undefined} />
          <span className={styles.dot} data-up={showsBack || undefined} />
          {/* The row has one line: a letter is some 0.55 of its size wide. */}
          <span style={atMost(`${155 / text(hint).length}cqi`, hintStyle)}>{text(hint)}</span>
        </div>
      )}
    </SwitchingContent>
  );
}
