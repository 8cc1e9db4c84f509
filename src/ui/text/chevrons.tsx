// Both turn around by themselves where text runs from right to left.

/** Stands after words that lead on. */
export const ForwardChevron = () => <span aria-hidden="true">›</span>;

/** Stands before words that lead back. */
export const BackChevron = () => <span aria-hidden="true">‹</span>;
