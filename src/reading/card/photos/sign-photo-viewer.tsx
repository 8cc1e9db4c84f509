import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { clamp } from '#base/numbers.ts';
import { readingAt } from '#calendar/clock-reading.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { pointBetween } from '#l10n/line-breaks.ts';
import { clockText } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useServices } from '#services/use-services.ts';
import { photoKey, type SignPhotoRef } from '#store/photos/photo-ref.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { ownKey } from '#ui/controls/own-key.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { PhotoViewerCloseButton } from '#ui/controls/small-buttons.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { trackDrag } from '#ui/gestures/track-drag.ts';
import { useDeviceLayout, useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { useIsRightToLeft } from '#ui/layout/use-direction.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { easeInOut, leave } from '#ui/motion/curves.ts';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import { motionDuration, prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushOverlayRoute } from '#ui/pages/page-routes.tsx';
import { showConfirmDialog } from '#ui/sheets/confirm-dialog.tsx';
import { liftToasts } from '#ui/sheets/toast.ts';
import readerStyles from '#ui/text/for-readers.module.css';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { useListenable } from '#ui/use-value.ts';
import { PhotoPicture } from './photo-picture.tsx';
import { PhotoZoom } from './photo-zoom.ts';
import { saveSignPhotoToGallery } from './save-photo.ts';
import styles from './sign-photo-viewer.module.css';
import { flightMs, usePhotoFlight } from './use-photo-flight.ts';

interface SignPhotoViewerProps {
  /** Those that the viewer was opened on, whoever signs in meanwhile. */
  readonly readings: ScopeReadings;
  readonly signId: string;
  readonly index: number;
  readonly onChanged?: (() => void) | undefined;
}

/** Shows a sign's photos over everything; completes when it is closed. */
export async function openPhotoViewer(props: SignPhotoViewerProps): Promise<void> {
  await pushOverlayRoute(<SignPhotoViewer {...props} />, {
    screen: 'photoViewer',
    opaque: false,
    enterMs: flightMs.coming,
    exitMs: flightMs.leaving,
    fade: true,
  });
}

const closePixels = 110;
const flingPixelsPerSecond = 800;
const spring = { mass: 1, stiffness: 260, damping: 30 };

function SignPhotoViewer({ readings, signId, index: startIndex, onChanged }: SignPhotoViewerProps) {
  const services = useServices();
  const { sound, platform } = services;
  useListenable(services.readings.changes);
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const { size, padding } = useDeviceLayout();
  const isWide = useIsWideLandscapeView();
  const way = useIsRightToLeft() ? -1 : 1;
  const photos = readings.signPhotoRefs(signId);
  const count = photos.length;
  const [wanted, setWanted] = useState(startIndex);
  const index = clamp(wanted, 0, Math.max(0, count - 1));
  const [isChromeShown, setChromeShown] = useState(true);
  const [deleting, setDeleting] = useState<string>();
  const [zoom] = useState(() => new PhotoZoom());
  const [page] = useState(
    () =>
      new AnimatedValue({
        value: startIndex,
        spring,
        tolerance: { distance: 0.001, velocity: 0.01 },
      }),
  );
  const [pull] = useState(() => new AnimatedValue({ spring }));
  const [sideways] = useState(() => new AnimatedValue({ spring }));
  const view = useRef<HTMLDivElement>(null);
  const pages = useRef<HTMLDivElement>(null);

  useEffect(() => sound.lightHaptic(), [sound]);
  useEffect(() => liftToasts(padding.bottom + 66), [padding.bottom]);
  useEffect(() => {
    if (count === 0) layer?.dismiss();
  }, [count, layer]);

  const stayAt = useCallback(
    (place: number) => {
      setWanted(place);
      page.jumpTo(place);
    },
    [page],
  );
  useSamePhoto(photos.map(photoKey), index, stayAt);
  const photo = photos[index];
  usePhotoFlight(view, photo && photoKey(photo));

  const goTo = useCallback(
    (next: number) => {
      setWanted(next);
      zoom.reset();
      return page.animateTo(next, { durationMs: motionDuration(240), curve: easeInOut });
    },
    [page, zoom],
  );

  useLayoutEffect(() => {
    const draw = () => {
      const pulled = clamp(pull.value / 400, 0, 1);
      view.current?.style.setProperty('--pulled', `${pulled}`);
      const strip = pages.current;
      if (!strip) return;
      for (const element of strip.children as HTMLCollectionOf<HTMLElement>) {
        const place = Number(element.dataset.page);
        const x = (place - page.value) * way * strip.clientWidth;
        const isHeld = place === index;
        const [dx, dy] = isHeld ? [sideways.value, pull.value] : [0, 0];
        const scale = isHeld ? 1 - 0.35 * pulled : 1;
        element.style.transform = `translate(${x + dx}px, ${dy}px) scale(${scale})`;
      }
    };
    draw();
    const redraw = () => drawThisFrame(draw);
    const stops = [page, pull, sideways].map((value) => value.listen(redraw));
    return () => {
      for (const stop of stops) stop();
    };
  });

  // A photo may come or go while a finger is on the page.
  const latest = useRef({ way, count, index });
  latest.current = { way, count, index };
  useEffect(() => {
    const element = pages.current;
    if (!element) return;
    let isVertical = false;
    let from = 0;
    return trackDrag(element, {
      accept: (offset) => {
        if (zoom.isZoomed || zoom.isPinching) return false;
        isVertical = Math.abs(offset.y) > Math.abs(offset.x);
        from = page.value;
        return true;
      },
      onMove({ x, y }) {
        if (isVertical) {
          pull.jumpTo(Math.max(0, y));
          sideways.jumpTo(x);
        } else {
          const { way, count } = latest.current;
          page.jumpTo(clamp(from - (x * way) / element.clientWidth, -0.2, count - 0.8));
        }
      },
      onEnd({ velocity, dragged }) {
        if (!dragged) return;
        if (isVertical) {
          if (pull.value > closePixels || velocity.y > flingPixelsPerSecond) {
            layer?.dismiss();
            return;
          }
          const instant = prefersReducedMotion();
          void pull.springTo(0, { instant, velocity: velocity.y });
          void sideways.springTo(0, { instant });
          return;
        }
        const { way, count, index } = latest.current;
        const flung = Math.abs(velocity.x) > 300 ? -Math.sign(velocity.x) * way : 0;
        const next = clamp(
          flung ? Math.round(from) + flung : Math.round(page.value),
          0,
          Math.max(0, count - 1),
        );
        if (next !== index) sound.selectionHaptic();
        setWanted(next);
        void page.springTo(next, { instant: prefersReducedMotion() });
      },
    });
  }, [page, pull, sideways, zoom, layer, sound]);

  async function deletePhoto(photo: SignPhotoRef): Promise<void> {
    if (deleting) return;
    const isSure = await showConfirmDialog({
      title: text('cardDeletePhotoConfirm'),
      message: '',
      confirmLabel: text('deleteAction'),
      destructive: true,
    });
    if (!isSure) return;
    const key = photoKey(photo);
    setDeleting(key);
    const shown = pages.current?.querySelector(`[data-page="${index}"]`);
    const fade = shown?.animate([{ opacity: 1 }, { opacity: 0 }], {
      duration: prefersReducedMotion() ? 150 : 120,
      easing: leave.css,
      fill: 'forwards',
    });
    await fade?.finished.catch(() => {});
    if (count > 1) await goTo(index + 1 < count ? index + 1 : index - 1);
    if (await keepChange(readings.removeSignPhoto(signId, photo))) onChanged?.();
    else fade?.cancel();
    setDeleting(undefined);
  }

  const nowOffset = photo?.createdAt && platform.zone.offsetMinutesAt(photo.createdAt);
  const takenAt =
    photo?.createdAt !== undefined && nowOffset !== undefined
      ? clockText(text, readingAt(photo.createdAt, Number(nowOffset)))
      : undefined;
  const numberOf = (place: number) => text('photoNumber', { number: place + 1, total: count });
  const quiet = type.plain(13, { em: 0.16 });

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys are those of any gallery
    <div
      ref={view}
      className={styles.viewer}
      data-chrome={isChromeShown || undefined}
      data-wide={isWide || undefined}
      style={{ width: size.width, height: size.height }}
      onKeyDown={(event) => {
        const step = { ArrowRight: way, ArrowLeft: -way }[ownKey(event)];
        const next = index + (step ?? 0);
        if (!step || next < 0 || next >= count) return;
        event.preventDefault();
        goTo(next);
      }}
    >
      <h2 className={readerStyles.forReaders}>{text('photosTitle')}</h2>
      <SpokenStatus>
        {count > 0 ? joinTexts(text, [numberOf(index), takenAt]) : undefined}
      </SpokenStatus>
      <div className={styles.ground} />
      {/* biome-ignore lint/a11y: a touch only shows and hides what is there for the keyboard too */}
      <div ref={pages} className={styles.pages} onClick={() => setChromeShown((shown) => !shown)}>
        {photos.map(
          (each, place) =>
            Math.abs(place - index) <= 1 && (
              <PhotoPage
                key={photoKey(each)}
                photo={each}
                place={place}
                label={numberOf(place)}
                zoom={place === index ? zoom : undefined}
              />
            ),
        )}
      </div>

      {isWide && (
        <>
          <IconButton
            icon="back"
            className={styles.previous}
            label={text('previousPhotoAction')}
            enabled={index > 0}
            testId="photo-previous"
            onTap={() => goTo(index - 1)}
          />
          <IconButton
            icon="forward"
            className={styles.next}
            label={text('nextPhotoAction')}
            enabled={index < count - 1}
            testId="photo-next"
            onTap={() => goTo(index + 1)}
          />
        </>
      )}

      <div className={styles.top} style={{ top: padding.top + 2 }}>
        <span dir="ltr" style={type.plain(12.5)} aria-hidden>
          <b>{count === 0 ? 0 : index + 1}</b> / {count}
          {takenAt && pointBetween + takenAt}
        </span>
        <PhotoViewerCloseButton onTap={() => layer?.dismiss()} />
      </div>
      <div className={styles.bottom} style={{ bottom: padding.bottom + 14 }}>
        <Pressable
          style={quiet}
          enabled={photo !== undefined && !deleting}
          onTap={() => photo && void deletePhoto(photo)}
        >
          {text('deleteAction')}
        </Pressable>
        <span className={styles.dots}>
          {count > 1 &&
            photos.map((each, place) => (
              <i key={photoKey(each)} data-here={place === index || undefined} />
            ))}
        </span>
        <Pressable
          style={quiet}
          enabled={photo !== undefined}
          onTap={() => photo && void saveSignPhotoToGallery(services, photo)}
        >
          {text('saveToAlbumAction')}
        </Pressable>
      </div>
    </div>
  );
}

