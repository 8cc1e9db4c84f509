import { createContext, useContext } from 'react';
import type { AtlasVolume } from '#services/atlas-args.ts';

/** Where the links of a view lead: they name a place, and what is around them goes there. */
export interface KbWays {
  /** Opens what has the id; without one the home. */
  readonly open: (id?: string) => void;
  /** The same in place of what is shown, for leafing through. */
  readonly replace: (id: string) => void;
  /** Without a volume the atlas opens where it was left. */
  readonly openAtlas: (volume: AtlasVolume | undefined) => void;
  readonly hasHomeLink: boolean;
}

const nowhere: KbWays = { open() {}, replace() {}, openAtlas() {}, hasHomeLink: false };

export const KbWaysScope = createContext<KbWays>(nowhere);
export const useKbWays = (): KbWays => useContext(KbWaysScope);

/** The language of the document, which need not be that of the buttons. */
export const KbLanguageScope = createContext<string | undefined>(undefined);

/** For elements with words of the document. */
export function useKbLanguage() {
  const lang = useContext(KbLanguageScope);
  return lang === undefined ? {} : ({ lang, dir: lang === 'ar' ? 'rtl' : 'ltr' } as const);
}
