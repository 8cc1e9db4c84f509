/** A solar term in which people may earn its seal. */
export interface TermChallenge {
  /** The year of the 立春 before it. */
  readonly termYear: number;
  /** Counted from 立春 = 0. */
  readonly termIndex: number;
}