/** Keeps the photo in the middle while others come and go, on this device or on another. */
function useSamePhoto(
  keys: readonly string[],
  index: number,
  stayAt: (place: number) => void,
): void {
  const last = useRef({ all: keys.join(), middle: keys[index] });
  useLayoutEffect(() => {
    const all = keys.join();
    const place = all === last.current.all ? index : keys.indexOf(last.current.middle ?? '');
    const next = place < 0 ? index : place;
    if (all !== last.current.all) stayAt(next);
    last.current = { all, middle: keys[next] };
  });
}

interface PhotoPageProps {
  readonly photo: SignPhotoRef;
  readonly place: number;
  readonly label: string;
  /** Of the photo in the middle. */
  readonly zoom: PhotoZoom | undefined;
}

function PhotoPage({ photo, place, label, zoom }: PhotoPageProps) {
  const ref = useRef<HTMLDivElement>(null);
  useEffect(() => (ref.current && zoom ? zoom.attach(ref.current) : undefined), [zoom]);
  return (
    <div
      className={styles.page}
      data-page={place}
      data-testid={`viewer-page-${place}`}
      aria-hidden={!zoom}
    >
      <div ref={ref} className={styles.zoomed} data-in-middle={zoom && ''}>
        <PhotoPicture
          photo={photo}
          fit="contain"
          className={styles.photo}
          label={label}
          isWanted={zoom !== undefined}
        />
      </div>
    </div>
  );
}
