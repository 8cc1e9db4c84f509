/*
 * Casts signs, keeps them and lists what is kept for the current scope, with buttons for notes,
 * actions, photos, favourites, removal, made-up data and deliberate damage to the database. The
 * parts read the kept state through `useReadings` on their own, so the props passed down carry
 * little more than a sign or a photo. Changes mostly run through `useAttempt`, which turns a
 * rejected promise into a toast. A removal is first held as pending, until it is restored or made
 * final in its own section, and `signInAs` changes the account whose readings are shown.
 */
import { useState } from 'react';
import { useText } from '#l10n/use-text.tsx';
import { usePhotoUrl } from '#services/use-photo-url.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { madeUpDamage } from '#store/database/made-up-damage.ts';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import { photoKey } from '#store/photos/photo-ref.ts';
import { keepFailureText } from '#store/readings/failure-text.ts';
import { keepMadeUpReadings, madeUpReadings } from '#store/readings/made-up-readings.ts';
import { dailyRecordCoversDate, localIsoDateInZone } from '#store/readings/sign-history.ts';
import { addSignPhoto } from '#store/readings/sign-photos.ts';
import type { SearchHit } from '#store/records/record-search.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { useValue } from '#ui/use-value.ts';
import styles from './readings.module.css';
import { signInAs } from './sign-in-as.ts';

/**
 * Cuts only the list, not the count above it: with 45 signs on the shelf the paragraph says 45 and
 * the list has 30 rows.
 */
const shownAtOnce = 30;

/** Says why something could not be kept, and swallows the failure. */
function useAttempt() {
  // The hook gives back a plain function, so handlers can call it at any time, while the text for
  // the toast is that of the latest render.
  const text = useText();
  return (work: () => Promise<unknown>) => {
    // Only a rejected promise is caught here, so `work` has to return one; the async functions
    // passed in turn their own throws into rejections. Where `keepFailureText` has no words for
    // the error, the error itself is shown as a string.
    work().catch((error) => showToast(keepFailureText(text, error) ?? String(error)));
  };
}

/** All that the app keeps about readings, driven by hand. */
function ReadingsPage() {
  const own = useReadings();
  const signs = own.shelfSignsOrSamples;
  return (
    <main className={styles.page}>
      <Casting />
      <Search />
      <PendingRemoval />
      <p>
        {signs.length} signs on the shelf of “{own.scope}”
        {own.shouldShowSampleSigns && ', all of them examples'}
      </p>
      <ol className={styles.signs}>
        {signs.slice(0, shownAtOnce).map((sign) => (
          <Reading key={sign.id} sign={sign} />
        ))}
      </ol>
      <Tools />
    </main>
  );
}

function Casting() {
  const own = useReadings();
  const attempt = useAttempt();
  const { platform } = useServices();
  // Those taken off the shelf count too.
  const [last] = own.storedSigns;
  const { zone, clock } = platform;
  // Asks the signs on the shelf, unlike `last` above, which comes from the stored ones. While it
  // is true the daily button is disabled, so a second draw for the same day cannot be started from
  // here.
  const isDrawn = dailyRecordCoversDate(own.shelfSigns, zone.id, clock.now(), zone);

  function cast(fields: Parameters<typeof castingRequest>[0]): void {
    // The offset is taken at the instant of the cast, because a zone's offset may change in the
    // course of a year.
    const tzOffsetMinutes = zone.offsetMinutesAt(fields.instantMs);
    const place = { tzLabel: zone.id, homeTimezone: zone.id, tzOffsetMinutes };
    // `fields` is spread last and so wins over `place`. The plain cast gives only `instantMs` and
    // gets all three zone fields from `place`; the daily draw adds `methodKind` and `anchorDate`
    // to that.
    const sign = SignEngine.compute(castingRequest({ ...place, ...fields }));
    attempt(() => own.restoreSignEntry(sign));
  }

  // The anchor date comes from `localIsoDateInZone`, which also dates the rows of the list, so the
  // draw belongs to the day in the phone's zone and not to the day in UTC.
  const drawToday = () =>
    cast({
      instantMs: clock.now(),
      methodKind: 'daily',
      anchorDate: localIsoDateInZone(zone.id, clock.now(), zone),
    });

  return (
    <section className={styles.row}>
      <button type="button" onClick={() => cast({ instantMs: clock.now() })}>
        Cast and keep
      </button>
      <button
        type="button"
        disabled={!last}
        onClick={() => attempt(() => own.restoreSignEntry(last!))}
      >
        Keep the last cast again
      </button>
      <button type="button" disabled={isDrawn} onClick={drawToday}>
        {isDrawn ? 'Today’s draw was made' : 'Draw for today'}
      </button>
    </section>
  );
}

