/*
 * Gathers the signs kept on the shown date, puts them in order and draws each with its heading,
 * actions, note and photos. The day comes from the day context, while the state of each sign is
 * read from the readings store through its record. Changes and viewers are handed to services, so
 * nothing here holds state of its own. A day without signs gets a line instead, with a way to the
 * dial if it is today.
 */
import { contentLanguageOf } from '#l10n/content-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { doubleHourOfBranch } from '#l10n/words/calendar-names.ts';
import { shownPlace } from '#l10n/words/example-places.ts';
import { PhotoPicture } from '#reading/card/photos/photo-picture.tsx';
import { openPhotoViewer } from '#reading/card/photos/sign-photo-viewer.tsx';
import { type SignRecord, useSignRecord } from '#reading/card/sign-card/use-sign-record.ts';
import { keepChange } from '#services/keep-change.ts';
import { openSignViewer, signSlip } from '#services/sign-viewer.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { hexagramCharacterOrTitle } from '#signs/tables/hexagram-meanings.ts';
import { localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { sceneLabel } from '#signs/words/scene-label.ts';
import { photoKey } from '#store/photos/photo-ref.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SealStepButton } from '#ui/controls/seal-step-button.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { skinTones } from '#ui/skin/skin-tones.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { Facts } from '#ui/text/facts.tsx';
import { useDay } from './day-context.ts';
import { DayLine } from './day-line.tsx';
import { orderedDaySigns, signsOn } from './day-signs.ts';
import styles from './keepsakes.module.css';
import { DaySection } from './section.tsx';
import { useSignDays } from './use-sign-days.ts';

/** What people kept of the day: its signs with their actions, notes and photos. */
export function Keepsakes() {
  const { date, almanac, focusSignId } = useDay();
  const text = useText();
  // Signs are looked up by the civil date that the almanac gives them, so the almanac has to be
  // the one of this page.
  const kept = signsOn(useSignDays(almanac), date);
  // The focused sign comes first, then those with more actions done. Sealing an action can
  // therefore move a sign once this is rendered again.
  const signs = orderedDaySigns(kept, useReadings(), focusSignId);
  // Every sign gets the whole ordered list, so paging in the viewer follows the order on the page.
  return (
    <DaySection title={text('dayKeptTitle')} testId="day-keepsakes">
      {signs.length === 0 && <NothingKept />}
      {signs.map((sign) => (
        <Keepsake key={sign.id} sign={sign} signs={signs} />
      ))}
    </DaySection>
  );
}

function NothingKept() {
  const { dayNumber, today } = useDay();
  const { shell } = useServices();
  const text = useText();
  const type = useType();
  // Decides both the wording and the link: a sign cast now belongs to today, so other days offer
  // no way to the dial.
  const isToday = dayNumber === today;
  return (
    <div className={styles.nothing}>
      <DayLine size={13}>{text(isToday ? 'noCardYet' : 'noCardOnDay')}</DayLine>
      {isToday && (
        <Pressable
          className={styles.cast}
          style={type.plain(13, { height: 1.6 })}
          testId="day-go-dial"
          onTap={() => shell.requestShellNavigation({ kind: 'dial' })}
        >
          {text('dayCastOnDialLink')}
        </Pressable>
      )}
    </div>
  );
}

interface KeepsakeProps {
  readonly sign: SignResult;
  /** Those to page through. */
  readonly signs: readonly SignResult[];
}

function Keepsake({ sign, signs }: KeepsakeProps) {
  const readings = useReadings();
  // Actions, note and photos all come from this one record, which keeps the parts of a keepsake in
  // step.
  const record = useSignRecord(readings, sign);
  const type = useType();
  // The note is trimmed before it is tested, so one of nothing but spaces or line breaks leaves no
  // empty paragraph. Actions and photos leave themselves out when they have none.
  return (
    <article className={styles.keepsake}>
      <SignHeading sign={sign} signs={signs} />
      <Actions sign={sign} actions={record.actions} />
      {record.note.trim() !== '' && (
        <p className={styles.note} style={type.plain(15, { height: 1.7 })}>
          {record.note.trim()}
        </p>
      )}
      <Photos sign={sign} photos={record.photos} />
    </article>
  );
}

function SignHeading({ sign, signs }: KeepsakeProps) {
  const text = useText();
  const type = useType();
  const { primary } = sign.reading;
  // Content has its own choice of language, derived from the one the type is set in, so the name
  // may not follow the interface's language exactly.
  const name = localizedHexagramName(contentLanguageOf(type.language), primary);
  const title = hexagramCharacterOrTitle(text, primary);
  // Trimmed first, so that stray spaces around the scene's name don't reach the label.
  const scene = sceneLabel(text, sign.content.sceneName.trim());
  // Taken from the pillars stored with the sign, not from the double-hour that is shown or
  // scrubbed to elsewhere on the page.
  const hour = doubleHourOfBranch(text, sign.calendar.pillars.hourBranch);
  // The whole heading is one button. It passes the full list along with the sign, so the viewer
  // opens at this one and can page to its neighbours.
  return (
    <Pressable
      className={styles.heading}
      press={{ scale: 0.99 }}
      testId={`day-sign-${sign.id}`}
      onTap={() => void openSignViewer(sign, { signs, source: 'me', face: 'front' })}
    >
      <span className={styles.glyph} style={type.display(12)} {...signSlip(sign.id)}>
        {name}
      </span>
      <span className={styles.words}>
        <span style={type.plain(15, { height: 1.6 })}>
          <Facts>{joinTexts(text, [title, scene])}</Facts>
        </span>
        <span className={styles.about} style={type.plain(12.5, { height: 1.6 })}>
          <Facts>
            {joinTexts(text, [
              hour,
              shownPlace(contentLanguageOf(type.language), sign.input.place),
            ])}
          </Facts>
        </span>
      </span>
      <span className={styles.chevron}>
        <ForwardChevron />
      </span>
    </Pressable>
  );
}

interface ActionsProps extends Pick<SignRecord, 'actions'> {
  readonly sign: SignResult;
}

/** What the sign proposed to do; on its own day it can be sealed here. */
function Actions({ sign, actions }: ActionsProps) {
  const { dayNumber, today } = useDay();
  const readings = useReadings();
  const type = useType();
  const tones = skinTones(useSkin());
  // Avoids an empty list, which would still take up room and be announced by screen readers.
  if (actions.length === 0) return null;
  // The button already carries the action's text as its label, so the visible words beside it are
  // hidden from screen readers, which would otherwise say them twice.
  return (
    <ul className={styles.actions}>
      {actions.map((action) => (
        <li key={action.id} className={styles.action}>
          <SealStepButton
            stamped={action.isSealed}
            label={action.text}
            size={{ width: 40, height: 42 }}
            offset={{ x: 0, y: 5 }}
            ringColor={tones.faintTextColor}
            testId={`day-action-${sign.id}-${action.id}`}
            {...(dayNumber === today && {
              // The handler is spread in just for today. On other days the property is absent
              // altogether, so the seal shows its state but a tap changes nothing.
              onTap: () => void keepChange(readings.toggleSignAction(sign.id, action.id)),
            })}
          />
          <span className={styles.proposal} style={type.plain(13, { height: 1.6 })} aria-hidden>
            {action.text}
          </span>
        </li>
      ))}
    </ul>
  );
}

/**
 * Limits the thumbnails and not the viewer, which is opened by sign and can reach the rest.
 */
const shownPhotos = 3;

function Photos({ sign, photos }: Pick<SignRecord, 'photos'> & { readonly sign: SignResult }) {
  const readings = useReadings();
  const text = useText();
  if (photos.length === 0) return null;
  // With five photos, three are drawn and labelled 1 / 5 to 3 / 5, so the total tells that there
  // are more. The slice starts at 0, which keeps each index valid for the full list that the
  // viewer goes by; a slice from elsewhere would open the wrong photo.
  return (
    <div className={styles.photos}>
      {photos.slice(0, shownPhotos).map((photo, index) => (
        <Pressable
          key={photoKey(photo)}
          className={styles.photo}
          aria-label={`${text('photosTitle')} ${index + 1} / ${photos.length}`}
          onTap={() => void openPhotoViewer({ readings, signId: sign.id, index })}
        >
          <PhotoPicture photo={photo} />
        </Pressable>
      ))}
    </div>
  );
}
