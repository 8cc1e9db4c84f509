/*
 * Shows one of two previews, for a preset or for a birth, inside the same frame. Each keeps the
 * choices made on it as local state and, while rendering, derives a wallpaper request from them,
 * the present moment and a place or birth city. PreviewFrames gets that request; when there is
 * none because the place is unknown, it is told so. The birth city alone isn't local: a new one is
 * stored in the settings and comes back through useBirthCity.
 */
import { useEffect, useMemo, useState } from 'react';
import { logFeatureUse } from '#base/usage-log.ts';
import { useText } from '#l10n/use-text.tsx';
import { timeZoneLabel } from '#l10n/words/zone-labels.ts';
import { cityDisplayName } from '#natal/birth-summary.ts';
import { showPlacePicker } from '#place/picker/place-picker.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import type {
  BirthPreviewArgs,
  BirthWallpaperItem,
  PresetPreviewArgs,
  WallpaperPreviewArgs,
} from '#services/wallpaper-args.ts';
import {
  SettingsNavRow,
  SettingsRowCard,
  SettingsSwitchRow,
} from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useHasLayoutOverride } from '#ui/layout/use-device-layout.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { baseSkinKind, type SkinType } from '#ui/skin/skins.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { useRenderQueue } from '../wallpaper/use-render-queue.ts';
import { skinForStyle, wallpaperStyleTraits } from '../wallpaper/wallpaper-style.ts';
import { birthRequestOf } from './birth-wallpaper.ts';
import { liveRequestOf, needsPlace } from './live-request.ts';
import { placeOfCity, storeWallpaperBirthCity, wallpaperPlaceOf } from './places.ts';
import { presetVariantsFor } from './preset-variants.ts';
import styles from './preview.module.css';
import { SkinRow, StyleChips, VariantStrip } from './preview-choices.tsx';
import { PreviewFrames } from './preview-frames.tsx';
import { useKeptBirth } from './use-kept-birth.ts';
import { foundIn, useBirthCity, useObserverPlace } from './use-places.ts';
import { usePresent } from './use-present.ts';

/** Shows a wallpaper on two phones, lets it be changed and keeps it. */
export function WallpaperPreview(args: WallpaperPreviewArgs) {
  useEffect(() => logFeatureUse('wallpaper_preview', 'view'), []);
  // `in` looks at the key and not at its value, so birth arguments must not carry `preset` at all,
  // not even as undefined.
  return 'preset' in args ? <PresetPreview {...args} /> : <BirthPreview {...args} />;
}

/** It opens in the skin of the page around it. */
function useChosenSkin() {
  // The page's skin is only the starting value: if the page changes its skin later, the choice
  // made here stays.
  const page = baseSkinKind(useSkin());
  return useState<SkinType>(page);
}

/**
 * Handed to PreviewFrames as they are, not measured from its children, so they have to be changed
 * along with the controls below.
 */
const controlsHeights = { withSkins: 163, withoutSkins: 117, birth: 204 } as const;

/**
 * The choice is kept as a preset id and not as a position, so it still finds its picture when the
 * samples change with the moment or the language.
 */
function PresetPreview({ preset, presetId, moment: atFirst }: PresetPreviewArgs) {
  const { style } = preset;
  const text = useText();
  const type = useType();
  const queue = useRenderQueue();
  const [skin, setSkin] = useChosenSkin();
  const [chosenId, setChosenId] = useState(presetId);
  const moment = usePresent(atFirst);
  // `found` tells "still being read" (undefined) from "there is none" ('unknown'); `place` is
  // undefined for both, so whatever depends on the difference has to ask `found`.
  const found = useObserverPlace(moment);
  const place = foundIn(found);
  const samples = useMemo(() => presetVariantsFor(preset, moment, text), [preset, moment, text]);
  const offersSkins = wallpaperStyleTraits[style].skins.length > 1;
  // The state keeps the skin as it was picked, and `worn` is what skinForStyle makes of it for
  // this style.
  const worn = skinForStyle(style, skin);
  // The live picture has to stay first, since position 0 is also the fallback below. Samples take
  // the worn skin only where there is a choice of skins; otherwise they keep their own.
  const requests = [
    liveRequestOf(style, { text, moment, skin, place }),
    ...samples.map((sample) => (offersSkins ? { ...sample, skin: worn } : sample)),
  ];
  // A sample that shows what the present does is no longer offered.
  const chosen = Math.max(
    0,
    requests.findIndex((offered) => offered?.presetId === chosenId),
  );
  // If the chosen sample has gone, findIndex gives -1 and Math.max makes it 0, the live picture.
  // That entry can itself be undefined, hence the optional chaining further down.
  const request = requests[chosen];
  // While the cities are being read `found` is undefined, which doesn't count as lost, so the
  // strip goes on waiting.
  const isLost = needsPlace(style) && found === 'unknown';
  return (
    <PreviewFrames
      title={text(wallpaperStyleTraits[style].title)}
      queue={queue}
      request={request}
      skin={offersSkins ? worn : undefined}
      lacksPlace={!request && isLost}
      usageName={request?.presetId ?? style.toUpperCase()}
      controlsHeight={controlsHeights[offersSkins ? 'withSkins' : 'withoutSkins']}
    >
      <VariantStrip
        style={style}
        queue={queue}
        requests={requests}
        chosen={chosen}
        onChoose={(place) => setChosenId(requests[place]?.presetId)}
        isWaiting={!isLost}
      />
      {offersSkins && (
        <div className={styles.skinLine}>
          <span style={type.plain(12.5, { em: 0.06 })} aria-hidden="true">
            {text('finishTitle')}
          </span>
          <SkinRow style={style} chosen={skin} onChoose={setSkin} />
        </div>
      )}
    </PreviewFrames>
  );
}

