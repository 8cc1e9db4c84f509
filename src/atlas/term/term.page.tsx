import { openTermInPlace } from '#services/atlas.ts';
import type { TermArgs } from '#services/atlas-args.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { TermPage } from './term-page.tsx';

/** A solar term as a page of its own: its neighbours open in its place. */
export default function TermRoute(args: TermArgs) {
  const layer = useLayer();
  const { fromAtlas } = args;
  return (
    <TermPage
      {...args}
      onOpen={({ index, year }) => openTermInPlace({ term: index, year, fromAtlas }, layer)}
    />
  );
}