/**
 * The sign itself comes as a prop and is only read. What somebody can change about it (title,
 * note, ticked actions, photos, favourite) is looked up in `own` by `sign.id`, so it follows the
 * store and needs no state here. The line with the date uses the home zone, or `tzLabel` where
 * there is none.
 */
function Reading({ sign }: { readonly sign: SignResult }) {
  const own = useReadings();
  const { readings, platform } = useServices();
  const attempt = useAttempt();
  const { content, input, reading } = sign;

  // Adds the pictures one after another, and the first that is refused ends the loop. If three are
  // chosen and the second is refused, the first stays attached, the third is not tried, and the
  // error thrown here reaches the toast through `attempt`.
  async function addPhotos(): Promise<void> {
    for (const picture of await platform.pictures.choose({ from: 'album', several: true }))
      if (!(await own.addSignPhoto(sign.id, picture))) throw new Error('A reading has four photos');
  }

  return (
    <li className={styles.sign}>
      <h2>
        {reading.primary.name}
        {reading.changed && ` → ${reading.changed.name}`}
      </h2>
      <p>
        {own.customEntryTitle(sign.id) ?? content.title}
        <br />
        {localIsoDateInZone(input.homeTimezone || input.tzLabel, input.instantMs, platform.zone)}{' '}
        {input.tzLabel}
      </p>
      <Note key={own.scope} sign={sign} />
      {content.actions.map(({ id, text }) => (
        <label key={id}>
          <input
            type="checkbox"
            checked={own.actionCompletion(sign.id, id).completed}
            onChange={() => attempt(() => own.toggleSignAction(sign.id, id))}
          />
          {text}
        </label>
      ))}
      <div className={styles.row}>
        {own.signPhotoRefs(sign.id).map((photo) => (
          <Photo
            key={photoKey(photo)}
            photo={photo}
            onRemove={() => attempt(() => own.removeSignPhoto(sign.id, photo))}
          />
        ))}
      </div>
      <div className={styles.row}>
        <button type="button" onClick={() => attempt(addPhotos)}>
          Add photos
        </button>
        <button
          type="button"
          aria-pressed={own.isSignFavorite(sign.id)}
          onClick={() => attempt(() => own.setSignFavorite(sign.id, !own.isSignFavorite(sign.id)))}
        >
          Favourite
        </button>
        <button type="button" onClick={() => attempt(() => readings.washSignFromShelf(sign, own))}>
          Remove
        </button>
      </div>
    </li>
  );
}

/** What was typed stays in its field until it is kept. */
function Note({ sign }: { readonly sign: SignResult }) {
  const own = useReadings();
  const attempt = useAttempt();
  const kept = own.entryNoteBody(sign.id);
  // Undefined means that nothing has been typed since the last save, and the field then shows
  // `kept`. An emptied field is a draft like any other, which is why the fallback is `??`: with
  // `||` the old note would reappear as soon as the last letter was deleted. `Reading` keys this
  // component by scope, so a change of account drops the draft.
  const [draft, setDraft] = useState<string>();

  async function save(): Promise<void> {
    if (draft === undefined) return;
    await own.saveSignNote(sign.id, draft);
    // Typing may go on while the save is awaited. If “abc” was sent and the field now says “abcd”,
    // the draft differs and stays; if it is still “abc”, it is cleared and the field shows the
    // kept note again. When the save fails this line is not reached, so the text is not lost.
    setDraft((current) => (current === draft ? undefined : current));
  }

  return (
    <div className={styles.note}>
      <textarea
        aria-label={`Note on ${sign.reading.primary.name}`}
        value={draft ?? kept}
        onChange={(event) => setDraft(event.target.value)}
      />
      <button
        type="button"
        disabled={draft === undefined || draft === kept}
        onClick={() => attempt(save)}
      >
        Save note
      </button>
    </div>
  );
}

interface PhotoProps {
  readonly photo: SignPhotoRef;
  readonly onRemove: () => void;
}

function Photo({ photo, onRemove }: PhotoProps) {
  // Has three outcomes: the word 'missing' gives a label, an empty value shows no picture, and
  // anything else is used as the address of both the image and its download. The button to take
  // the photo off is there in all three, so a photo that cannot be shown can still be removed.
  const url = usePhotoUrl(photo);
  return (
    <figure className={styles.photo}>
      {url === 'missing' ? (
        <span>Missing photo</span>
      ) : (
        url && (
          <a href={url} download={`${photo.photoId}.jpg`}>
            <img src={url} alt="" />
          </a>
        )
      )}
      <button type="button" onClick={onRemove}>
        Take off
      </button>
    </figure>
  );
}

