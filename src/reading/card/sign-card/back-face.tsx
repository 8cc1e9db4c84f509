/*
 * Shows the back of a sign's card as a painted canvas with real elements laid over it for touch,
 * typing and screen readers. `useBackLayout` prepares the text layout, and both the painting and
 * the overlay take their places from it through `placeBack`, which keeps them aligned. While the
 * card's shape changes, a listener moves the overlay through custom properties and repaints the
 * canvas, without a React render. The note is either painted or replaced by an element, and the
 * photos are tiles in a row of their own.
 */
import { type ReactNode, type RefObject, useLayoutEffect, useMemo, useRef } from 'react';
import { onDemand } from '#base/on-demand.ts';
import { radiansPerDegree } from '#calendar/angles.ts';
import { nineStarShortName } from '#calendar/nine-stars.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { useText } from '#l10n/use-text.tsx';
import { localizedNineStarLabel } from '#l10n/words/calendar-names.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import { photoKey } from '#store/photos/photo-ref.ts';
import { signPhotoLimit } from '#store/readings/sign-photos.ts';
import { GlyphRing } from '#ui/controls/glyph-ring.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SealStepButton } from '#ui/controls/seal-step-button.tsx';
import { stampTiltRadians } from '#ui/controls/stamp-tilt.ts';
import { useUiLanguage } from '#ui/controls/use-type.ts';
import { useWindowData } from '#ui/layout/window-data.tsx';
import { drawThisFrame } from '#ui/motion/frame-loop.ts';
import readerStyles from '#ui/text/for-readers.module.css';
import { paragraphGeneration } from '#ui/text/paragraph.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { useValue } from '#ui/use-value.ts';
import { type BackLayout, layOutBack, placeBack, ringColumn } from '../drawing/back-layout.ts';
import { useCardColors } from '../drawing/card-styles.ts';
import { backWords } from '../drawing/card-words.ts';
import { natalStarNameOf } from '../drawing/casting-mark.ts';
import { natalSealBox, paintBack, photoTileBox } from '../drawing/paint-back.ts';
import { PhotoPicture } from '../photos/photo-picture.tsx';
import photoStyles from '../photos/photos.module.css';
import { cardSize } from '../viewer/full-sign-layout.ts';
import type { CardShape } from './card-shape.ts';
import { FaceCanvas } from './face-canvas.tsx';
import { NoteField } from './note-field.tsx';
import styles from './sign-card.module.css';
import type { SignRecord } from './use-sign-record.ts';

/**
 * The back of a sign's card, with what the user has put to the sign. It is laid out when it is first
 * asked for: a card that opens shows its front.
 */
export function useBackLayout(
  sign: SignResult,
  record: SignRecord,
  note: string,
): () => BackLayout {
  const text = useText();
  const language = useUiLanguage();
  const { textScale } = useWindowData();
  const colors = useCardColors();
  // The layout call doesn't read this value. It stands among the memo's dependencies so that a
  // change discards the old layout and the text is measured again.
  const generation = useValue(paragraphGeneration);
  const { actions, photos } = record;
  const hasPhotos = photos.length > 0;
  // biome-ignore lint/correctness/useExhaustiveDependencies: late fonts break lines elsewhere
  return useMemo(() => {
    // Only the call is made here; the work of laying out waits until someone uses it. A change in
    // the memo's dependencies yields a new call, so holders of the old one keep the old layout.
    return onDemand(() =>
      layOutBack({
        words: backWords(text, sign),
        language,
        textScale,
        note,
        showHint: true,
        actions,
        hasPhotos,
        colors,
      }),
    );
  }, [text, sign, language, textScale, note, actions, hasPhotos, colors, generation]);
}

export interface BackActions {
  readonly openNote: () => void;
  readonly closeNote: () => void;
  readonly seal: (actionId: string) => void;
  readonly addPhoto: () => void;
  readonly openPhoto: (index: number) => void;
  readonly showPhotoOptions: (photo: SignPhotoRef) => void;
}

interface BackFaceProps {
  readonly sign: SignResult;
  readonly record: SignRecord;
  readonly layout: BackLayout;
  readonly density: number;
  readonly shape: CardShape;
  readonly note: {
    readonly isOpen: boolean;
    /**
     * The current draft. It can differ from `record.note`, which is handed to the note field
     * separately as the kept text.
     */
    readonly text: string;
    readonly write: (text: string) => void;
    readonly field: RefObject<HTMLTextAreaElement | null>;
  };
  /**
   * Each one counts as a tile without a picture, after the stored photos and `pictures`.
   */
  readonly pendingPhotos: number;
  /** Shown after the photos, by their addresses. */
  readonly pictures?: readonly string[];
  /** An `AppearingNote` in the place of the note. */
  readonly appearingNote?: ReactNode;
  readonly natalStamped: boolean;
  readonly actions: BackActions;
}

