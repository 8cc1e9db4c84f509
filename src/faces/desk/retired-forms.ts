import type { DeskFormId } from '#store/settings/desk-form.ts';
import { clepsydra } from '../forms/clepsydra/clepsydra.tsx';
import { inkSky } from '../forms/ink-sky/ink-sky.tsx';
import { pentadScroll } from '../forms/pentad-scroll/pentad-scroll.tsx';
import { starMap } from '../forms/star-map/star-map.tsx';
import type { DeskForm } from './desk-form.ts';

/** Faces that the catalogue alone still shows. */
export const retiredForms: Partial<Readonly<Record<DeskFormId, DeskForm>>> = {
  'pentad-scroll': pentadScroll,
  clepsydra,
  'star-map': starMap,
  'ink-sky': inkSky,
};
