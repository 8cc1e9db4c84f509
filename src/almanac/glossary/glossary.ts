/*
 * Fetches the glossary file and hands components a function that finds entries in the interface
 * language, with English filling the gaps. The pending request and the parsed result are kept at
 * module level, so components share one fetch, and one that mounts later starts with the entries
 * already there. The id builders turn a name into its position in a calendar table, in the form of
 * the keys that the parser writes.
 */
import { useEffect, useState } from 'react';
import { officers, spirits } from '#calendar/day-officers.ts';
import { lodgeStars } from '#calendar/lodge-stars.ts';
import { branches } from '#calendar/sexagenary.ts';
import { type AppLanguage, appLanguageTag } from '#l10n/app-language.ts';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import glossaryUrl from '../../../assets/packs/almanac/v1/notes.json?url';
import {
  type AlmanacGlossary,
  type GlossaryEntry,
  parseAlmanacGlossary,
} from './parse-glossary.ts';

/**
 * An unknown name has index -1 here and in the builders below, which is no position in the table.
 */
export const officerEntryId = (officer: string): string => `jianchu.${officers.indexOf(officer)}`;
export const godEntryId = (god: string): string =>
  `god.${spirits.findIndex(({ name }) => name === god)}`;
export const lodgeEntryId = (lodge: string): string =>
  `lodge.${lodgeStars.findIndex((star) => star.lodge === lodge)}`;
export const clashEntryId = (branch: string): string =>
  `clash.${(branches as readonly string[]).indexOf(branch)}`;

export type FindEntry = (id: string) => GlossaryEntry | undefined;

/** What the catalogue names in every language goes by that name, and not by an English one. */
const isNamedElsewhere = (id: string): boolean => !/^(jianchu|god|lodge)\./.test(id);

/** What a language lacks, its readers get in English. */
export function glossaryFor(glossary: AlmanacGlossary, language: AppLanguage): FindEntry {
  const own = glossary.get(appLanguageTag(language));
  const english = glossary.get('en');
  return (id) => {
    const entry = own?.get(id);
    const borrowed = english?.get(id);
    if (!borrowed || own === english) return entry;
    // `god.3` without a name borrows the English one, while `clash.3` stays unnamed. A brief is
    // borrowed for either, an alias for neither.
    return {
      name: entry?.name ?? (isNamedElsewhere(id) ? undefined : borrowed.name),
      brief: entry?.brief ?? borrowed.brief,
      alias: entry?.alias,
    };
  };
}

let loading: Promise<AlmanacGlossary> | undefined;
let loaded: AlmanacGlossary = new Map();

/** Read once; after a failure the next page tries again. */
function loadAlmanacGlossary(): Promise<AlmanacGlossary> {
  loading ??= fetch(glossaryUrl)
    .then((response) => (response.ok ? response.json() : Promise.reject(response.status)))
    .then((file) => {
      loaded = parseAlmanacGlossary(file);
      return loaded;
    })
    .catch((error) => {
      console.warn(`almanac glossary: ${error}`);
      // Clearing the promise is what lets a later call fetch again. The failed call still
      // resolves, with whatever was loaded before, so callers need no error path.
      loading = undefined;
      return loaded;
    });
  return loading;
}

/** Finds entries in the language on screen; none before the glossary is there. */
export function useGlossary(): FindEntry {
  const [glossary, setGlossary] = useState(loaded);
  useEffect(() => {
    let isShown = true;
    // The fetch may end after the component is gone, and the flag then keeps the state from being
    // set.
    void loadAlmanacGlossary().then((read) => isShown && setGlossary(read));
    return () => {
      isShown = false;
    };
  }, []);
  return glossaryFor(glossary, useUiLanguage());
}
