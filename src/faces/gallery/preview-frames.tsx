/*
 * Shows a wallpaper on a lock screen and a home screen, with the caller's controls below and a
 * button that saves or sets it. One request becomes a pair, which `useShownPictures` draws into
 * the two canvases. Once they have come to rest, the pair goes to the saving object to be
 * prepared, and a tap on the button passes on the current pair. The state of that object decides
 * what the button says and whether it can be tapped. It is made once per page and closed on
 * unmount.
 */
import { type ReactNode, type RefObject, useContext, useEffect, useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useHasLayoutOverride } from '#ui/layout/use-device-layout.tsx';
import { useSize } from '#ui/layout/use-size.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { liftToasts } from '#ui/sheets/toast.ts';
import type { SkinType } from '#ui/skin/skins.ts';
import readerStyles from '#ui/text/for-readers.module.css';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { useValue } from '#ui/use-value.ts';
import type { WallpaperRenderQueue } from '../wallpaper/render-queue.ts';
import { WallpaperRendering } from '../wallpaper/use-render-queue.ts';
import type { WallpaperRenderRequest } from '../wallpaper/wallpaper-request.ts';
import { deviceAspect, pictureSizeOf, previewFrameWidth } from './frame-size.ts';
import { PhoneFrame } from './phone-frame.tsx';
import styles from './preview.module.css';
import { pixelsOf } from './thumbnail.tsx';
import { useShownPictures } from './use-shown-pictures.ts';
import { type ScreenPair, WallpaperSaving } from './wallpaper-saving.ts';

interface PreviewFramesProps {
  readonly title: string;
  readonly queue: WallpaperRenderQueue;
  /** For the lock screen; nothing while there can be no picture. */
  readonly request: WallpaperRenderRequest | undefined;
  /** The skin that it comes in; a style with colours of its own has none. */
  readonly skin: SkinType | undefined;
  /** Nobody knows the place that it needs. */
  readonly lacksPlace: boolean;
  /** What the usage log calls it. */
  readonly usageName: string;
  /** How much room its controls take, usually. */
  readonly controlsHeight: number;
  readonly children: ReactNode;
}

/**
 * The order must be that of `pairOf`, as the index of a screen picks its request, its canvas and
 * whether it is shown.
 */
const screens = ['lock', 'home'] as const;

/**
 * The two requests differ in their screen alone, so both phones show the same moment, skin and
 * sample. The first is passed through as it came and has to be the one for the lock screen.
 */
const pairOf = (request: WallpaperRenderRequest): ScreenPair => [
  request,
  { ...request, screen: 'home' },
];

