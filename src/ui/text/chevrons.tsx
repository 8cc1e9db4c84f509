import type { CSSProperties } from 'react';

// Both turn around by themselves where text runs from right to left, also within a text that doesn't.
const withThePage: CSSProperties = { unicodeBidi: 'isolate' };

/** Stands after words that lead on. */
export const ForwardChevron = () => (
  <span style={withThePage} aria-hidden="true">
    ›
  </span>
);

/** Stands before words that lead back. */
export const BackChevron = () => (
  <span style={withThePage} aria-hidden="true">
    ‹
  </span>
);
