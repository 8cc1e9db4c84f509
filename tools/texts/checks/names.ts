import { vocabularyRow } from './vocabulary.ts';
import type { TextCheck } from './written-text.ts';

/** What stands for the name of a solar term. A seal is called by that of its term. */
const termNames = ['termName', 'term', 'target', 'periodName', 'sealSubject'];
const sealNames = ['name', 'nameAlt'];
const placeNames = ['place', 'placeName', 'city', 'cityName'];

function bareNames(language: string, id: string): readonly string[] {
  const ofSeal = id.startsWith('seal') ? sealNames : [];
  return [...termNames, ...ofSeal, ...(language === 'fr' ? placeNames : [])];
}

/** Names are put in as they are, without the article that these words would need: "de Équinoxe". */
export const keepsNamesApart: TextCheck = ({ language, id, own }) => {
  const words = vocabularyRow(language, 'Never before a name').split(', ').filter(Boolean);
  if (words.length === 0) return undefined;
  const names = bareNames(language, id).join('|');
  const joined = new RegExp(`(?<!\\p{L})(?:${words.join('|')})\\s\\{(?:${names})\\}`, 'iu');
  const found = joined.exec(own)?.[0];
  return found && `has “${found}”, where the name has no article`;
};
