/*
 * Draws a labelled one-line input that holds no text itself: the value comes from the parent and
 * goes back through onChange. In between, useComposedField has each input settled here, first
 * freed of spaces where asked for, then held to the longest length.
 */
import type { CSSProperties, Ref } from 'react';
import { useId } from 'react';
import { useComposedField } from '#ui/controls/use-composed-field.ts';
import { inField, useType } from '#ui/controls/use-type.ts';
import styles from './name-seal-sheet.module.css';
import { withinCodePoints } from './seal-text.ts';

interface SealFieldProps {
  readonly ref?: Ref<HTMLInputElement>;
  readonly label: string;
  readonly note: string;
  readonly value: string;
  /** In code points. */
  readonly longest: number;
  readonly withoutSpaces?: boolean;
  readonly style: CSSProperties;
  readonly enterKeyHint: 'next' | 'done';
  readonly testId: string;
  readonly onChange: (text: string) => void;
  readonly onEnter: () => void;
}

/** One line to write in, between what it is and how long it may be. */
export function SealField(props: SealFieldProps) {
  const { ref, label, note, value, longest, withoutSpaces, style, enterKeyHint, testId } = props;
  const { onChange, onEnter } = props;
  const type = useType();
  // Ties the label to the input, and with "note" added the note as its description for screen
  // readers.
  const id = useId();
  const field = useComposedField<HTMLInputElement>({
    settle({ text, caret }, wasComposed) {
      const clean = (part: string) => (withoutSpaces ? part.replaceAll(/\s/g, '') : part);
      // The caret is counted anew from the cleaned text before it: in "A B" with the caret at 3,
      // the text becomes "AB" and the caret 2. Spaces go before the length is checked, so they use
      // up none of it.
      const written = { text: clean(text), caret: clean(text.slice(0, caret)).length };
      return withinCodePoints({ before: value, written, wasComposed }, longest);
    },
    onChange,
    onEnter,
  });
  return (
    <div className={styles.row}>
      <label className={styles.label} style={type.plain(13, { em: 0.06 })} htmlFor={id}>
        {label}
      </label>
      <input
        {...field}
        ref={ref}
        id={id}
        className={styles.field}
        style={inField(style)}
        value={value}
        type="text"
        autoComplete="off"
        spellCheck={false}
        enterKeyHint={enterKeyHint}
        aria-describedby={`${id}note`}
        data-testid={testId}
      />
      <span id={`${id}note`} className={styles.note} style={type.plain(11, { height: 1.4 })}>
        {note}
      </span>
    </div>
  );
}
