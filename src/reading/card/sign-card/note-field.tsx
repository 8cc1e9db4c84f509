import { type CSSProperties, type Ref, useLayoutEffect, useRef } from 'react';
import { graphemes } from '#base/graphemes.ts';
import { withoutLineBreaks } from '#base/limited-text.ts';
import { useText } from '#l10n/use-text.tsx';
import { unkeptForm } from '#ui/controls/unkept-form.ts';
import { useLimitedField } from '#ui/controls/use-limited-field.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { cssOf } from '#ui/text/styles.ts';
import type { BackLayout } from '../drawing/back-layout.ts';
import { noteWidth } from '../drawing/back-layout.ts';
import styles from './sign-card.module.css';

const longestNote = 60;

interface NoteFieldProps {
  readonly ref: Ref<HTMLTextAreaElement>;
  readonly layout: BackLayout;
  readonly kept: string;
  readonly draft: string;
  readonly onChange: (draft: string) => void;
  readonly onDone: () => void;
}

function noteLook({ note: { style, pitch, textScale } }: BackLayout): CSSProperties {
  const { fontFamily, fontWeight } = cssOf(style);
  return {
    width: noteWidth,
    fontFamily,
    fontWeight,
    fontSize: (style.size ?? 16) * textScale,
    letterSpacing: (style.letterSpacing ?? 0) * textScale,
    lineHeight: `${pitch}px`,
  };
}

/** A note of which only so many letters are there yet, each in its place. */
export function AppearingNote({ layout, count }: { readonly layout: BackLayout; count: number }) {
  const letters = graphemes(withoutLineBreaks(layout.note.text));
  return (
    <div className={styles.noteField} style={noteLook(layout)} dir="auto">
      {letters.slice(0, count).join('')}
      <span style={{ opacity: 0 }}>{letters.slice(count).join('')}</span>
    </div>
  );
}

/** A tap beside the field puts the keyboard away, too, and says itself what it is for. */
const tapMs = 100;

/** Some keyboards have a key that puts them away: that ends the note. */
function useKeyboardPutAway(onPutAway: () => void): void {
  const { isKeyboardVisible } = useWindowData();
  const wasVisible = useRef(false);
  const latest = useRef(onPutAway);
  latest.current = onPutAway;
  useLayoutEffect(() => {
    const isPutAway = wasVisible.current && !isKeyboardVisible;
    wasVisible.current = isKeyboardVisible;
    if (!isPutAway) return;
    const timer = setTimeout(() => {
      if (document.activeElement === document.body) latest.current();
    }, tapMs);
    return () => clearTimeout(timer);
  }, [isKeyboardVisible]);
}

/** Writes on the ruled lines, letter for letter where the card shows the note later. */
export function NoteField({ ref, layout, kept, draft, onChange, onDone }: NoteFieldProps) {
  const text = useText();
  // A longer note may come from a backup, and may stay so long.
  const longest = Math.max(longestNote, graphemes(kept).length);

  const field = useLimitedField({ longest, onChange, onEnter: onDone });
  useKeyboardPutAway(onDone);

  return (
    <>
      <textarea
        ref={ref}
        form={unkeptForm}
        className={styles.noteField}
        style={noteLook(layout)}
        dir="auto"
        value={withoutLineBreaks(draft)}
        enterKeyHint="done"
        autoCapitalize="off"
        aria-label={text('cardNote')}
        data-testid="sign-note-field"
        {...field}
      />
      <span className={styles.noteCounter} dir="ltr" data-testid="sign-note-counter">
        {graphemes(draft).length} / {longestNote}
      </span>
    </>
  );
}
