import type { KbLink } from '#backend/packs/knowledge-pack.ts';
import type { AtlasVolume } from '#services/atlas-args.ts';

const volumesByRoute: Readonly<Record<string, AtlasVolume | undefined>> = {
  atlas: undefined,
  'atlas.terms': 'terms',
  'atlas.hexagrams': 'hexagrams',
  'atlas.natal': 'natal',
};

export const isAtlasLinkItem = ({ route }: KbLink): boolean => Object.hasOwn(volumesByRoute, route);

const natalEntries = ['term.nine-stars', 'term.zodiac', 'term.nayin', 'term.four-pillars'];

/** The volume that a link opens; without one the atlas opens where it was left. */
export function atlasLinkVolumeName(
  { route }: KbLink,
  documentId: string,
): AtlasVolume | undefined {
  if (route !== 'atlas') return volumesByRoute[route];
  if (documentId === 'term.terms24') return 'terms';
  if (documentId === 'term.hexagrams') return 'hexagrams';
  return natalEntries.some((start) => documentId.startsWith(start)) ? 'natal' : undefined;
}

/** Entries on the parts of a hexagram end at the hexagrams themselves. */
export const leadsToHexagrams = (documentId: string): boolean =>
  ['term.trigrams', 'term.yao', 'term.change', 'term.derived'].includes(documentId);
