import { openHexagramInPlace } from '#services/atlas.ts';
import type { HexagramArgs } from '#services/atlas-args.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { HexagramPage } from './hexagram-page.tsx';

/** A hexagram as a page of its own: its relatives open in its place. */
export default function HexagramRoute(args: HexagramArgs) {
  const layer = useLayer();
  const { fromAtlas } = args;
  return (
    <HexagramPage
      {...args}
      onOpen={(number) => openHexagramInPlace({ number, fromAtlas }, layer)}
    />
  );
}
