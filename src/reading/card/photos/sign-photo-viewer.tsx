/*
 * Draws one sign's photos as an overlay that can be paged, zoomed, saved from and deleted from.
 * The list comes from the readings on each render, and usePhotoPages turns its keys into the index
 * that the counter, dots, buttons and flight share. Only the photo in the middle and its direct
 * neighbours are in the page, and the middle one gets the single PhotoZoom. Closing goes through
 * the layer's dismiss, whether by the button, by a pull down or because no photo is left.
 */
import { useEffect, useRef, useState } from 'react';
import { readingAt } from '#calendar/clock-reading.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { pointBetween } from '#l10n/line-breaks.ts';
import { clockText } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useCardReadings } from '#services/use-card-readings.ts';
import { useServices } from '#services/use-services.ts';
import { photoKey, type SignPhotoRef } from '#store/photos/photo-ref.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { ownKey } from '#ui/controls/own-key.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { PhotoViewerCloseButton } from '#ui/controls/small-buttons.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useDeviceLayout, useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { leave } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { pushOverlayRoute } from '#ui/pages/page-routes.tsx';
import { showConfirmDialog } from '#ui/sheets/confirm-dialog.tsx';
import { liftToasts } from '#ui/sheets/toast.ts';
import readerStyles from '#ui/text/for-readers.module.css';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { PhotoPicture } from './photo-picture.tsx';
import { PhotoZoom } from './photo-zoom.ts';
import { saveSignPhotoToGallery } from './save-photo.ts';
import styles from './sign-photo-viewer.module.css';
import { flightMs, usePhotoFlight } from './use-photo-flight.ts';
import { usePhotoPages } from './use-photo-pages.ts';

interface SignPhotoViewerProps {
  /** Those that the viewer was opened on. */
  readonly readings: ScopeReadings;
  readonly signId: string;
  /**
   * Only where to start; from then on usePhotoPages keeps the index.
   */
  readonly index: number;
  /**
   * Called after a photo was removed, not after a removal that failed.
   */
  readonly onChanged?: (() => void) | undefined;
}

/** Shows a sign's photos over everything; completes when it is closed. */
export async function openPhotoViewer(props: SignPhotoViewerProps): Promise<void> {
  // The layer comes and goes in the same times as the flying copy of the photo, so that both end
  // together.
  await pushOverlayRoute(<SignPhotoViewer {...props} />, {
    screen: 'photoViewer',
    opaque: false,
    enterMs: flightMs.coming,
    exitMs: flightMs.leaving,
    fade: true,
  });
}

function SignPhotoViewer(props: SignPhotoViewerProps) {
  const { signId, index: startIndex, onChanged } = props;
  const services = useServices();
  const { sound, platform } = services;
  const readings = useCardReadings(signId, props.readings);
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const { size, padding } = useDeviceLayout();
  const isWide = useIsWideLandscapeView();
  const photos = readings.signPhotoRefs(signId);
  const count = photos.length;
  // A double tap clicks twice and so flips this twice, which leaves it as it was.
  const [isChromeShown, setChromeShown] = useState(true);
  const [isDeleting, setDeleting] = useState(false);
  // Made once and handed from page to page, so the pager's drag handling can keep asking the same
  // object.
  const [zoom] = useState(() => new PhotoZoom());
  const view = useRef<HTMLDivElement>(null);
  // Places shift when photos come or go, so the pager recognises a photo by its key.
  const keys = photos.map(photoKey);
  const { index, way, pages, goTo } = usePhotoPages({ view, keys, startIndex, zoom });
  // Undefined once the list is empty, as the index is then 0; the buttons below are disabled by
  // it.
  const photo = photos[index];
  // Follows the index, so on closing the photo flies back to the small one of the photo shown
  // last, not of the one first opened.
  usePhotoFlight(view, keys[index]);

  useEffect(() => sound.lightHaptic(), [sound]);
  useEffect(() => liftToasts(padding.bottom + 66), [padding.bottom]);
  // Covers the last photo being deleted here as well as the list running empty in another way.
  useEffect(() => {
    if (count === 0) layer?.dismiss();
  }, [count, layer]);

  // Asks, fades the photo out, moves to a neighbour and only then removes it. By the time the list
  // shrinks another photo is in the middle, and the pager keeps that one there.
  async function deletePhoto(photo: SignPhotoRef): Promise<void> {
    if (isDeleting) return;
    const isSure = await showConfirmDialog({
      title: text('cardDeletePhotoConfirm'),
      message: '',
      confirmLabel: text('deleteAction'),
      destructive: true,
    });
    if (!isSure) return;
    setDeleting(true);
    // The index is that of the render in which the button was tapped, so this is the page of the
    // photo being deleted.
    const shown = pages.current?.querySelector(`[data-page="${index}"]`);
    // Filling forwards keeps the photo unseen between the end of the fade and its removal from the
    // list.
    const fade = shown?.animate([{ opacity: 1 }, { opacity: 0 }], {
      duration: prefersReducedMotion() ? 150 : 120,
      easing: leave.css,
      fill: 'forwards',
    });
    // The promise of an animation rejects when it is cancelled, which must not stop the deletion.
    await fade?.finished.catch(() => {});
    // Prefers the next photo and steps back only from the last. Of three, place 0 goes to 1, and
    // place 2 goes to 1 as well. A single photo has no neighbour, and the empty list closes the
    // viewer.
    if (count > 1) await goTo(index + 1 < count ? index + 1 : index - 1);
    // If the change wasn't kept, cancelling the fade makes the photo visible again on its page,
    // though the neighbour stays in the middle.
    if (await keepChange(readings.removeSignPhoto(signId, photo))) onChanged?.();
    else fade?.cancel();
    setDeleting(false);
  }

  const takenMs = photo?.createdAt;
  // Uses the zone's offset at the moment the photo was taken, which daylight saving can make
  // different from today's.
  const takenAt =
    takenMs === undefined
      ? undefined
      : clockText(text, readingAt(takenMs, platform.zone.offsetMinutesAt(takenMs)));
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
        // The way is -1 in right-to-left layouts, so there the left arrow leads to the next photo.
        // Other keys find no step.
        const step = { ArrowRight: way, ArrowLeft: -way }[ownKey(event)];
        const next = index + (step ?? 0);
        // Without a photo to go to, the key keeps its usual effect.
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

      {isWide && count > 1 && (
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
          enabled={photo !== undefined && !isDeleting}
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

interface PhotoPageProps {
  readonly photo: SignPhotoRef;
  /**
   * Its position in the list, written to data-page, where the pager reads it to lay out the strip
   * and deletePhoto to find the page to fade.
   */
  readonly place: number;
  readonly label: string;
  /** Of the photo in the middle. */
  readonly zoom: PhotoZoom | undefined;
}

/**
 * Two elements are needed because the pager writes its transform on the outer one and the zoom on
 * the inner one; on a single element each would wipe out the other's. The zoom also measures the
 * outer one as its parent.
 */
function PhotoPage({ photo, place, label, zoom }: PhotoPageProps) {
  const ref = useRef<HTMLDivElement>(null);
  // The function that attach returns is the effect's cleanup, so a page that leaves the middle
  // loses its listeners and its enlargement.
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