/**
 * The canvas is hidden from screen readers, so the overlay repeats its words as headings and
 * labels. While the note is open, the three steps and the photo row are inert and can be neither
 * tapped nor focused.
 */
export function BackFace(props: BackFaceProps) {
  const { sign, record, layout, density, shape, note, appearingNote, natalStamped } = props;
  const { openNote, closeNote, seal, addPhoto } = props.actions;
  const text = useText();
  const overlay = useRef<HTMLDivElement>(null);
  // Does nothing until `FaceCanvas` puts its own repaint call in here.
  const repaint = useRef(() => {});
  const { isOpen } = note;
  // An open field or an appearing note takes the place of the painted text; painting it as well
  // would show the note twice.
  const isNotePainted = !isOpen && appearingNote === undefined;

  // The shape is read when painting happens, not when the function is made. The function therefore
  // stays the same while the card changes height, and a repaint still gets the newest values.
  const paint = useMemo(
    () => (pen: Pen) => {
      const { note: open, height } = shape.value;
      paintBack(pen, layout, placeBack(layout, { open, height }), { noteText: isNotePainted });
    },
    [layout, shape, isNotePainted],
  );

  // What lies over the picture moves with it.
  useLayoutEffect(() => {
    // The values are written without units, so a style has to multiply them by 1px, as the `top`
    // of the photo ring does. Setting them on the overlay directly avoids rendering the whole face
    // on every frame of a movement.
    const place = () => {
      const { note: open, height } = shape.value;
      const places = placeBack(layout, { open, height });
      const properties = {
        '--note-y': places.noteY,
        '--note-height': places.noteHeight,
        '--three-y': places.threeY + layout.heading.height + 8,
        '--photos-y': photoTileBox(places, 0).y,
        '--shown': places.shownOpacity,
      };
      for (const [name, value] of Object.entries(properties))
        overlay.current?.style.setProperty(name, `${value}`);
    };
    // Runs in the layout effect, so the properties are there before the browser first shows the
    // overlay.
    place();
    // Overlay and canvas are both asked for in answer to the same change; moving one alone would
    // pull the controls away from what is painted beneath them. `repaint.current` is looked up on
    // each change because `FaceCanvas` replaces it when its drawing call changes.
    return shape.listen(() => {
      drawThisFrame(place);
      repaint.current();
    });
  }, [layout, shape]);

  // Made without the shape, and used below just for the horizontal places `textX` and `ringX`.
  // Vertical places that depend on the shape come from the custom properties.
  const places = placeBack(layout);
  // This also decides whether the natal seal is rendered, and the non-null assertion on
  // `sign.input.natalStar` there relies on it.
  const starName = natalStarNameOf(sign);
  const words = layout.words;
  const photoCount = record.photos.length;
  // Worked out from the full card height rather than the current one, so the seal's `left` and
  // `top` don't change while the card is shortened for a note.
  const natalBox = natalSealBox(cardSize.height);
  // Marks the ring through `data-full` but doesn't disable it: a tap still reaches `addPhoto`.
  // Pending photos and `pictures` aren't counted.
  const isFull = photoCount >= signPhotoLimit;

  // The note button and the field exclude each other, so opening the note swaps one for the other.
  // Each step's seal takes its tilt from the sign's id and the step's place, which gives it the
  // same seed on every render.
  return (
    <>
      <FaceCanvas density={density} paint={paint} repaintRef={repaint} />
      <div ref={overlay} className={styles.overlay} data-note={isOpen || undefined}>
        <h2 className={readerStyles.forReaders}>
          <ChineseNames>{words.number + words.title}</ChineseNames>
        </h2>
        {isOpen ? (
          <div className={styles.noteArea} style={{ left: places.textX }}>
            <NoteField
              ref={note.field}
              layout={layout}
              kept={record.note}
              draft={note.text}
              onChange={note.write}
              onDone={closeNote}
            />
          </div>
        ) : (
          <button
            type="button"
            className={styles.noteButton}
            style={{ left: places.textX - 6 }}
            aria-label={
              note.text
                ? `${text('cardEditNote')}: ${note.text}`
                : [words.recall, words.hint].filter(Boolean).join(' ')
            }
            data-testid="sign-note-area"
            onClick={openNote}
          />
        )}
        {appearingNote && (
          <div className={styles.noteArea} style={{ left: places.textX }}>
            {appearingNote}
          </div>
        )}
        <Pressable
          className={photoStyles.ring}
          style={{
            left: places.ringX,
            top: 'calc(var(--note-y) * 1px)',
            height: layout.note.band.bandTop + 32,
          }}
          press={false}
          data-full={isFull || undefined}
          aria-label={photoCount > 0 ? text('addPhotosCount', { photoCount }) : text('photoAdd')}
          testId="sign-photo-ring"
          onTap={addPhoto}
        >
          <span className={photoStyles.ringCircle} lang="zh-Hans">
            影
          </span>
        </Pressable>

        <div className={styles.three} inert={isOpen}>
          <h3 className={readerStyles.forReaders}>
            <ChineseNames>{layout.heading.text}</ChineseNames>
          </h3>
          {layout.rows.map(({ id, text: action, isSealed, y, band }, place) => (
            <div
              key={id}
              className={styles.step}
              style={{ left: places.ringX, top: y }}
              data-step={place + 1}
            >
              <SealStepButton
                stamped={isSealed}
                label={action}
                tiltRadians={stampTiltRadians(`${sign.id}:${place}`)}
                size={{ width: ringColumn, height: band.bandTop + 35 }}
                offset={{ x: 0, y: band.bandTop }}
                testId={`ring-${id}`}
                onTap={() => seal(id)}
              />
            </div>
          ))}
        </div>

        <PhotoRow {...props} />

        <p className={readerStyles.forReaders}>
          <ChineseNames>{words.stamp.label}</ChineseNames>
        </p>
        {starName && (
          <div
            className={styles.natal}
            style={{ left: natalBox.x, top: natalBox.y }}
            role="img"
            aria-label={text('cardNatalSealLabel', {
              caption: localizedNineStarLabel(text, starName),
            })}
            data-testid="sign-natal-seal"
          >
            <GlyphRing
              stamped={natalStamped}
              glyph={nineStarShortName(sign.input.natalStar!)}
              diameter={natalBox.width}
              glyphSize={12.5}
              tiltRadians={8 * radiansPerDegree}
            />
          </div>
        )}
      </div>
    </>
  );
}

