import {
  type ChangeEvent,
  type CompositionEvent,
  type KeyboardEvent,
  type SyntheticEvent,
  useRef,
} from 'react';
import type { EditedText } from '#base/limited-text.ts';
import { isComposingKey } from './own-key.ts';

type Field = HTMLInputElement | HTMLTextAreaElement;

interface ComposedField<Element extends Field> {
  /** What the field takes of a text, once that is written. */
  readonly settle: (written: EditedText, wasComposed: boolean) => EditedText;
  readonly onChange: (text: string) => void;
  readonly onEnter: (field: Element) => void;
}

/**
 * The events of a text field that takes only some texts and is left with Enter. A word that is still
 * being put together is not cut to the limit.
 */
export function useComposedField<Element extends Field>(options: ComposedField<Element>) {
  const { settle, onChange, onEnter } = options;
  const isComposing = useRef(false);

  const take = ({ currentTarget: field }: SyntheticEvent<Element>, wasComposed: boolean) => {
    const { value, selectionEnd } = field;
    const settled = settle({ text: value, caret: selectionEnd ?? value.length }, wasComposed);
    if (settled.text !== value) {
      field.value = settled.text;
      field.setSelectionRange(settled.caret, settled.caret);
    }
    onChange(settled.text);
  };
  return {
    onChange(event: ChangeEvent<Element>) {
      if (isComposing.current) onChange(event.currentTarget.value);
      else take(event, false);
    },
    onCompositionStart() {
      isComposing.current = true;
    },
    onCompositionEnd(event: CompositionEvent<Element>) {
      isComposing.current = false;
      take(event, true);
    },
    onKeyDown(event: KeyboardEvent<Element>) {
      if (event.key !== 'Enter' || isComposingKey(event.nativeEvent)) return;
      event.preventDefault();
      onEnter(event.currentTarget);
    },
  };
}
