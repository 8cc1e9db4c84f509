import { ArgumentError } from '#base/argument-error.ts';
import { readingOn } from '#calendar/clock-reading.ts';
import { loadText } from '#l10n/load-text.ts';
import { skinNamed } from '#ui/skin/skins.ts';
import { sceneTimeFromMoment, sceneTimeOf, type WallpaperSceneTime } from './scene-time.ts';
import { paintStyleB } from './style-b.ts';
import { paintStyleH } from './style-h.ts';
import type { WallpaperMeData, WallpaperRenderRequest } from './wallpaper-request.ts';
import type { WallpaperPainter, WallpaperScene } from './wallpaper-scene.ts';

const birthTimeOf = (me: WallpaperMeData): WallpaperSceneTime =>
  sceneTimeOf(readingOn(me, me.hour, me.minute), me.offsetMinutes);

/** Gathers all that a picture is painted from; fails where the request lacks something. */
export async function prepareWallpaperPainter(
  request: WallpaperRenderRequest,
): Promise<WallpaperPainter> {
  const { style, moment, locale } = request;
  const text = await loadText(locale);
  const me = style === 'g' ? undefined : request.me;
  const time = me ? birthTimeOf(me) : sceneTimeFromMoment(moment);
  const sceneWith = (showsYearByItself: boolean): WallpaperScene => ({
    time,
    text,
    skin: skinNamed(request.skin),
    isHome: request.screen === 'home',
    showsYear: me?.showsYear ?? showsYearByItself,
  });
  switch (style) {
    case 'b':
      return (pen, size) => paintStyleB(pen, size, sceneWith(false));
    case 'h':
      return (pen, size) => paintStyleH(pen, size, sceneWith(true));
    default:
      throw new ArgumentError(`No painter for ${style}`);
  }
}
