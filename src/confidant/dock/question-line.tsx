/*
 * Joins the textarea of the dock to the QuestionField that keeps the question. What is typed goes
 * through writingEvents into the field; text that changes elsewhere, such as a draft that was read
 * or a cleared question, comes back through useWrittenText. Both ways also renew a copy of the
 * text, on which showCaret measures where the caret stands. Focus and blur open and close the
 * dock, and while it is closed FirstLine follows the text.
 */
import { type CompositionEvent, type FormEvent, useEffect, useLayoutEffect, useRef } from 'react';
import { ValueNotifier } from '#base/notifier.ts';
import { holdsEachWord } from '#platform/typing.ts';
import { copyOf, GrowingField } from '#ui/controls/growing-field.tsx';
import { inField, useType } from '#ui/controls/use-type.ts';
import { useValue } from '#ui/use-value.ts';
import { RuledPaper } from '../ink/dock-lines.tsx';
import type { DockMotion } from './dock-motion.ts';
import { isHalfWritten } from './half-written.ts';
import styles from './paper-dock.module.css';
import type { QuestionField } from './question-field.ts';

interface QuestionLineProps {
  readonly field: QuestionField;
  readonly motion: DockMotion;
  readonly hint: string;
  /**
   * Only dims the line; writing goes on while sending has to wait.
   */
  readonly canSend: boolean;
  readonly onFocus: () => void;
}

/** A line of what was written so far; touched, it becomes the field to go on in. */
export function QuestionLine({ field, motion, hint, canSend, onFocus }: QuestionLineProps) {
  const type = useType();
  const area = useRef<HTMLTextAreaElement>(null);
  const copy = useRef<HTMLSpanElement>(null);
  useWrittenText(field, area, copy);
  // Heeds only the end of the opening, at 1, because the caret is measured against the box as it
  // stands then.
  useEffect(
    () =>
      motion.expansion.listen(() => {
        if (motion.expansion.value === 1) showCaret(copy.current!, field.caret);
      }),
    [motion, field],
  );

  return (
    // biome-ignore lint/a11y: whoever has no finger gets into the field itself
    <div
      className={styles.line}
      data-dimmed={!canSend || undefined}
      data-testid="paper-dock-line"
      // Within the touch itself, or a phone shows no keyboard.
      onClick={() => goOnWriting(area.current!, field)}
    >
      <div className={styles.writing} style={inField(type.plain(17, { height: 1.3, em: 0.03 }))}>
        <RuledPaper>
          <span className={styles.rows}>
            <GrowingField
              ref={area}
              copy={copy}
              className={styles.field}
              aria-label={hint}
              placeholder={hint}
              autoCapitalize="sentences"
              data-testid="paper-dock-field"
              {...writingEvents(field, copy)}
              onFocus={() => {
                // Comes before onFocus, so the dock is already told to open when the caller hears
                // of the focus.
                motion.setOpen(true);
                onFocus();
              }}
              onBlur={({ currentTarget }) => {
                // The window may have lost the focus, and the field will have it again.
                if (document.activeElement !== currentTarget) motion.setOpen(false);
              }}
            />
          </span>
        </RuledPaper>
      </div>
      <FirstLine {...{ field, motion, hint }} />
    </div>
  );
}

/** Opens the field where its writer was. */
export function goOnWriting(element: HTMLTextAreaElement, field: QuestionField): void {
  // A tap into the focused field bubbles up to here as well; going on would throw the caret back
  // from where that tap has put it.
  if (document.activeElement === element) return;
  // Read before the focus moves, since onSelect writes the element's own selection into
  // field.caret. A cleared question has no caret and goes on at its end.
  const caret = field.caret ?? element.value.length;
  element.focus({ preventScroll: true });
  element.setSelectionRange(caret, caret);
}

interface Reference<Element> {
  readonly current: Element | null;
}

/**
 * Setting textContent leaves at most one text node, which showCaret counts on when it takes the
 * first child.
 */
const showCopy = (copy: Reference<HTMLElement>, text: string) => {
  copy.current!.textContent = copyOf(text);
};

