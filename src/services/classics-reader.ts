import type { ClassicsDrawerArgs, ReaderArgs } from './classics-args.ts';
import { openRoute } from './routes.ts';

/** Opens the old texts at a passage. */
export const openClassicsReader = (
  anchor: string,
  backLabel?: ReaderArgs['backLabel'],
): Promise<unknown> => openRoute('classicsReader', { anchor, backLabel });

/** Shows a passage without leaving the page. */
export const openClassicsDrawer = (args: ClassicsDrawerArgs): Promise<unknown> =>
  openRoute('classicsDrawer', args);