function BirthPreview({ birth: asked }: BirthPreviewArgs) {
  const kept = useKeptBirth();
  // 'kept' follows the stored birth as it changes, while a birth that was passed in is used as it
  // is. The hook above runs in both cases, because hooks can't be called conditionally.
  const birth = asked === 'kept' ? kept : asked;
  const layer = useLayer();
  // Under a layout override the layer is left open, and the preview merely shows nothing.
  const isEmbedded = useHasLayoutOverride();
  const isGone = birth === undefined;
  useEffect(() => {
    // Removed on another device, perhaps.
    if (isGone && !isEmbedded) layer?.dismiss();
  }, [isGone, isEmbedded, layer]);
  // The effect runs after rendering, so a missing birth has to be survived here too. Below this
  // point the birth is always defined.
  return birth && <BirthChoices birth={birth} />;
}

const birthStyles = ['n', 'a'] as const;

function BirthChoices({ birth }: { readonly birth: BirthWallpaperItem }) {
  const { platform } = useServices();
  const text = useText();
  const queue = useRenderQueue();
  const moment = usePresent();
  const [style, setStyle] = useState<(typeof birthStyles)[number]>('n');
  const [skin, setSkin] = useChosenSkin();
  const [showsYear, setShowsYear] = useState(false);
  const found = useBirthCity(birth);
  // Undefined both while the cities are read and when none is found; `lacksPlace` below asks
  // `found` to tell the two apart.
  const city = foundIn(found)?.city;
  const worn = skinForStyle(style, skin);
  const request = birthRequestOf(birth, {
    ...{ text, moment, style, showsYear, device: platform.zone },
    skin: worn,
    // birthRequestOf supplies the offset when it calls this; without a city the answer is
    // undefined.
    placeAt: (offsetMinutes) => city && wallpaperPlaceOf(text, placeOfCity(city), offsetMinutes),
  });
  return (
    <PreviewFrames
      title={text('makeItMine')}
      queue={queue}
      request={request}
      skin={worn}
      lacksPlace={!request && found === 'unknown'}
      usageName={style.toUpperCase()}
      controlsHeight={controlsHeights.birth}
    >
      <StyleChips
        label={text('makeItMine')}
        offered={birthStyles}
        chosen={style}
        onChoose={setStyle}
      />
      <div className={styles.card}>
        <SettingsRowCard>
          <SettingsNavRow
            title={text('finishTitle')}
            trailing={<SkinRow style={style} chosen={skin} onChoose={setSkin} />}
          />
          <SettingsSwitchRow
            title={text('natalHideYear')}
            value={!showsYear}
            testId="wallpaper-hide-year"
            onChanged={(isHidden) => setShowsYear(!isHidden)}
          />
          {style === 'n' && <BirthCityRow birth={birth} />}
        </SettingsRowCard>
      </div>
    </PreviewFrames>
  );
}

function BirthCityRow({ birth }: { readonly birth: BirthWallpaperItem }) {
  const { location, settings } = useServices();
  const text = useText();
  // The same hook as in BirthChoices, so the row names the city that the picture is made with.
  const known = foundIn(useBirthCity(birth));
  const cityName = known ? cityDisplayName(text, known.city) : '';
  // Only the guessed case shows this: the label of the birth's time zone, or the city's name where
  // the birth has no zone.
  const zone = birth.timezone ? timeZoneLabel(text, birth.timezone) : cityName;
  const change = async () => {
    // Remembered before the picker opens, since the wait may be long. If the scope has changed by
    // the time a city is picked, the choice is dropped and not written under the new scope.
    const { scope } = settings;
    const place = await showPlacePicker({ service: location, cityOnly: true });
    if (place?.value === undefined || settings.scope !== scope) return;
    await keepChange(storeWallpaperBirthCity(settings, place.value));
  };
  return (
    <SettingsNavRow
      title={text('birthCityLabel')}
      {...(known?.isGuessed
        ? { subtitle: text('dialLightEstimatedFromZone', { zone }) }
        : { value: cityName })}
      chevron
      testId="wallpaper-place"
      onTap={() => void change()}
    />
  );
}
