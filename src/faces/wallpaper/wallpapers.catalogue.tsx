/*
 * Shows wallpapers for freely chosen inputs. The controls write to four pieces of state; a memo
 * joins the choices, moment and offset into one request, and each picture gets that request moved
 * on by its own number of days. All pictures share a single render queue. The labels and values of
 * the selects are also what the browser bench looks for, so renaming them breaks it.
 */
import { type CSSProperties, useMemo, useState } from 'react';
import { instantOfReading, msPerDay, readingOn } from '#calendar/clock-reading.ts';
import { type LocaleName, localeNames } from '#l10n/locales.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { type SkinType, skinTypes } from '#ui/skin/skins.ts';
import { RenderedWallpaperImage } from './rendered-wallpaper-image.tsx';
import { useRenderQueue } from './use-render-queue.ts';
import type {
  WallpaperMeData,
  WallpaperPlace,
  WallpaperRenderRequest,
} from './wallpaper-request.ts';
import {
  type WallpaperScreen,
  type WallpaperStyle,
  wallpaperScreens,
  wallpaperStyles,
} from './wallpaper-style.ts';
import styles from './wallpapers.catalogue.module.css';

/**
 * The keys are the options of the select. A name is a message key, put into the language of the
 * page rather than the one chosen for the picture; the last entry has none, to show a place with
 * coordinates only.
 */
const places: Readonly<
  Record<string, Omit<WallpaperPlace, 'name'> & { readonly name?: FixedMessageKey }>
> = {
  Shanghai: { name: 'cityShanghai', latitude: 31.23, longitude: 121.47, offsetMinutes: 480 },
  Singapore: { name: 'citySingapore', latitude: 1.35, longitude: 103.82, offsetMinutes: 480 },
  Reykjavik: { name: 'cityReykjavik', latitude: 64.15, longitude: -21.94, offsetMinutes: 0 },
  Sydney: { name: 'citySydney', latitude: -33.87, longitude: 151.21, offsetMinutes: 600 },
  'Without a name': { latitude: 31.23, longitude: 121.47, offsetMinutes: 480 },
};

type Birth = 'None' | 'To the minute' | 'With its year' | 'Without its hour';

/**
 * Width and height in pixels. All three have the same shape, 9 to 20, so changing the size changes
 * the sharpness but not the layout of the page.
 */
const sizes = { Thumbnail: [216, 480], Preview: [1080, 2400], File: [1440, 3200] } as const;

interface Choice {
  readonly style: WallpaperStyle;
  readonly screen: WallpaperScreen;
  readonly skin: SkinType;
  readonly locale: LocaleName;
  readonly place: string;
  readonly birth: Birth;
  readonly size: keyof typeof sizes;
}

/**
 * The mapped type ties each list to the values its field may take. The order of the keys is the
 * order of the selects, and each key is also its label.
 */
const choices: { readonly [Name in keyof Choice]: readonly Choice[Name][] } = {
  style: wallpaperStyles,
  screen: wallpaperScreens,
  skin: skinTypes,
  locale: localeNames,
  place: [...Object.keys(places), 'None'],
  birth: ['None', 'To the minute', 'With its year', 'Without its hour'],
  size: ['Thumbnail', 'Preview', 'File'],
};

/**
 * The hour and minute are filled in even where the hour is unknown; isHourKnown alone tells the
 * difference. The offset stays at 480 whatever the birthplace, which is undefined when no place is
 * chosen.
 */
const birthOf = (birth: Birth, birthplace: WallpaperPlace | undefined): WallpaperMeData => ({
  ...{ year: 1990, month: 5, day: 12, hour: 8, minute: 45, offsetMinutes: 480 },
  isHourKnown: birth !== 'Without its hour',
  showsYear: birth === 'With its year',
  sealText: '佐藤',
  hasBadge: true,
  birthplace,
});

