/*
 * Lays out the wallpapers to choose from, either in one column or, in a wide landscape window, as
 * a list with a preview beside it. The page gathers the render queue, the moment, the skin and the
 * found place into one gallery object and hands it down, so that the parts draw the same present.
 * What a tap does is settled by `open`: in the wide layout it stores the choice in the page's
 * state, which comes back down and picks the preview, and otherwise it goes to the preview's
 * route.
 */
import { useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { openRoute } from '#services/routes.ts';
import { shownPresets, type WallpaperPreviewArgs } from '#services/wallpaper-args.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { BackButton } from '#ui/controls/icon-button.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { SettingsNavRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { ScreenFrame } from '#ui/pages/screen-frame.tsx';
import { baseSkinKind } from '#ui/skin/skins.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { useRenderQueue } from '../wallpaper/use-render-queue.ts';
import { wallpaperStyleTraits } from '../wallpaper/wallpaper-style.ts';
import { BirthCard } from './birth-card.tsx';
import styles from './gallery.module.css';
import type { Gallery } from './gallery.ts';
import { liveRequestOf } from './live-request.ts';
import { PresetEntry } from './preset-entry.tsx';
import { Thumbnail } from './thumbnail.tsx';
import { useKeptBirth } from './use-kept-birth.ts';
import { foundIn, useObserverPlace } from './use-places.ts';
import { usePresent } from './use-present.ts';
import { WallpaperPreview } from './wallpaper-preview.tsx';

/** All wallpapers; in wide windows the chosen one stands beside them. */
export function WallpaperGalleryPage() {
  const text = useText();
  const queue = useRenderQueue();
  const skin = baseSkinKind(useSkin());
  const moment = usePresent();
  const found = useObserverPlace(moment);
  // Undefined until something is tapped in the wide layout. It is kept here and not in
  // `ListAndPreview`, so that it outlives a change to the single column and back.
  const [choice, setChoice] = useState<WallpaperPreviewArgs>();
  const isWide = useIsWideLandscapeView();
  const gallery: Gallery = {
    ...{ queue, moment, skin },
    // An undefined request doesn't tell whether a place may still come. `lacksPlace` does, and the
    // rows use it to choose between a waiting thumbnail and a still one.
    liveRequest: (style) => liveRequestOf(style, { text, moment, skin, place: foundIn(found) }),
    lacksPlace: found === 'unknown',
    open: isWide ? setChoice : (args) => void openRoute('wallpaperPreview', args),
  };
  return isWide ? (
    <ListAndPreview gallery={gallery} choice={choice} />
  ) : (
    <SingleColumn gallery={gallery} />
  );
}

/**
 * Styles serve as keys here as in the wide list, so no two shown presets may share one.
 */
function SingleColumn({ gallery }: { readonly gallery: Gallery }) {
  const text = useText();
  const type = useType();
  return (
    <div className={styles.page}>
      <BackButton className={styles.back} />
      <h1 className={styles.title} style={type.display(26, { height: 1.3, em: 0.12 })}>
        <FittedText lines={2} wholeWords>
          {text('wallpaperGalleryTitle')}
        </FittedText>
      </h1>
      <div className={styles.birth}>
        <BirthCard gallery={gallery} />
      </div>
      {shownPresets.map((preset) => (
        <PresetEntry key={preset.style} preset={preset} gallery={gallery} />
      ))}
    </div>
  );
}

interface ListAndPreviewProps {
  readonly gallery: Gallery;
  readonly choice: WallpaperPreviewArgs | undefined;
}

const rowWidth = 42;

/**
 * The preview is given the page's moment after the spread of `shown`, so it follows the present of
 * the page even if the choice was tapped at an earlier moment.
 */
function ListAndPreview({ gallery, choice }: ListAndPreviewProps) {
  const text = useText();
  // A chosen birth counts only while one is kept. Without it the preview falls back to the first
  // preset and the card loses its selection.
  const birth = useKeptBirth();
  const { queue, moment, lacksPlace } = gallery;
  // Shown before the first tap, so the second pane isn't empty. This needs at least one shown
  // preset.
  const first: WallpaperPreviewArgs = { preset: shownPresets[0]!, moment };
  // The birth may have been removed since.
  const shown = choice && ('preset' in choice || birth) ? choice : first;
  // Undefined means that a birth is on view, which is how `BirthCard` learns that it is selected.
  // For a preset the style also goes into the preview's key together with `presetId`, so another
  // style or sample mounts a fresh preview instead of keeping the state of the last one.
  const style = 'preset' in shown ? shown.preset.style : undefined;
  return (
    <div className={styles.ground}>
      <AdaptiveSplit
        kind="list"
        first={
          <SettingsPage title={text('wallpaperGalleryTitle')} backLabel={text('settingsTitle')}>
            <div className={styles.birth}>
              <BirthCard gallery={gallery} isSelected={style === undefined} />
            </div>
            <SettingsSection>
              {shownPresets.map((preset) => (
                <SettingsNavRow
                  key={preset.style}
                  title={text(wallpaperStyleTraits[preset.style].title)}
                  subtitle={text(wallpaperStyleTraits[preset.style].caption)}
                  selected={preset.style === style}
                  testId={`wallpaper-collection-${preset.style.toUpperCase()}`}
                  onTap={() => gallery.open({ preset, moment })}
                  trailing={
                    <span className={styles.rowPicture}>
                      <Thumbnail
                        queue={queue}
                        request={gallery.liveRequest(preset.style)}
                        width={rowWidth}
                        isWaiting={!lacksPlace}
                      />
                    </span>
                  }
                />
              ))}
            </SettingsSection>
          </SettingsPage>
        }
        second={
          <ScreenFrame screen="wallpaperPreview">
            <WallpaperPreview
              key={'preset' in shown ? `${style}-${shown.presetId}` : 'birth'}
              {...shown}
              moment={moment}
            />
          </ScreenFrame>
        }
      />
    </div>
  );
}
