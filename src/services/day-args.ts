import type { GregorianDate } from '#calendar/gregorian.ts';
import type { Words } from '#ui/sheets/toast.ts';

/** What the page of a day is opened with. */
export interface DayArgs {
  /** Left out, it is today. */
  readonly date?: GregorianDate | undefined;
  /** The name of the page that Back leads to. */
  readonly backLabel: Words;
  /** A kept sign that people want to see on its day. */
  readonly focusSignId?: string | undefined;
}
