/*
 * Draws one book as a pressable spine whose height follows from its id. The accessible name is in
 * the reader's language and includes the marks in words, while the letters on the slip stay in old
 * characters. Which book is drawn out, dimmed or the keyboard stop is decided by the caller.
 */
import { type ClassicBook, oldText, wordsFor } from '#backend/classics/classics-texts.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useContentTag, useText } from '#l10n/use-text.tsx';
import { keyStop } from '#ui/controls/key-walk.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './shelf.module.css';

interface SpineProps {
  readonly book: ClassicBook;
  readonly isRead: boolean;
  /** By an answer to the reader. */
  readonly isCited: boolean;
  readonly isDrawnOut: boolean;
  /** Another book is drawn out. */
  readonly isDimmed?: boolean;
  readonly isStop: boolean;
  readonly scale?: number;
  readonly onTap: () => void;
}

/**
 * The remainder by 4 below picks from these, so the number of entries and that divisor have to
 * change together.
 */
const heights = [330, 300, 276, 312] as const;

/** A book is as tall on every shelf. */
function spineHeightFor(id: string): number {
  // The mask keeps the hash from going negative, which would give a negative index. For "liji" it
  // runs 108, 3453, 107149, 3321724; the last leaves 0 when divided by 4, so the book is 330 tall.
  let hash = 0;
  for (let place = 0; place < id.length; place++)
    hash = (id.charCodeAt(place) + Math.imul(31, hash)) & 0x7fffffff;
  return heights[hash % 4]!;
}

/** A book as it stands on the shelf, its name letter below letter. */
export function Spine({ book, isRead, isCited, isStop, scale = 1, onTap, ...state }: SpineProps) {
  const text = useText();
  const type = useType();
  const languageTag = useContentTag();
  // A mark that does not apply leaves false in the list.
  const name = [
    wordsFor(book.title, languageTag),
    isCited && text('classicsCitedInAnswers'),
    isRead && text('libraryFilterRead'),
  ];
  // At scale 0.65 a height of 330 becomes 214.5, but 276 would become 179.4 and is raised to 200.
  // The letters stop shrinking at 0.8, which is 12.
  return (
    <Pressable
      className={styles.spine}
      style={{ blockSize: Math.max(200, spineHeightFor(book.id) * scale) }}
      data-drawn-out={state.isDrawnOut || undefined}
      data-dimmed={state.isDimmed || undefined}
      aria-pressed={state.isDrawnOut}
      aria-label={joinTexts(text, name)}
      testId={`classics-spine-${book.id}`}
      onTap={onTap}
      {...keyStop(isStop)}
    >
      {isRead && <span className={styles.ribbon} data-testid={`classics-read-${book.id}`} />}
      <span
        className={styles.slip}
        lang={languageTag === 'zh-Hans' ? 'zh-Hans' : 'zh-Hant'}
        style={type.serif(15 * Math.max(0.8, scale), { height: 1.2 })}
      >
        {oldText(book.spine, languageTag)}
      </span>
      {isCited && (
        <span
          className={styles.tag}
          style={type.serif(10, { height: 1.2 })}
          data-testid={`classics-cited-${book.id}`}
        >
          {text('classicsCitedBadge')}
        </span>
      )}
    </Pressable>
  );
}