/** A phone's browser looks after the caret only while letters come. */
function showCaret(copy: HTMLElement, caret = 0): void {
  const text = copy.firstChild;
  const writing = copy.closest(`.${styles.writing}`);
  if (!(text instanceof Text) || !writing) return;
  // A new range lies at the start of the document. Moving its start into the text draws its end
  // along, so it is an empty range at the caret.
  const range = document.createRange();
  // An offset beyond the text would throw: caret 12 in a copy of 9 letters is measured at 9.
  range.setStart(text, Math.min(caret, text.length));
  const { top, bottom } = range.getBoundingClientRect();
  const view = writing.getBoundingClientRect();
  // Leaves 8 pixels of air: a caret that ends at 130 in a view that ends at 100 scrolls it by 38.
  if (bottom > view.bottom) writing.scrollTop += bottom - view.bottom + 8;
  else if (top < view.top) writing.scrollTop -= view.top - top + 8;
}

/** Brings into the field what didn't come from it. */
function useWrittenText(
  field: QuestionField,
  area: Reference<HTMLTextAreaElement>,
  copy: Reference<HTMLElement>,
): void {
  useLayoutEffect(() => {
    const show = () => {
      const element = area.current!;
      const text = field.text.value;
      // Typed letters come back here through field.write and are equal by then, so the caret stays
      // untouched. Setting the value amid a composition would disturb the word being chosen.
      if (field.isHalfWritten.value || element.value === text) return;
      element.value = text;
      showCopy(copy, text);
      const caret = field.caret ?? text.length;
      // Setting the value has moved the caret, so it is put back. Without the focus this can wait,
      // as goOnWriting does it later.
      if (document.activeElement === element) element.setSelectionRange(caret, caret);
    };
    // An empty field equals an empty text, so show would return before it had ever filled the
    // copy.
    showCopy(copy, '');
    show();
    return field.text.listen(show);
  }, [field, area, copy]);
}

/** Words that are still being looked for are neither kept nor counted. */
function writingEvents(field: QuestionField, copy: Reference<HTMLElement>) {
  // The copy follows the element even through half-written letters, as they take up room, too; the
  // field gets only what is settled.
  const take = ({ value, selectionStart }: HTMLTextAreaElement) => {
    showCopy(copy, value);
    if (!field.isHalfWritten.value) field.write(value, selectionStart);
  };
  return {
    onInput: ({ currentTarget }: FormEvent<HTMLTextAreaElement>) => take(currentTarget),
    onCompositionUpdate({ data }: CompositionEvent) {
      // Comes before the input event of the same change, so take finds the flag up to date. Where
      // words aren't held, "ni" sets it, and a chosen Chinese character takes it back.
      field.isHalfWritten.value = isHalfWritten(data, holdsEachWord());
    },
    onCompositionEnd({ currentTarget }: CompositionEvent<HTMLTextAreaElement>) {
      // Lowered before take, which would otherwise skip the write and lose the chosen word.
      field.isHalfWritten.value = false;
      take(currentTarget);
    },
    onSelect({ currentTarget }: FormEvent<HTMLTextAreaElement>) {
      // Amid a half-written word the offset counts letters that field.text doesn't have.
      if (!field.isHalfWritten.value) field.moveCaret(currentTarget.selectionStart);
    },
  };
}

/**
 * Never changes, so whoever listens to it is never drawn anew.
 */
const nothing = new ValueNotifier('');

/**
 * Shows the first line of the question, or the hint while it is empty. The dock's measurePill
 * finds it by data-dock-words and takes the pill's width from it.
 */
function FirstLine({ field, motion, hint }: Omit<QuestionLineProps, 'canSend' | 'onFocus'>) {
  const type = useType();
  const isHidden = useValue(motion.isOpen);
  // A hook can't be skipped, so while the dock is open it listens to the silent notifier instead.
  const written = useValue(isHidden ? nothing : field.text);
  // Letters that are typed below it would each draw it anew.
  const shown = useRef('');
  // Keeps the last words from before the opening; on closing, the current text takes their place.
  if (!isHidden) shown.current = written;
  const text = shown.current;
  return (
    <span
      className={styles.first}
      style={{ ...type.plain(text ? 17 : 15, { em: 0.02 }), lineHeight: 'var(--bar)' }}
      dir={text === '' ? undefined : 'auto'}
      data-empty={text === '' || undefined}
      aria-hidden="true"
      data-dock-words
    >
      {text === '' ? hint : text.split('\n', 1)}
    </span>
  );
}
