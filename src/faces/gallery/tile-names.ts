import { joinTexts } from '#l10n/join-texts.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { sceneTimeFromMoment } from '../wallpaper/scene-time.ts';
import type { WallpaperRenderRequest } from '../wallpaper/wallpaper-request.ts';
import { wallpaperStyleTraits } from '../wallpaper/wallpaper-style.ts';
import { doubleHourName } from '../wallpaper/wallpaper-words.ts';

/** What a sample shows that the others of its style don't. */
function whatIsShown(text: Text, { style, moment, caption, place }: WallpaperRenderRequest) {
  if (caption || place) return caption ?? place?.name;
  const time = sceneTimeFromMoment(moment);
  return wallpaperStyleTraits[style].repeatsWithin === 'solarTerm'
    ? solarTermNameOf(text, time.term.name)
    : doubleHourName(text, time);
}

/** "Twelve double-hours · Wu hour" */
export const sampleName = (text: Text, request: WallpaperRenderRequest): string =>
  joinTexts(text, [text(wallpaperStyleTraits[request.style].title), whatIsShown(text, request)]);
