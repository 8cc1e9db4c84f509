/*
 * Turns a sign into an item for the share panel: its name, the choices on offer and a function
 * that draws it. Drawing first lays out the faces, loads the photos and composes the caption and
 * spoken text. It then returns a picture whose `paint` runs without waiting, because everything
 * slow is done by then.
 */
import type { Listenable } from '#base/notifier.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { loadImage } from '#services/sharing/load-image.ts';
import type { ShareChoices, ShareItem, SharePicture } from '#services/sharing/share-item.ts';
import type { ActionLibrary } from '#signs/engine/content-libraries.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { entryPromptText } from '#signs/words/entry-prompt-text.ts';
import { signListTitle, signYearText } from '#signs/words/sign-texts.ts';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import type { PhotoStore } from '#store/photos/photo-store.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { layOutBack, placeBack } from '../card/drawing/back-layout.ts';
import { backWords, frontWords } from '../card/drawing/card-words.ts';
import { natalStarNameOf } from '../card/drawing/casting-mark.ts';
import { layOutFront } from '../card/drawing/front-layout.ts';
import { paintBack } from '../card/drawing/paint-back.ts';
import { paintFront } from '../card/drawing/paint-front.ts';
import { signRecordOf } from '../card/sign-card/use-sign-record.ts';
import { cardSize } from '../card/viewer/full-sign-layout.ts';
import { paintShareCard, shareCardHeight, shareCardWidth } from './paint-share-card.ts';

interface SignShareParts {
  readonly sign: SignResult;
  readonly readings: ScopeReadings;
  /**
   * Handed on as the item's `changes`; a notice from it makes `useSharePicture` draw again.
   */
  readonly changes: Listenable;
  readonly photos: PhotoStore;
  readonly library: ActionLibrary | undefined;
}

/**
 * The faces are laid out in the card's own units and shrunk or enlarged to the shared width. A
 * card 472 units wide would give 236 / 472 = 0.5.
 */
const scale = shareCardWidth / cardSize.width;
const faceHeight = cardSize.height * scale;
const shownPhotos = 2;

/** A sign's card as a picture: its face, and if wanted its back with what the user put there. */
export function signShareItem(parts: SignShareParts): ShareItem {
  const { sign, changes } = parts;
  return {
    kind: 'sign',
    // Not every device takes a colon in a name.
    fileName: () => `tessavel-sign-${sign.id.replaceAll(':', '-')}.png`,
    title: (text) => text('cardShareThisCard'),
    // An option is offered only if the sign has something to show for it, so this list can be
    // empty.
    options: (text) => [
      ...(entryPromptText(sign)
        ? [{ key: 'with-question', label: text('cardShareIncludeQuestion') }]
        : []),
      ...(natalStarNameOf(sign)
        ? [{ key: 'with-natal', label: text('cardShareIncludeNatal') }]
        : []),
    ],
    // Both faces are on offer even when the back has nothing on it; `drawSign` then draws the
    // front alone.
    faces: (text) => [
      { value: 'front', label: text('cardShareFaceOnly') },
      { value: 'both', label: text('cardShareFaceAndBack') },
    ],
    firstChoices: { face: 'front', on: new Set(['with-natal']) },
    changes,
    draw: (text, choices) => drawSign(parts, text, choices),
  };
}

/**
 * Composes the picture for one set of choices. A photo that can't be loaded doesn't stop it, since
 * `loadPhoto` gives words in its place.
 */
async function drawSign(
  { sign, readings, photos, library }: SignShareParts,
  text: Text,
  { face, on }: ShareChoices,
): Promise<SharePicture> {
  const language = languageOfText(text);
  const withNatal = on.has('with-natal');
  const words = frontWords(text, sign, {
    showQuestion: on.has('with-question'),
    showNatal: withNatal,
  });
  const front = layOutFront({ words, reading: sign.reading, language, textScale: 1 });
  const record = signRecordOf(readings, sign, language, library);
  // Only a photo or a note that isn't blank calls for the back. Actions are drawn on it but don't
  // bring it about by themselves.
  const hasBack = face === 'both' && (record.photos.length > 0 || record.note.trim() !== '');
  const back = hasBack
    ? layOutBack({
        words: backWords(text, sign),
        language,
        textScale: 1,
        note: record.note.trim(),
        showHint: false,
        actions: record.actions,
        hasPhotos: record.photos.length > 0,
      })
    : undefined;
  const shown = hasBack ? record.photos.slice(0, shownPhotos) : [];
  // The results keep the order of `shown`, whichever photo loads first.
  const pictures = await Promise.all(shown.map((photo) => loadPhoto(photos, photo, text)));

  // With faces 400 high, two of them and the line between make 801, and the footer brings that to
  // 839.
  const height = shareCardHeight(back ? 2 * faceHeight + 1 : faceHeight);
  const date = lunarDateText(text, sign.calendar.lunarDate);
  const year = signYearText(text, sign);
  const caption = readsHan(language) ? year + date : joinTexts(text, [year, date]);
  const star = withNatal ? natalStarNameOf(sign)?.slice(0, 2) : undefined;
  // Five photos leave 3 hidden, and `morePhotos` becomes 4, as the second photo shown is counted
  // too. A single photo gives -1, which ends as 0.
  const hidden = record.photos.length - shownPhotos;

  return {
    width: shareCardWidth,
    height,
    spoken: joinTexts(text, [
      signListTitle(text, sign),
      words.question && text('cardQuestionLine', { question: words.question.text }),
      words.mark?.line,
      back && text('cardBackLabel'),
      back && record.note.trim(),
      caption,
    ]),
    paint(pen: Pen) {
      paintShareCard(pen, { text, caption, height }, () => {
        // `paintShareCard` restores the pen after this callback, so neither the scaling nor the
        // shift below has to be undone here.
        pen.scale(scale, scale);
        paintFront(pen, front, language);
        if (!back) return;
        pen.fillStyle = 'rgb(165 68 54 / 0.18)';
        // The pen is scaled, so a height of 1 / scale comes out as one unit of the shared card.
        // The shift that follows skips the same amount, which matches the 1 added to the height.
        pen.fillRect(0, cardSize.height, cardSize.width, 1 / scale);
        pen.translate(0, cardSize.height + 1 / scale);
        paintBack(pen, back, placeBack(back), {
          complete: {
            photos: pictures,
            natalSeal: star,
            // The last one that is shown stands for itself and the hidden ones.
            morePhotos: hidden > 0 ? hidden + 1 : 0,
            photoRing: false,
          },
        });
      });
    },
  };
}

/** The photo, or words for why it can't be seen. */
async function loadPhoto(
  photos: PhotoStore,
  photo: SignPhotoRef,
  text: Text,
): Promise<HTMLImageElement | string> {
  // A failed lookup counts as a missing file, and both get the same words.
  const file = await photos.signPhotoFileIfExists(photo).catch(() => undefined);
  if (!file) return text('photoNotOnDevice');
  const url = URL.createObjectURL(file);
  try {
    // The await matters: without it the `finally` would revoke the URL before the image had
    // loaded, and a failed load would pass by the `catch`.
    return await loadImage(url);
  } catch {
    return text('photoLoadFailed');
  } finally {
    URL.revokeObjectURL(url);
  }
}
