import type { Color } from '#ui/color/color.ts';

/** A short light for whoever opened the sheet. */
export interface BirthSavedTint {
  readonly color: Color;
  readonly strength: number;
}

export interface NatalSheetArgs {
  /** Runs when a birth was saved, while the sheet is still on its way out. */
  readonly onSaved?: (tint: BirthSavedTint) => void;
}
