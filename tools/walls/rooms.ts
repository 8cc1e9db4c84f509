/**
 * The rooms of src/ from the bottom up. A room imports those in the rows below its own; rooms of one
 * row don't know each other.
 */
export const rows = [
  ['base'],
  ['platform', 'calendar'],
  ['l10n'],
  ['ui', 'signs'],
  ['backend'],
  ['store'],
  ['place'],
  ['services'],
  ['days'],
  ['reading'],
  ['atlas', 'almanac', 'natal'],
  ['guidance'],
  ['casting', 'classics', 'me', 'confidant', 'notify'],
  ['faces'],
  ['app'],
] as const;

export type Room = (typeof rows)[number][number];

/** Those of the rows that hold screens. */
export const features: readonly Room[] = rows
  .slice(
    rows.findIndex(([room]) => room === 'reading'),
    -1,
  )
  .flat();

interface Wall {
  /** A room, or a folder of it. */
  readonly folder: Room | `${Room}/${string}`;
  readonly imports: readonly Room[];
  /** Folders of its own room that it leaves alone. */
  readonly not?: readonly string[];
  /** Folders that run elsewhere and are free. */
  readonly without?: string;
}

/** Rooms that import less than all below them: they run without a device, or in a worker. */
const stricter: readonly Wall[] = [
  { folder: 'l10n', imports: ['base', 'calendar'], without: 'build' },
  { folder: 'signs/tables', imports: ['base', 'calendar', 'l10n'], not: ['engine', 'words'] },
  { folder: 'signs/engine', imports: ['base', 'calendar'], not: ['words'] },
  { folder: 'signs/words', imports: ['base', 'calendar', 'l10n', 'signs'] },
];

const roomOf = ({ folder }: Wall): string => folder.split('/')[0]!;

const belowRow = (row: number): readonly Room[] => rows.slice(0, row).flat();

export const walls: readonly Wall[] = rows.slice(0, -1).flatMap((row, place) =>
  row.flatMap((room): readonly Wall[] => {
    const own = stricter.filter((wall) => roomOf(wall) === room);
    return own.length > 0 ? own : [{ folder: room, imports: belowRow(place) }];
  }),
);