const shownTiles = 2;

/**
 * Lays out at most two tiles in a fixed order: stored photos, then `pictures`, then empty tiles
 * for pending ones. Because stored photos come first, a tile's index is also the photo's index in
 * the record, which `openPhoto` depends on.
 */
function PhotoRow(props: BackFaceProps) {
  const { record, layout, pendingPhotos, pictures = [], actions, note } = props;
  const text = useText();
  const places = placeBack(layout);
  const { photos } = record;
  const total = photos.length + pictures.length + pendingPhotos;
  // Places beyond the stored photos hold undefined. One stored and one pending photo give a total
  // of 2 and the tiles photo, undefined.
  const tiles = Array.from({ length: Math.min(shownTiles, total) }, (_, index) => photos[index]);
  return (
    <div className={styles.photos} inert={note.isOpen} data-testid="back-photo-row">
      {tiles.map((photo, index) => {
        const { x, width, height } = photoTileBox(places, index);
        // The top is 0 because the tile is placed within its row; the height of the row on the
        // card is passed on as `--photos-y`.
        const style = { left: x, top: 0, width, height };
        // With one stored photo, tile 1 takes `pictures[0]`. For a stored photo the index is
        // negative and the result undefined.
        const picture = pictures[index - photos.length];
        // Without a stored photo there is nothing to open or to offer options for, so the tile is
        // a plain box, empty while no picture is at hand. It has no photo key either and is keyed
        // by its position.
        if (!photo)
          return (
            <div key={index} className={photoStyles.tile} style={style}>
              {picture && <img className={photoStyles.small} src={picture} alt="" />}
            </div>
          );
        // The count takes in the photo under the label: of 5 in total, the first tile shows one
        // and the second says +4. With exactly 2 both are plainly visible and no count appears.
        const rest = index === shownTiles - 1 && total > shownTiles ? total - 1 : 0;
        return (
          <Pressable
            key={photoKey(photo)}
            className={photoStyles.tile}
            style={style}
            radius={2}
            aria-description={text('photoTapToEnlarge')}
            data-held-alone
            testId={`back-photo-${index}`}
            onTap={() => actions.openPhoto(index)}
            onLongPress={() => actions.showPhotoOptions(photo)}
          >
            <span className={readerStyles.forReaders}>
              {text('photoNumber', { number: index + 1, total: photos.length })}
            </span>
            <span className={photoStyles.tilePicture}>
              <PhotoPicture photo={photo} />
            </span>
            {rest > 0 && <span className={photoStyles.more}>+{rest}</span>}
          </Pressable>
        );
      })}
    </div>
  );
}
