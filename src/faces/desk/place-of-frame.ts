import type { DeskContent, DeskFrame } from '#services/desk-frame.ts';

export interface FramePlace {
  /** In degrees, north and east positive. */
  readonly latitude: number;
  readonly longitude: number;
  /** Nobody has told a place: it is one that would keep this clock. */
  readonly isGuess: boolean;
}

const numberIn = (fields: DeskContent, name: string): number | undefined => {
  const value = fields[name];
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
};

/** Where a face stands in the world. */
export function placeOfFrame({ fix, content = {}, moment }: DeskFrame): FramePlace {
  const place = (typeof content.place === 'object' && content.place) || {};
  const told = place as DeskContent;
  const isGuess = told.source === 'zone';
  if (fix) return { latitude: fix.latE2 / 100, longitude: fix.lonE2 / 100, isGuess };
  const latitude = numberIn(content, 'lat') ?? numberIn(told, 'lat');
  const longitude = numberIn(content, 'lon') ?? numberIn(told, 'lon');
  if (latitude !== undefined && longitude !== undefined) return { latitude, longitude, isGuess };
  const meridian = ((moment.offsetMinutes / 4 + 540) % 360) - 180;
  return { latitude: 35, longitude: meridian, isGuess: true };
}
