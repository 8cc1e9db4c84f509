/*
 * Turns the order of rooms into overrides for Biome's noRestrictedImports rule. Each entry of
 * walls becomes one override: its globs pick the files of a folder, and its patterns ban all
 * #room/ imports, then let back in those that the wall lists.
 */
import { features, rows, walls } from './rooms.ts';

interface Pattern {
  /**
   * A glob that starts with ! takes paths back out, so it follows the one it narrows.
   */
  readonly group: readonly string[];
  readonly message: string;
}

const anyRoom = rows.flat().join(',');

/**
 * Added to each override. No override covers src/app/, so app/ stays free to load pages.
 */
const everywhere: readonly Pattern[] = [
  {
    group: [`../**/{${anyRoom}}/**`, '!../**/assets/**'],
    message: 'Another room is imported as #room/file.ts.',
  },
  {
    group: ['**/*.page.tsx'],
    message: 'Only app/ loads pages; open them by name through services/routes.ts.',
  },
];

const override = (includes: readonly string[], patterns: readonly Pattern[]) => ({
  includes,
  linter: {
    rules: {
      style: {
        noRestrictedImports: {
          level: 'error',
          options: { patterns: [...patterns, ...everywhere] },
        },
      },
    },
  },
});

/**
 * Folders may be deeper than a room, hence the widening to string: atlas gets the first message,
 * signs/tables the second.
 */
const whyNot = (folder: string): string =>
  (features as readonly string[]).includes(folder)
    ? `${folder}/ knows only what stands below it, or features would come to need each other: ` +
      'what it shows of this one, app/ hands in or services/ opens. See ARCHITECTURE.md.'
    : `${folder}/ may not import this room: see ARCHITECTURE.md.`;

/** What the linter is told of the rooms. */
export const biomeWalls = () => ({
  overrides: [
    override(
      ['src/**', '!src/app/**'],
      [{ group: ['#app/**'], message: 'Nothing imports app/: see ARCHITECTURE.md.' }],
    ),
    ...walls.map(({ folder, imports, not = [], without }) =>
      override(
        [
          `src/${folder}/**`,
          ...(without ? [`!src/${folder}/${without}/**`] : []),
          '!**/*.catalogue.*',
          '!**/*.d.ts',
        ],
        [
          {
            group: ['#*/**', ...imports.map((room) => `!#${room}/**`)],
            message: whyNot(folder),
          },
          ...not.map((own) => ({
            group: [`../**/${own}/**`],
            message: `${folder}/ doesn't know ${own}/: see ARCHITECTURE.md.`,
          })),
        ],
      ),
    ),
  ],
});
