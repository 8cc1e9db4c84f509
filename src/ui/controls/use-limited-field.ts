import { withinLimit, withoutLineBreaks } from '#base/limited-text.ts';
import { useComposedField } from './use-composed-field.ts';

interface LimitedField {
  /** In characters as a reader counts them. */
  readonly longest: number;
  readonly onChange: (text: string) => void;
  readonly onEnter: (field: HTMLTextAreaElement) => void;
}

/** The events of a text field that takes back what is too much and is left with Enter. */
export const useLimitedField = ({ longest, ...events }: LimitedField) =>
  useComposedField({
    ...events,
    settle: ({ text, caret }) => withinLimit({ text: withoutLineBreaks(text), caret }, longest),
  });
