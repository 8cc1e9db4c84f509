/*
 * Lays out the app's calendar and sign vocabulary in the current language, so that the words can
 * be read through in one place. The groups walk through whole tables and look up a name, and often
 * an explanation, for each entry. Above them are two small forms, which run typed input through
 * the same kind of functions: one puts a date and a time zone into words, the other fills the
 * placeholders of an action. All of it is worked out while drawing, so another language or another
 * letter typed shows at once.
 */
import { type ReactNode, useState } from 'react';
import { readingAt } from '#calendar/clock-reading.ts';
import { isRealDate } from '#calendar/gregorian.ts';
import { lunarDateFromGregorian } from '#calendar/lunar-date.ts';
import { solarTermStatus } from '#calendar/moment.ts';
import { branches, sexagenaryPairOf } from '#calendar/sexagenary.ts';
import { solarTerms } from '#calendar/solar-terms.ts';
import { resolveZoneOffset } from '#calendar/zone-clock.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { useTextSet } from '#l10n/use-text-set.ts';
import { fillActionPlaceholders } from '#l10n/words/action-placeholders.ts';
import {
  doubleHourOfBranch,
  languageOfText,
  localizedNayinName,
  localizedNineStarLabel,
  localizedZodiacAnimal,
} from '#l10n/words/calendar-names.ts';
import { CaptionComposer } from '#l10n/words/date-captions.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { branchEntry, nayinEntry, nineStarEntry } from '#l10n/words/natal-terms.ts';
import { pentadNames, pentadPhenologyName } from '#l10n/words/pentads.ts';
import { termStatusText } from '#l10n/words/term-status.ts';
import { timeZoneLabel, zoneLabelForLanguage } from '#l10n/words/zone-labels.ts';
import { zoneNameTable } from '#l10n/words/zone-name-table.ts';
import { useServices } from '#services/use-services.ts';
import {
  localizedHexagramDisplayName,
  localizedHexagramGloss,
  localizedHexagramImage,
} from '#signs/tables/hexagram-meanings.ts';
import { hexagramFullName } from '#signs/tables/hexagram-names.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import type { CataloguePage } from '#ui/catalogue-page.ts';
import styles from './words.module.css';

/**
 * Counts from 0 and leaves out the number given: numbersTo(3) is 0, 1, 2. For the nayin,
 * numbersTo(30) is doubled to the even places 0 to 58 of the cycle of sixty, since two
 * neighbouring pairs share one nayin and the first of them is enough.
 */
const numbersTo = (last: number): number[] => Array.from({ length: last }, (_, index) => index);

/**
 * Closed at first, but React draws the children all the same. Opening a group therefore only
 * uncovers it, and an entry that throws does so even when nobody opens its group.
 */
function Names({ title, children }: { readonly title: string; readonly children: ReactNode }) {
  return (
    <details className={styles.group}>
      <summary>{title}</summary>
      {children}
    </details>
  );
}

