/*
 * Draws one letter of the list, which can be opened by a tap and deleted by a swipe, by the Delete
 * key or by its button. All deletions go through useSwipeAway, which is given onDelete; key and
 * button first move the focus to a neighbouring row. Texts come from the shared letter helpers,
 * and the parent decides which row is shown and which one the Tab key reaches.
 */
import type { KeyboardEvent } from 'react';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { useText } from '#l10n/use-text.tsx';
import type { InboxMessage } from '#store/inbox/inbox-message.ts';
import { keyStop } from '#ui/controls/key-walk.tsx';
import { ownKey } from '#ui/controls/own-key.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { atMost, useType } from '#ui/controls/use-type.ts';
import { displayTitleOf, kindWords, previewOf } from './letter-texts.ts';
import styles from './letterbox.module.css';
import { useSwipeAway } from './use-swipe-away.ts';

interface LetterRowProps {
  readonly letter: InboxMessage;
  readonly dateLabel: string;
  /** It is open beside the list. */
  readonly isShown: boolean;
  /** Where the Tab key enters the list. */
  readonly isStop: boolean;
  /**
   * Lets the list remember this row as the place where the Tab key comes back.
   */
  readonly onFocus: () => void;
  readonly onOpen: () => void;
  /** False when it is still there. */
  readonly onDelete: () => Promise<boolean>;
}

/** The focus goes on to the next letter, or back to the last one that is left. */
function focusNeighbour(row: HTMLElement): void {
  // Rows are found in document order across week headings, so the neighbour may belong to the
  // other week.
  const letters = [...document.querySelectorAll<HTMLElement>('[data-letter]')];
  const place = letters.indexOf(row);
  // Of three rows, deleting the second focuses the third; deleting the third finds nothing at
  // index 3 and focuses the second. If the only row goes, nothing is focused here.
  (letters[place + 1] ?? letters[place - 1])?.focus();
}

export function LetterRow(props: LetterRowProps) {
  const { letter, dateLabel, isShown, isStop, onFocus, onOpen, onDelete } = props;
  const text = useText();
  const type = useType();
  const { ref, leave } = useSwipeAway(onDelete);
  const { kind, important, read } = letter;
  const title = displayTitleOf(text, letter);
  const preview = previewOf(letter);
  const { name, mark } = kindWords[kind];
  // Spoken as one label in place of the row's separate texts. Empty parts are filtered out below,
  // so a read letter without a preview is announced by kind, title and date alone.
  const spoken = [read ? '' : text('letterUnread'), text(name), title, dateLabel, preview];
  const deleteByKey = () => {
    // The focus has to move before the row leaves: afterwards it would no longer be among the
    // rows, and the focus would be lost with it. The letter's button is looked up because the
    // event may come from the delete button, which has no data-letter and so no place in the
    // order.
    focusNeighbour(ref.current!.querySelector('[data-letter]')!);
    leave();
  };
  // Shared by both buttons of the row, so the Delete key works whichever has the focus.
  const onKeyDown = (event: KeyboardEvent) => {
    if (ownKey(event) === 'Delete') deleteByKey();
  };
  return (
    <div className={styles.item} data-shown={isShown || undefined} data-unread={!read || undefined}>
      <span className={styles.behind} style={type.plain(14, { weight: 600 })} aria-hidden="true">
        {text('deleteAction')}
      </span>
      <div ref={ref} className={styles.front}>
        <Pressable
          {...keyStop(isStop)}
          className={styles.letter}
          press={{ scale: 1, opacity: 0.7 }}
          aria-label={joinSpokenParts(text, spoken.filter(Boolean))}
          aria-current={isShown || undefined}
          data-letter={letter.id}
          testId={`inbox-item-${letter.id}`}
          onFocus={onFocus}
          onKeyDown={onKeyDown}
          onTap={onOpen}
        >
          <span className={styles.dot} />
          <span
            className={styles.mark}
            data-strong={(important && !read) || undefined}
            style={atMost('16px', type.plain(12, { height: 1.2 }))}
          >
            {text(mark)}
          </span>
          <span className={styles.words}>
            <span
              className={styles.title}
              style={type.plain(15, { weight: read ? 400 : 600, height: 1.4 })}
              dir="auto"
            >
              {title}
            </span>
            <span className={styles.date} style={type.plain(12, { height: 1.4 })}>
              {dateLabel}
            </span>
            <span className={styles.preview} style={type.plain(13, { height: 1.45 })} dir="auto">
              {preview}
            </span>
          </span>
        </Pressable>
        <Pressable
          {...keyStop(false)}
          className={styles.delete}
          style={type.plain(13, { weight: 600 })}
          aria-label={`${text('deleteAction')} ${title}`}
          onKeyDown={onKeyDown}
          onTap={deleteByKey}
        >
          {text('deleteAction')}
        </Pressable>
      </div>
    </div>
  );
}