/** Each picture for any moment, place, skin, language and size, alone or many at once. */
function WallpapersPage() {
  const text = useText();
  const [choice, setChoice] = useState<Choice>({
    ...{ style: 'h', screen: 'lock', skin: 'ink', locale: text.localeName },
    ...{ place: 'Shanghai', birth: 'None', size: 'Preview' },
  });
  // Kept in the format of a datetime-local input, without a zone; the offset beside it decides
  // which instant it means.
  const [moment, setMoment] = useState('2026-03-25T15:40');
  const [offsetMinutes, setOffsetMinutes] = useState(480);
  const [count, setCount] = useState(1);
  const queue = useRenderQueue();

  // The offset of the moment comes from its own field, so choosing Sydney moves the place but
  // leaves the clock as it was.
  const request = useMemo((): WallpaperRenderRequest => {
    const { style, screen, skin, locale, birth } = choice;
    // None is not a key of places, so this is undefined and the request goes without a place.
    const found = places[choice.place];
    const place = found && { ...found, name: found.name ? text(found.name) : '' };
    // Splitting at whatever isn't a digit turns 2026-03-25T15:40 into 2026, 3, 25, 15 and 40.
    // Seconds, if the input gives them, are dropped.
    const [year = 2026, month = 1, day = 1, hour, minute] = moment.split(/\D/).map(Number);
    // Read as local time first and then turned into an instant: 15:40 at 480 minutes is 07:40 UTC.
    const local = readingOn({ year, month, day }, hour, minute);
    return {
      ...{ style, screen, skin, locale, place },
      moment: { instantMs: instantOfReading(local, offsetMinutes), offsetMinutes },
      me: birth === 'None' ? undefined : birthOf(birth, place),
    };
  }, [choice, moment, offsetMinutes, text]);

  const [width, height] = sizes[choice.size];
  // These only set the size on the page; the pixels of a picture still follow the chosen size,
  // even when 26 are shown small. The cast is needed because CSSProperties doesn't know custom
  // properties.
  const look = {
    '--picture-width': count > 1 ? '108px' : '340px',
    '--picture-shape': `${width} / ${height}`,
  } as CSSProperties;
  return (
    <main className={styles.page} style={look}>
      <div className={styles.choices}>
        {(Object.keys(choices) as (keyof Choice)[]).map((name) => (
          <label key={name}>
            {name}
            <select
              value={choice[name]}
              onChange={({ target }) => setChoice({ ...choice, [name]: target.value })}
            >
              {choices[name].map((value) => (
                <option key={value}>{value}</option>
              ))}
            </select>
          </label>
        ))}
        <input
          type="datetime-local"
          aria-label="moment"
          value={moment}
          onChange={({ target }) => target.value && setMoment(target.value)}
        />
        <label>
          minutes ahead of UTC
          <input
            type="number"
            value={offsetMinutes}
            onChange={({ target }) => setOffsetMinutes(Number(target.value))}
          />
        </label>
        <label>
          <input
            type="checkbox"
            checked={count > 1}
            onChange={({ target }) => setCount(target.checked ? 26 : 1)}
          />
          26 days at once
        </label>
      </div>
      <div className={styles.pictures}>
        {Array.from({ length: count }, (_, day) => (
          <RenderedWallpaperImage
            key={day}
            queue={queue}
            request={daysLater(request, day)}
            size={{ width, height }}
            className={styles.picture}
            placeholder={<div className={styles.placeholder} />}
          />
        ))}
      </div>
    </main>
  );
}

/**
 * Whole days are added under a fixed offset, so the clock shows the same time in each picture.
 * From 25 March, the 26 pictures run to 19 April, as the first is moved by 0 days and the last by
 * 25.
 */
const daysLater = (request: WallpaperRenderRequest, days: number): WallpaperRenderRequest => {
  const { instantMs, offsetMinutes } = request.moment;
  return { ...request, moment: { instantMs: instantMs + days * msPerDay, offsetMinutes } };
};

export default {
  id: 'wallpapers',
  title: 'Wallpapers',
  Component: WallpapersPage,
} satisfies CataloguePage;