function WordsPage() {
  const text = useText();
  // Most functions here take the text itself; hexagramFullName wants the content language, which
  // is derived from that text so that both speak alike.
  const language = contentLanguageOf(languageOfText(text));
  // Can be undefined while the set isn't there. The rows for nayin and branches then show their
  // names with nothing beneath, and the lines come with a later drawing.
  const natal = useTextSet('natal');
  return (
    <main className={styles.page}>
      <SayDate text={text} />
      <SayAction text={text} />
      <Names title="Hexagrams">
        <ol className={styles.rows}>
          {hexagrams.map((hexagram) => (
            <li key={hexagram.number}>
              <b>{hexagramFullName(language, hexagram)}</b>{' '}
              {localizedHexagramDisplayName(text, hexagram)}
              <br />
              {localizedHexagramImage(text, hexagram)}
              <br />
              {localizedHexagramGloss(text, hexagram)}
            </li>
          ))}
        </ol>
      </Names>
      <Names title="Solar terms and pentads">
        <ul className={styles.rows}>
          {solarTerms.map(({ name }, term) => (
            <li key={name}>
              <b>{solarTermNameOf(text, name)}</b>
              <br />
              {pentadNames[term]
                ?.map((_, place) => pentadPhenologyName(text, term, place))
                .join(' · ')}
            </li>
          ))}
        </ul>
      </Names>
      <Names title="Nayin">
        <ul className={styles.rows}>
          {numbersTo(30).map((index) => (
            <li key={index}>
              <b>{localizedNayinName(text, sexagenaryPairOf(2 * index).nayin)}</b>
              <br />
              {natal?.[nayinEntry(index).name]?.line}
            </li>
          ))}
        </ul>
      </Names>
      <Names title="Branches and animals">
        <ul className={styles.rows}>
          {branches.map((branch, index) => (
            <li key={branch}>
              <b>
                {branch} · {localizedZodiacAnimal(text, branchEntry(index).animal)} ·{' '}
                {doubleHourOfBranch(text, index)}
              </b>
              <br />
              {natal?.[branch]?.line}
            </li>
          ))}
        </ul>
      </Names>
      <Names title="Nine stars">
        <ul className={styles.rows}>
          {numbersTo(9).map((index) => {
            // The stars are numbered from 1, so the indexes 0 to 8 become 1 to 9.
            const star = nineStarEntry(index + 1);
            return (
              <li key={star.name}>
                <b>{localizedNineStarLabel(text, star.name)}</b>
                <br />
                {text(star.explanation)}
              </li>
            );
          })}
        </ul>
      </Names>
      <Names title="Time zones">
        <ul className={styles.rows}>
          {zoneNameTable.map(({ id }) => (
            <li key={id}>{timeZoneLabel(text, id)}</li>
          ))}
        </ul>
      </Names>
    </main>
  );
}

function SayDate({ text }: { readonly text: Text }) {
  const { platform } = useServices();
  const [date, setDate] = useState('2024-02-07');
  const [zoneId, setZoneId] = useState('Europe/Rome');
  // A cleared date field gives year 0, and the defaults fill in month and day, so that the lines
  // after this get numbers. The condition around the list then turns the date away; it lets
  // through real dates from 1901 to 2100.
  const [year = 0, month = 0, day = 0] = date.split('-').map(Number);
  // Four o'clock UTC is noon at an offset of 480 minutes, the same offset that solarTermStatus
  // gets below. Date.UTC counts months from 0, hence the subtraction.
  const noon = Date.UTC(year, month - 1, day, 4);
  // The offset is looked up for that very instant, as it can change with the season. At 60 minutes
  // the last line of the list reads 5:00. Without a zone, as may happen halfway through typing its
  // name, the offset counts as 0 and the line reads 4:00.
  const zone = resolveZoneOffset(zoneId, noon, platform.zone);
  return (
    <section className={styles.say}>
      <input type="date" aria-label="Date" value={date} onChange={(e) => setDate(e.target.value)} />
      <input aria-label="Time zone" value={zoneId} onChange={(e) => setZoneId(e.target.value)} />
      {isRealDate({ year, month, day }) && year > 1900 && year <= 2100 && (
        <ul>
          <li>
            {new CaptionComposer(text)
              .solarDate(year, month, day)
              .map((segment) => segment.text)
              .join('')}
          </li>
          <li>{lunarDateText(text, lunarDateFromGregorian(year, month, day))}</li>
          <li>{termStatusText(text, solarTermStatus(noon, 480))}</li>
          <li>{zoneLabelForLanguage(text, zone)}</li>
          <li>{readingAt(noon, zone?.offsetMinutes ?? 0).hour}:00</li>
        </ul>
      )}
    </section>
  );
}

function SayAction({ text }: { readonly text: Text }) {
  // A German genitive with a name that already ends in s: simply putting the name in would give
  // “Jonass Tasche”. The pair shows how the filling deals with such an ending.
  const [action, setAction] = useState('{child}s Tasche');
  const [companion, setCompanion] = useState('Jonas');
  // The language of the app, not of the words typed. The German example is treated by German rules
  // only while the app speaks German.
  const language = contentLanguageOf(languageOfText(text));
  return (
    <section className={styles.say}>
      <input aria-label="Action" value={action} onChange={(e) => setAction(e.target.value)} />
      <input
        aria-label="Companion"
        value={companion}
        onChange={(e) => setCompanion(e.target.value)}
      />
      <p>{fillActionPlaceholders(language, action, companion)}</p>
    </section>
  );
}

export default { id: 'words', title: 'Words', Component: WordsPage } satisfies CataloguePage;
