/*
 * Shows the question dock in a form chosen by name. Each form is a small set of differences from
 * an empty dock, and `Dock` turns them into a field, a motion and a number of photos that it then
 * owns. The key on `Dock` makes it start afresh for each form. Sending only shows the text in a
 * toast.
 */
import { useState } from 'react';
import { longestQuestion } from '#store/confidant/vocabulary.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { showToast } from '#ui/sheets/toast.ts';
import styles from './dock.catalogue.module.css';
import { DockMotion } from './dock-motion.ts';
import { DockNotice } from './dock-notice.tsx';
import { PaperDock } from './paper-dock.tsx';
import { QuestionField } from './question-field.ts';
import { QuestionThumbnail } from './question-thumbnail.tsx';

const question = 'What does this sign ask me to leave alone?\nI have carried it for a year.';

interface Form {
  readonly text?: string;
  readonly photos?: number;
  readonly isWaiting?: boolean;
  readonly isNarrow?: boolean;
  readonly reason?: string;
}

/**
 * The names are both the options and the keys. For "too long", five characters are repeated eight
 * times more than would fill the limit: were it 1000, that would be 208 times or 1040 characters,
 * 1039 once the last space is trimmed.
 */
const forms: Readonly<Record<string, Form>> = {
  empty: {},
  written: { text: question },
  narrow: { isNarrow: true },
  'narrow, written': { text: question, isNarrow: true },
  'with photos': { text: question, photos: 2 },
  'too long': { text: 'Why? '.repeat(longestQuestion / 5 + 8) },
  'waits for an answer': { text: question, isWaiting: true },
  'not available': { reason: 'capability_disabled' },
  'not in this region': { reason: 'region_unavailable' },
};

/** The dock of a paper in each of its forms; a touch opens it for typing. */
function DockSamples() {
  const [name, setName] = useState('empty');
  return (
    <main className={styles.page}>
      <label>
        Dock{' '}
        <select value={name} onChange={({ target }) => setName(target.value)}>
          {Object.keys(forms).map((each) => (
            <option key={each}>{each}</option>
          ))}
        </select>
      </label>
      <Dock key={name} {...forms[name]!} />
    </main>
  );
}

function Dock({ text = '', photos: given = 0, isWaiting, isNarrow, reason }: Form) {
  // Made once for each mounted dock, so typing isn't lost when a render follows.
  const [field] = useState(() => {
    const written = new QuestionField({ signId: 'sample', scrollTop: () => undefined });
    // The caret goes behind the last character.
    written.write(text, text.length);
    return written;
  });
  const [motion] = useState(() => {
    const made = new DockMotion();
    // Runs before any panel is attached; the motion keeps the share itself, and a panel shows the
    // current value when it comes.
    if (isNarrow) made.setNarrow(true);
    return made;
  });
  // Only a number is kept, so removing either of two thumbnails leaves the first one standing.
  const [photos, setPhotos] = useState(given);
  return (
    <div className={styles.foot}>
      <PaperDock
        field={field}
        motion={motion}
        hint="What would you like to ask?"
        canSend={!isWaiting}
        hasRoomForPhotos={photos < 2}
        photos={Array.from({ length: photos }, (_, place) => (
          <QuestionThumbnail
            key={place}
            photo={{ photoId: `${place}`.repeat(64) }}
            onRemove={() => setPhotos(photos - 1)}
          />
        ))}
        notice={reason && <DockNotice reason={reason} />}
        onPhoto={async () => {
          // Stops at two, the same number at which `hasRoomForPhotos` turns false.
          setPhotos(Math.min(2, photos + 1));
          return true;
        }}
        onSend={() => showToast(field.text.value)}
        onFocus={() => {}}
      />
    </div>
  );
}

export default {
  id: 'dock',
  title: 'Dock for questions',
  Component: DockSamples,
} satisfies CataloguePage;
