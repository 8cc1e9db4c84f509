/*
 * Draws the letters under week headings, or the children given in their place when there are none.
 * The list keeps no letters of its own: it gets them as a property, changes them through the inbox
 * service and tells its parent of a finished deletion. Its only state is which row was focused
 * last, from which it works out the one row where the Tab key enters.
 */
import { type ReactNode, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useByClock } from '#services/use-by-clock.ts';
import { useServices } from '#services/use-services.ts';
import type { InboxMessage } from '#store/inbox/inbox-message.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { KeyWalk } from '#ui/controls/key-walk.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useValue } from '#ui/use-value.ts';
import { LetterRow } from './letter-row.tsx';
import { byWeek, dateLabelOf, dayNumberAt } from './letter-texts.ts';
import styles from './letterbox.module.css';

export interface LetterListProps {
  readonly letters: readonly InboxMessage[];
  /** The one that stands open beside the list. */
  readonly shownId?: string;
  /**
   * May be left out, as Letterbox does for the empty list; a tap on a row would then do nothing.
   */
  readonly onOpen?: (letter: InboxMessage) => void;
  /**
   * Called only after the deletion has succeeded, with the letter as it was before.
   */
  readonly onDeleted: (letter: InboxMessage) => void;
  /** In place of letters. */
  readonly children?: ReactNode;
}

export function LetterList(props: LetterListProps) {
  const { letters, shownId, onOpen, onDeleted, children } = props;
  const { inbox, platform } = useServices();
  const { zone } = platform;
  const text = useText();
  const type = useType();
  // Kept by the clock rather than read once, so that labels and week headings can move on while
  // the page stays open.
  const today = useByClock((nowMs) => dayNumberAt(nowMs, zone));
  const [focusedId, setFocusedId] = useState<string>();
  // Checked against the letters at every render, because the focused one may have been deleted.
  // With letters a, b, c and b focused the stop is b; once b is gone it falls back to a. With no
  // letters it is undefined.
  const stopId = letters.some(({ id }) => id === focusedId) ? focusedId : letters[0]?.id;

  // The row waits for this result: false tells it that the letter is still there, and onDeleted is
  // then not called.
  async function remove(letter: InboxMessage): Promise<boolean> {
    const isDone = await keepChange(inbox.delete(letter.id));
    if (isDone) onDeleted(letter);
    return isDone;
  }

  const rowOf = (letter: InboxMessage) => (
    <LetterRow
      key={letter.id}
      letter={letter}
      dateLabel={dateLabelOf(text, letter, { zone, today })}
      isShown={letter.id === shownId}
      isStop={letter.id === stopId}
      onFocus={() => setFocusedId(letter.id)}
      onOpen={() => onOpen?.(letter)}
      onDelete={() => remove(letter)}
    />
  );

  // Having a shownId means that the list shares the view with an open letter, and only then is the
  // back label passed explicitly. A week without letters yields false, which React leaves out, so
  // no heading stands alone.
  return (
    <SettingsPage
      title={text('inboxLetterbox')}
      backLabel={shownId === undefined ? undefined : text('backAction')}
      actions={letters.length > 0 && <MarkAllRead />}
    >
      {letters.length === 0 ? (
        children
      ) : (
        <KeyWalk label={text('inboxLetterbox')} columns={2} className={styles.list}>
          {byWeek(letters, { zone, today }).map(
            ({ header, letters: ofWeek }) =>
              ofWeek.length > 0 && [
                <h2 key={header} className={styles.week} style={type.plain(12.5, { em: 0.04 })}>
                  {text(header)}
                </h2>,
                ...ofWeek.map(rowOf),
              ],
          )}
        </KeyWalk>
      )}
    </SettingsPage>
  );
}

function MarkAllRead() {
  const { inbox } = useServices();
  // Read through useValue, so the button is enabled and disabled as the count changes, also when
  // letters are read elsewhere.
  const { unreadCount } = useValue(inbox.badge);
  const text = useText();
  const type = useType();
  return (
    <Pressable
      className={styles.markAll}
      style={type.plain(14, { height: 1.3 })}
      enabled={unreadCount > 0}
      testId="inbox-mark-all-read"
      onTap={() => void keepChange(inbox.markAllRead())}
    >
      <FittedText>{text('inboxMarkAllRead')}</FittedText>
    </Pressable>
  );
}
