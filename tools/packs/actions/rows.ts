/** Themes are those of the hexagrams, divided by blanks; the text stands in three languages. */
export type EverydayRow = readonly [
  id: string,
  practice: string,
  focus: string,
  minutes: number,
  simplified: string,
  english: string,
  japanese: string,
];

export type SceneRow = readonly [
  ...card: EverydayRow,
  scenes: string,
  extras?: {
    readonly needs?: readonly string[];
    readonly when?: readonly string[];
    readonly slot?: string;
  },
];

export interface DayRange {
  readonly calendar: 'solar' | 'lunar';
  readonly from: string;
  readonly to: string;
}

/** A card of a solar term (by its Chinese name) or of a festival (by its days). */
export type DayRow = readonly [...card: EverydayRow, slot: 'body' | 'mind', day: string | DayRange];
