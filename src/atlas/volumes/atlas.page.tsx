/*
 * Hands the route's arguments on to the page as its props.
 */
import type { AtlasArgs } from '#services/atlas-args.ts';
import { AtlasPage } from './atlas-page.tsx';

export default function AtlasRoute(args: AtlasArgs) {
  return <AtlasPage {...args} />;
}