function Search() {
  const own = useReadings();
  // Undefined until something is typed, which hides the list altogether; an empty array means a
  // search that found nothing, and shows “Nothing”. The day beside a hit is cut from an ISO string
  // and so is the day in UTC, whereas the rows of the shelf use the sign's own zone.
  const [hits, setHits] = useState<readonly SearchHit[]>();
  // Collected anew at each render, so that the next search is opened with the ids that are on the
  // shelf by then.
  const shown = new Set(own.shelfSigns.map(({ id }) => id));
  return (
    <section>
      <input
        type="search"
        aria-label="Search notes"
        placeholder="Search notes"
        onChange={(event) => setHits(own.openSearch(shown).find(event.target.value))}
      />
      {hits && (
        <ul>
          {hits.map(({ signId, snippet, timeMs }) => (
            <li key={signId}>
              {new Date(timeMs).toISOString().slice(0, 10)} {snippet}
            </li>
          ))}
          {hits.length === 0 && <li>Nothing</li>}
        </ul>
      )}
    </section>
  );
}

function PendingRemoval() {
  const { readings } = useServices();
  const attempt = useAttempt();
  // Listened to, so the section comes and goes with the pending removal. Neither button names a
  // sign: the service itself knows which removal is waiting.
  const pending = useValue(readings.pendingRemoval);
  if (!pending) return null;
  return (
    <section className={styles.row}>
      {pending.sign.reading.primary.name} was removed.
      <button type="button" onClick={() => attempt(() => readings.undoSignRemoval())}>
        Restore
      </button>
      <button type="button" onClick={() => attempt(() => readings.flushPendingSignPurge())}>
        Make it final
      </button>
    </section>
  );
}

/**
 * Pairs of a button's name and the statement that `Tools` hands to `database.batch` when it is
 * pressed. The statements are built once, when the module loads, but run only on a tap. `as const`
 * keeps each pair a tuple, so that taking it apart gives a string and a statement.
 */
const damages = [
  ['Damage a page of the records', madeUpDamage.page('records_v3')],
  ['Damage the root page of the records', madeUpDamage.rootPage('records_v3')],
  ['Damage the root page of the outbox', madeUpDamage.rootPage('records_v3_outbox')],
] as const;

/**
 * Works on the repository and its database directly where the others go through `own`, since
 * made-up rows and damage are not things the readings offer to do.
 */
function Tools() {
  const own = useReadings();
  const services = useServices();
  const { readings } = services;
  const attempt = useAttempt();
  const { repository } = readings;
  const { database } = repository.store;

  // Goes back and forth: from the guest it signs in under a fixed name, and from any account it
  // passes undefined, which `signInAs` takes as signing out.
  const switchAccount = () => signInAs(own.scope === 'guest' ? 'lin' : undefined, services);

  async function attachWrongPath(): Promise<void> {
    // Takes the first sign on the shelf. With an empty shelf the error below is thrown before
    // anything is written, and its text appears in the toast.
    const [sign] = own.shelfSigns;
    if (!sign) throw new Error('Keep a sign first');
    const storedPath = 'sign_photos/../tessavel_local.db';
    // Hands the store a ready-made path, whereas `Reading` gives `own.addSignPhoto` a chosen
    // picture.
    await addSignPhoto(repository, own.scope, sign.id, { storedPath });
  }

  return (
    <section className={styles.row}>
      <button type="button" onClick={() => attempt(switchAccount)}>
        {own.scope === 'guest' ? 'Sign in to a stand-in account' : 'Back to the guest'}
      </button>
      <button
        type="button"
        onClick={() =>
          attempt(() =>
            keepMadeUpReadings(repository.store, own.scope, madeUpReadings({ scope: own.scope })),
          )
        }
      >
        Make up 2,000 readings
      </button>
      <button type="button" onClick={() => attempt(attachWrongPath)}>
        Attach a photo by the database’s path
      </button>
      <button
        type="button"
        onClick={() => attempt(() => database.batch([madeUpDamage.impossibleRow(own.scope)]))}
      >
        Put in a row dated 1e999
      </button>
      {damages.map(([name, damage]) => (
        <button key={name} type="button" onClick={() => attempt(() => database.batch([damage]))}>
          {name}
        </button>
      ))}
      <span>{repository.store.loadedRecords(own.scope).size} records</span>
    </section>
  );
}

export default {
  id: 'readings',
  title: 'Readings kept on the device',
  Component: ReadingsPage,
} satisfies CataloguePage;
