import { useEffect, useState } from 'react';
import type { AtlasPack } from '#backend/packs/atlas-pack.ts';
import { useContentTag } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';

/** The atlas's texts, the same for as long as they are read; a newer pack shows at the next visit. */
export function useAtlasPack(): AtlasPack | undefined {
  const { packs } = useServices();
  const tag = useContentTag();
  const [loaded, setLoaded] = useState(() => ({ tag, pack: packs.atlas.newest(tag) }));
  useEffect(() => {
    let isWanted = true;
    void packs.atlas.load(tag).then((pack) => {
      if (isWanted && pack)
        setLoaded((before) => (before.tag === tag && before.pack ? before : { tag, pack }));
    });
    return () => {
      isWanted = false;
    };
  }, [packs, tag]);
  return loaded.pack;
}
