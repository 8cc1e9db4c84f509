import { Children, type ReactNode } from 'react';
import { useGrowingList } from '../../layout/use-growing-list.tsx';

/** As many as fit on a phone. */
const atOnce = 16;
/** Of a row with one line, as in the style sheet. */
const pixelsEach = 52;

/** The rows of a card, however many; after each letter of a search they are others. */
export function GrowingRows({ children }: { readonly children: ReactNode }) {
  const rows = Children.toArray(children);
  const { built, unbuilt } = useGrowingList(rows.length, { atOnce, pixelsEach, list: rows.length });
  return (
    <>
      {rows.slice(0, built)}
      {unbuilt}
    </>
  );
}
