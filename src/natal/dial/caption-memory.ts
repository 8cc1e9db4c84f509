/*
 * Compares each piece of two caption lines with what it said at the call before, and counts up the
 * pieces whose number is to roll. Both lines share one time of the last change, so a change in
 * either keeps numbers from rolling for the next 70 ms.
 */
import type { CaptionSegment } from '#l10n/words/date-captions.ts';
import type { CaptionItem } from './birth-dial-frame.ts';

interface Remembered extends Pick<CaptionItem, 'changes' | 'rises'> {
  readonly text: string;
  readonly value: number | undefined;
}

/** What the lines said last, so that only what changes moves. */
export class CaptionMemory {
  readonly #lines = [0, 1].map(() => ({ kinds: '', pieces: new Map<string, Remembered>() }));
  #lastChangeMs = -1e9;

  /** A piece rolls when what it says has become more or less, unless all of them are racing. */
  items(
    place: 0 | 1,
    segments: readonly CaptionSegment[],
    nowMs: number,
    isStill: boolean,
  ): CaptionItem[] {
    const line = this.#lines[place]!;
    const kinds = segments.map(({ kind }) => kind).join('|');
    const isNewLine = kinds !== line.kinds;
    line.kinds = kinds;
    let hasChanged = false;
    const items = segments.map((segment): CaptionItem => {
      const before = line.pieces.get(segment.kind);
      const { changes = 0, rises = true, value: last } = before ?? {};
      const isSame = !isNewLine && before?.text === segment.text;
      if (isSame) return { segment, opacity: 1, changes, rises };
      hasChanged = true;
      // A piece without a number keeps the last one known, so a later number still has something
      // to roll from.
      const { value = last, text } = segment;
      const rolls =
        last !== undefined &&
        segment.value !== undefined &&
        nowMs - this.#lastChangeMs >= 70 &&
        !isStill;
      // From 14 to 15 with changes at 2, a roll gives 3 and rises true; without a roll both stay.
      const piece = {
        changes: rolls ? changes + 1 : changes,
        rises: rolls ? segment.value! > last : rises,
      };
      line.pieces.set(segment.kind, { ...piece, text, value });
      return { segment, opacity: 1, ...piece };
    });
    if (hasChanged) this.#lastChangeMs = nowMs;
    return items;
  }
}
