/*
 * Fills the collection page with the notes to people's signs, each a block to tap. Notes turns the
 * readings into entries and leaves grouping and gradual building to CollectionPage, which hands
 * back each month's share to be drawn as Note blocks. A tap on one logs the use and opens its
 * sign.
 */
import { memo } from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import { type ShelfNoteEntry, shelfNoteEntries } from '#days/shelf-entries.ts';
import { useText } from '#l10n/use-text.tsx';
import { useReadings } from '#services/use-readings.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import type { ItemSize } from '#ui/layout/use-growing-list.tsx';
import { Facts } from '#ui/text/facts.tsx';
import { openSignFromMe } from '../open-sign.ts';
import { CollectionPage } from './collection-page.tsx';
import styles from './collections.module.css';
import { signMomentLine } from './sign-moment-line.ts';

/**
 * Notes are shown in full and differ in height, so pixelsEach can only be an estimate.
 */
const noteSize: ItemSize = { atOnce: 16, pixelsEach: 110 };

/** Every note, in full. */
export default function Notes() {
  const readings = useReadings();
  return (
    <CollectionPage
      title="notesCollectionTitle"
      empty="notesEmpty"
      entries={shelfNoteEntries(readings)}
      countText={(text, { length: count }) => text('countNotes', { count })}
      size={noteSize}
    >
      {(notes) => (
        <div className={styles.notes}>
          {notes.map((entry) => (
            <Note key={entry.sign.id} {...entry} />
          ))}
        </div>
      )}
    </CollectionPage>
  );
}

/**
 * The entry is spread into props, so memo compares its fields one by one: a new entry object with
 * the same sign and text doesn't draw the note again.
 */
const Note = memo(function Note({ sign, text: note }: ShelfNoteEntry) {
  const text = useText();
  const type = useType();
  return (
    <Pressable
      className={styles.note}
      press={{ scale: 0.99 }}
      testId="notes-entry"
      onTap={() => {
        logFeatureUse('notes', 'open_sign');
        openSignFromMe(sign);
      }}
    >
      <span className={styles.words} style={type.plain(16.5, { height: 1.8, em: 0.06 })}>
        {note}
      </span>
      <span className={styles.moment} style={type.plain(11.5, { height: 1.5, em: 0.08 })}>
        <Facts>{signMomentLine(text, sign)}</Facts>
      </span>
    </Pressable>
  );
});