/** A wallpaper on two phones, with the controls that change it and the button that keeps it. */
export function PreviewFrames(props: PreviewFramesProps) {
  const { title, queue, request, skin, lacksPlace, usageName, controlsHeight, children } = props;
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const isEmbedded = useHasLayoutOverride();
  const { padding } = useWindowData();
  const [page, size] = useSize<HTMLDivElement>();
  // Until the page has been measured the width is 0, and neither frames nor a picture size are
  // given out.
  const width = size ? previewFrameWidth(size, padding, controlsHeight) : 0;
  const aspect = size ? deviceAspect(size) : 0;

  const saving = useSaving();
  const state = useValue(saving.state);
  // False until the platform has answered, so the button starts with the label for saving.
  const canSet = useCanSet();
  // Without a request there is no pair, and the button is disabled.
  const pair = request && pairOf(request);
  // Preparing begins only when the pictures are quiet, so quick changes of the controls don't each
  // start one. The promise isn't awaited; progress comes back through the state.
  const { canvasRef, isShown } = useShownPictures({
    queue,
    pair,
    size: size && pictureSizeOf(pixelsOf(width)),
    onQuiet: (settled, signal) => void saving.prepare(settled, signal),
  });
  const action = useToastsAbove<HTMLDivElement>();
  const isPreparing = state === 'preparing';
  // Only the words depend on this: a tap calls the same `save` either way.
  const saveLabel = text(canSet ? 'wallpaperSetAsWallpaper' : 'saveButtonLabel');

  // When embedded, the page shows its title and has no close button. Otherwise the title is there
  // for screen readers only and the button dismisses the layer. The attribute is left out, not set
  // to false, when the page isn't embedded.
  return (
    <div ref={page} className={styles.page} data-embedded={isEmbedded || undefined}>
      <div className={styles.scroller}>
        {isEmbedded ? (
          <h2 className={styles.title} style={type.display(28, { height: 1.3 })}>
            <FittedText lines={2} wholeWords>
              {title}
            </FittedText>
          </h2>
        ) : (
          <>
            <h1 className={readerStyles.forReaders}>{title}</h1>
            <IconButton
              className={styles.close}
              icon="close"
              size={22}
              label={text('closeAction')}
              testId="wallpaper-close"
              onTap={() => layer?.dismiss()}
            />
          </>
        )}
        <div className={styles.frames}>
          {size &&
            screens.map((screen, place) => (
              <PhoneFrame
                key={screen}
                screen={screen}
                request={pair?.[place]}
                skin={skin}
                canvas={canvasRef(place as 0 | 1)}
                isShown={isShown(place as 0 | 1)}
                isWaiting={!lacksPlace}
                width={width}
                aspect={aspect}
              />
            ))}
        </div>
        {lacksPlace && (
          <p className={styles.lack} style={type.plain(13, { height: 1.5 })}>
            {text('wallpaperLacksPlace')}
          </p>
        )}
        {children}
      </div>
      <div ref={action} className={styles.action}>
        <Pressable
          className={styles.save}
          style={type.plain(16, { weight: 500, em: 0.12 })}
          radius={24}
          enabled={pair !== undefined && !isPreparing}
          testId="wallpaper-save"
          onTap={() => pair && void saving.save({ pair, usageName, text })}
        >
          <FittedText lines={2}>{isPreparing ? text('imagePreparing') : saveLabel}</FittedText>
        </Pressable>
      </div>
      <SpokenStatus>
        {isPreparing
          ? text('imagePreparing')
          : lacksPlace
            ? text('wallpaperLacksPlace')
            : undefined}
      </SpokenStatus>
    </div>
  );
}

/** What was said of a picture leaves the button free for the next one. */
function useToastsAbove<Kind extends HTMLElement>(): RefObject<Kind | null> {
  const [ref, size] = useSize<Kind>();
  const { padding } = useWindowData();
  const { onTop } = useMotionSettings();
  // Undefined until the button row is measured. A row of 80 over a padding of 34 lifts the toasts
  // by 114.
  const height = size && size.height + padding.bottom;
  // Only the page on top lifts them. What `liftToasts` returns is the cleanup of the effect, so
  // the lift ends before another height is set, when another page comes on top, and on unmount.
  useEffect(() => {
    if (onTop && height) return liftToasts(height);
  }, [onTop, height]);
  return ref;
}

/** What was begun is let go of when the page is left. */
function useSaving(): WallpaperSaving {
  const { platform } = useServices();
  const render = useContext(WallpaperRendering);
  const layer = useLayer();
  // A function, so that the phase is read when saving asks for it and not when the page is first
  // rendered.
  const isLeft = () => layer?.phase === 'leaving';
  // The initializer runs for the first render only. A platform, renderer or layer that changes
  // later doesn't reach this object.
  const [saving] = useState(() => new WallpaperSaving({ platform, render, isLeft }));
  // Closes the saving object on unmount, which is why it must belong to one page and not be
  // shared.
  useEffect(() => () => saving.close(), [saving]);
  return saving;
}

function useCanSet(): boolean {
  const { wallpapers } = useServices().platform;
  const [canSet, setCanSet] = useState(false);
  useEffect(() => {
    // If the question fails, the answer stays false and the button keeps offering to save.
    wallpapers.isSupported().then(setCanSet, () => {});
  }, [wallpapers]);
  return canSet;
}
