import type { ReactNode } from 'react';
import { factsWithPoints } from '#l10n/line-breaks.ts';
import { WholeParts } from './whole-parts.tsx';

interface FactsProps {
  /** As `joinTexts` joins them. */
  readonly children: string;
  /** What must not stand alone on a line, as an arrow. */
  readonly end?: ReactNode;
}

/** A row of facts, whose lines rather end with one than inside it. */
export const Facts = ({ children, end }: FactsProps) => (
  <WholeParts parts={factsWithPoints(children)} end={end} />
);
