/*
 * Turns a render request into a function that paints it. Texts, paper grain and the sky strip are
 * awaited before that function is returned, so it needs only a pen, a size and, for some styles,
 * the sharpness. The time comes from the birth data if they are used, otherwise from the moment,
 * and styles add their own fields to a common scene.
 */
import { ArgumentError } from '#base/argument-error.ts';
import { readingOn } from '#calendar/clock-reading.ts';
import { loadText } from '#l10n/load-text.ts';
import { skinNamed } from '#ui/skin/skins.ts';
import { generatePaperGrain } from '#ui/texture/fibre-grain.ts';
import {
  doubleHourIndex,
  sceneTimeFromMoment,
  sceneTimeOf,
  type WallpaperSceneTime,
} from '../painting/scene-time.ts';
import { settledBirthDialFrame } from './settled-birth-dial.ts';
import { paintStyleA } from './style-a.ts';
import { paintStyleB } from './style-b.ts';
import { paintStyleD } from './style-d.ts';
import { paintStyleF } from './style-f.ts';
import { paintStyleG } from './style-g.ts';
import { paintStyleH } from './style-h.ts';
import { paintStyleI } from './style-i.ts';
import { paintStyleJ } from './style-j.ts';
import { paintStyleL } from './style-l.ts';
import { paintStyleN } from './style-n.ts';
import type { WallpaperMeData, WallpaperRenderRequest } from './wallpaper-request.ts';
import type { WallpaperPainter, WallpaperScene } from './wallpaper-scene.ts';
import { loadYearSkyStrip } from './year-sky-strip.ts';

const usualSeal = '霁川';

const birthTimeOf = (me: WallpaperMeData): WallpaperSceneTime =>
  sceneTimeOf(readingOn(me, me.hour, me.minute), me.offsetMinutes, me.offsetAt);

/** Gathers all that a picture is painted from; fails where the request lacks something. */
export async function prepareWallpaperPainter(
  request: WallpaperRenderRequest,
): Promise<WallpaperPainter> {
  const { style, moment, locale } = request;
  const text = await loadText(locale);
  // Style g shows no birth: it drops the birth data here, so its time comes from the moment even
  // if the request carries both.
  const me = style === 'g' ? undefined : request.me;
  const time = me ? birthTimeOf(me) : sceneTimeFromMoment(moment);
  // The argument is only the fallback: a birth that sets showsYear, even to false, decides for
  // itself.
  const sceneWith = (showsYearByItself: boolean): WallpaperScene => ({
    time,
    text,
    skin: skinNamed(request.skin),
    isHome: request.screen === 'home',
    showsYear: me?.showsYear ?? showsYearByItself,
  });
  switch (style) {
    case 'a': {
      // Only an explicit false hides the hour. Without birth data, or with isHourKnown left out,
      // the hour of the time is used.
      const hour = me?.isHourKnown === false ? undefined : time.local.hour;
      const scene = sceneWith(false);
      const frame = settledBirthDialFrame(text, scene.skin, { ...time.local, hour });
      // Light skins are of paper.
      await generatePaperGrain();
      return (pen, size, sharpness) => paintStyleA(pen, size, { ...scene, frame }, sharpness);
    }
    case 'b':
      return (pen, size) => paintStyleB(pen, size, sceneWith(false));
    case 'd':
      return (pen, size) => paintStyleD(pen, size, sceneWith(false));
    case 'f': {
      const { sealText = usualSeal, hasBadge = false } = me ?? {};
      const scene = { ...sceneWith(false), sealText, hasBadge };
      return (pen, size, sharpness) => paintStyleF(pen, size, scene, sharpness);
    }
    case 'g': {
      const { place } = request;
      // Inside an async function this throw becomes a rejected promise, and it comes before the
      // costly strip is loaded.
      if (!place) throw new ArgumentError('G 一年的天色需要 place');
      const scene = { ...sceneWith(false), place, strip: await loadYearSkyStrip(time, place) };
      return (pen, size) => paintStyleG(pen, size, scene);
    }
    case 'h':
      return (pen, size) => paintStyleH(pen, size, sceneWith(true));
    case 'i': {
      const scene = sceneWith(true);
      return (pen, size) => paintStyleI(pen, size, scene);
    }
    case 'j': {
      const scene = { ...sceneWith(false), branch: doubleHourIndex(time) };
      return (pen, size) => paintStyleJ(pen, size, scene);
    }
    case 'l': {
      const scene = { ...sceneWith(false), caption: request.caption };
      return (pen, size, sharpness) => paintStyleL(pen, size, scene, sharpness);
    }
    case 'n': {
      // With birth data only the birthplace counts. The place of the request is no substitute,
      // since it would put the birth under another sky without a word.
      const place = me ? me.birthplace : request.place;
      if (!place) throw new ArgumentError(me ? 'N 刻上我需要出生地 me.place' : 'N 需要 place');
      const { isHourKnown = true, hasBadge = false } = me ?? {};
      // The time still holds some hour when the true one is unknown, so the flag has to travel
      // with the scene.
      const scene = { ...sceneWith(false), place, isHourKnown, hasBadge };
      return (pen, size) => paintStyleN(pen, size, scene);
    }
  }
}
