/*
 * Hands the route's arguments unchanged to the page that shows them.
 */
import type { NatalEntryArgs } from '#services/atlas-args.ts';
import { NatalEntryPage } from './natal-entry-page.tsx';

export default function NatalEntryRoute(args: NatalEntryArgs) {
  return <NatalEntryPage {...args} />;
}
