import {
  type ChangeEvent,
  type CompositionEvent,
  type KeyboardEvent,
  type SyntheticEvent,
  useRef,
} from 'react';
import { withinLimit, withoutLineBreaks } from '#base/limited-text.ts';

interface LimitedField {
  /** In characters as a reader counts them. */
  readonly longest: number;
  readonly onChange: (text: string) => void;
  readonly onEnter: (field: HTMLTextAreaElement) => void;
}

/**
 * Some keyboards put a word together first, as Chinese and Korean ones do. Until it is written, it
 * is neither cut to the limit nor ended by Enter.
 */
export const isComposingKey = ({ nativeEvent, keyCode }: KeyboardEvent): boolean =>
  // Some browsers end a word with a key of this code.
  nativeEvent.isComposing || keyCode === 229;

/** The events of a text field that refuses what is too long and is left with Enter. */
export function useLimitedField({ longest, onChange, onEnter }: LimitedField) {
  const isComposing = useRef(false);

  const take = ({ currentTarget: field }: SyntheticEvent<HTMLTextAreaElement>) => {
    const { value, selectionEnd } = field;
    const limited = withinLimit({ text: withoutLineBreaks(value), caret: selectionEnd }, longest);
    if (limited.text !== value) {
      field.value = limited.text;
      field.setSelectionRange(limited.caret, limited.caret);
    }
    onChange(limited.text);
  };
  return {
    onChange(event: ChangeEvent<HTMLTextAreaElement>) {
      if (isComposing.current) onChange(event.currentTarget.value);
      else take(event);
    },
    onCompositionStart() {
      isComposing.current = true;
    },
    onCompositionEnd(event: CompositionEvent<HTMLTextAreaElement>) {
      isComposing.current = false;
      take(event);
    },
    onKeyDown(event: KeyboardEvent<HTMLTextAreaElement>) {
      if (event.key !== 'Enter' || isComposingKey(event)) return;
      event.preventDefault();
      onEnter(event.currentTarget);
    },
  };
}
