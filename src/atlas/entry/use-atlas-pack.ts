import { useEffect, useState } from 'react';
import type { AtlasPack } from '#backend/packs/atlas-pack.ts';
import { appLanguageTag } from '#l10n/app-language.ts';
import { useServices } from '#services/use-services.ts';
import { useUiLanguage } from '#ui/controls/use-type.ts';

/** The atlas's texts, the same for as long as they are read; a newer pack shows at the next visit. */
export function useAtlasPack(): AtlasPack | undefined {
  const { packs } = useServices();
  const tag = appLanguageTag(useUiLanguage());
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
