/*
 * Lists the hexagrams in rows below a toggle that shows and hides them. Whether the list is open
 * and which hexagram is chosen are both kept by the volume; the rows only report taps. The marks
 * are the same as the grid's, so both views turn pale and name their hexagrams alike.
 */
import { useId } from 'react';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { useText } from '#l10n/use-text.tsx';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import { localizedHexagramImage } from '#signs/tables/hexagram-meanings.ts';
import { hexagrams, localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { KeyWalk, keyStop } from '#ui/controls/key-walk.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { type HexagramMarks, isPale, spokenHexagram } from './hexagram-marks.ts';
import styles from './volumes.module.css';

interface HexagramOrderProps {
  readonly marks: HexagramMarks;
  /**
   * While false the list has no rows, though the list element itself is there. The volume passes
   * false for its first render and true in a deferred one.
   */
  readonly isBuilt: boolean;
  /**
   * Closing sets `hidden` and leaves the rows in place, so opening again needn't build them anew.
   */
  readonly isOpen: boolean;
  readonly onToggle: () => void;
  /**
   * Unlike a tap in the grid, a single tap on a row opens the hexagram even if another was chosen
   * before.
   */
  readonly onOpen: (number: number) => void;
}

/** The hexagrams one below the other, in the order of King Wen. */
export function HexagramOrder(props: HexagramOrderProps) {
  const { marks, isBuilt, isOpen, onToggle, onOpen } = props;
  const text = useText();
  const type = useType();
  const language = contentLanguageOf(type.language);
  // Ties the toggle's `aria-controls` to the list, which is rendered even when closed or empty, so
  // that the id has an element to point to.
  const listId = useId();
  return (
    <>
      <Pressable
        className={styles.toggle}
        style={type.plain(13, { em: 0.1 })}
        aria-expanded={isOpen}
        aria-controls={listId}
        testId="atlas-order-toggle"
        onTap={onToggle}
      >
        {text('atlasKingWenSequence')}
        <RowChevron isOpen={isOpen} />
      </Pressable>
      <KeyWalk id={listId} hidden={!isOpen} label={text('atlasKingWenSequence')}>
        {(isBuilt ? hexagrams : []).map((hexagram) => {
          const { number } = hexagram;
          // Marks the row as current and makes it the key stop of the list.
          const isChosen = number === marks.chosen;
          return (
            <Pressable
              key={number}
              className={styles.row}
              aria-label={`${spokenHexagram(text, hexagram, marks)}, ${localizedHexagramImage(text, hexagram)}`}
              aria-current={isChosen || undefined}
              data-pale={isPale(marks, number) || undefined}
              press={{ scale: 1, opacity: 0.7 }}
              testId={`atlas-order-row-${number}`}
              {...keyStop(isChosen)}
              onTap={() => onOpen(number)}
            >
              <span className={styles.number} style={type.plain(12)}>
                {readsHan(type.language) ? chineseNumeral(number) : number}
              </span>
              <span className={styles.name} style={type.serif(15, { em: 0.08 })} lang="zh">
                {localizedHexagramName(language, hexagram)}
              </span>
              <span className={styles.about} style={type.plain(12.5, { height: 1.4 })}>
                {localizedHexagramImage(text, hexagram)}
              </span>
              <span className={styles.met} data-met={marks.met.get(number)} />
            </Pressable>
          );
        })}
      </KeyWalk>
    </>
  );
}
