/*
 * Draws a strip of solar-term panels, made of pentad cells, that moves under a marker, with a foot
 * line naming the present pentad. PentadScrollFace works out the present once with scrollNow and
 * hands it to the panels, the roll and the foot, so that they agree. Colours and offsets reach the
 * stylesheet as custom properties. When the term changes and motion is allowed, the track is
 * marked as rolling, and onGone is called when an animation on it ends.
 */
import type { CSSProperties } from 'react';
import { graphemes } from '#base/graphemes.ts';
import { twoDigits } from '#calendar/gregorian.ts';
import type { PentadRange } from '#calendar/pentads.ts';
import { solarTermOccurrence } from '#calendar/solar-terms.ts';
import { joinSpokenParts } from '#l10n/join-spoken-parts.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { pointBetween } from '#l10n/line-breaks.ts';
import { clockText, shortDay } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { pentadOrdinalLabel, pentadPhenologyName } from '#l10n/words/pentads.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { DesignBox } from '../../desk/design-box.tsx';
import type { DeskForm, FaceProps } from '../../desk/desk-form.ts';
import { clockTextOf, termWithPentad } from '../../desk/face-texts.ts';
import { useLeaving, useMayMove } from '../../desk/use-leaving.ts';
import styles from './pentad-scroll.module.css';
import { scrollPaletteFor } from './scroll-palette.ts';
import {
  offsetBeforeRoll,
  type ScrollNow,
  type ScrollTerm,
  scrollNow,
  scrollOffset,
  shownTerms,
} from './scroll-year.ts';

/** The composition is fixed, so its letters keep their size in it. */
function useFixedType() {
  // Wraps both type helpers so that the size asked for is the size set: fontSize comes after the
  // spread and so replaces the helper's own.
  const { plain, display, language } = useType();
  const fixed =
    (type: typeof plain) =>
    (size: number, options?: Parameters<typeof plain>[1]): CSSProperties => ({
      ...type(size, options),
      fontSize: size,
    });
  return { plain: fixed(plain), display: fixed(display), isHan: readsHan(language) };
}

function PentadScrollFace({ frame }: FaceProps) {
  const { instantMs, moment, skin } = frame;
  const { offsetMinutes } = moment;
  const now = scrollNow(instantMs, offsetMinutes);
  const mayMove = useMayMove(frame);
  // The key is made of year and index, so it changes with the term but not with the pentad or the
  // minute.
  const { leaving, onGone } = useLeaving(
    now.term,
    `${now.term.year} ${now.term.index}`,
    () => mayMove,
  );
  const isRolling = leaving !== undefined && mayMove;
  // Only when term 23 gives way to term 0 does shownTerms need to put the old year's last panel in
  // front; otherwise the first term stands alone.
  const isYearTurning = isRolling && leaving.index === 23 && now.term.index === 0;
  const terms = shownTerms(now, offsetMinutes, isYearTurning);
  const palette = scrollPaletteFor(skin);
  // Names are lower-cased on the way, so paperTop becomes --scroll-papertop. Custom properties are
  // case-sensitive, and the stylesheet has to use that spelling.
  const colors = Object.fromEntries(
    Object.entries(palette).map(([name, color]) => [`--scroll-${name.toLowerCase()}`, color]),
  );
  // Both offsets are counted from the same number of panels. If the list grew for one and not the
  // other, the roll would start or end a panel's width off.
  const track = {
    '--offset': `${scrollOffset(terms.length, now.pentad, now.share)}px`,
    '--offset-before': `${offsetBeforeRoll(terms.length)}px`,
  } as CSSProperties;
  return (
    <DesignBox testId={`pentad-scroll-${frame.isStill ? 'static' : 'live'}`}>
      <div className={styles.scroll} style={colors as CSSProperties}>
        <div className={styles.window}>
          <div
            className={styles.track}
            style={track}
            data-rolling={isRolling || undefined}
            onAnimationEnd={onGone}
          >
            {terms.map((shown, place) => (
              <TermPanel
                key={shown.term.julianDay}
                shown={shown}
                now={now}
                isLast={place === terms.length - 1}
              />
            ))}
            <Roll now={now} offsetMinutes={offsetMinutes} />
          </div>
        </div>
        <i className={styles.rod} data-side="left" />
        <i className={styles.rod} data-side="right" />
        <i className={styles.marker} data-testid="pentad-scroll-marker" />
      </div>
      <FootLine now={now} />
    </DesignBox>
  );
}

interface PanelProps {
  readonly shown: ScrollTerm;
  readonly now: ScrollNow;
  readonly isLast: boolean;
}

const termsInYear = 24;

function TermPanel({ shown, now, isLast }: PanelProps) {
  const text = useText();
  const type = useFixedType();
  const { term, pentads } = shown;
  const begins = joinTexts(
    text,
    [shortDay(text, term.localStart), clockText(text, term.localStart)],
    ' ',
  );
  // Whole terms from the present one, negative for the past. Term 23 of last year seen from term 0
  // is -24 + 23 - 0 = -1, so the count runs on across the turn of the year.
  const termsAway = (term.year - now.term.year) * termsInYear + term.index - now.term.index;
  return (
    <section className={styles.panel} data-last={isLast || undefined}>
      <header className={styles.header}>
        <b style={type.display(21, { weight: 500, em: 0.14 })}>
          {solarTermNameOf(text, term.name)}
        </b>
        <span style={type.plain(11)}>
          {isLast ? text('faceTermBeginsAt', { time: begins }) : begins}
        </span>
      </header>
      <div className={styles.cells}>
        {pentads.map((range, index) => (
          <PentadCell
            key={range.startMs}
            range={range}
            ordinal={pentadOrdinalLabel(text, index)}
            name={pentadPhenologyName(text, term.index, index)}
            away={3 * termsAway + index - now.pentad}
            share={now.share}
          />
        ))}
      </div>
    </section>
  );
}

interface CellProps {
  readonly range: PentadRange;
  readonly ordinal: string;
  readonly name: string;
  /** In pentads from the present one, which is 0. */
  readonly away: number;
  /**
   * How far the present pentad has run. Every cell is given it, but only the one with `away` 0
   * uses it.
   */
  readonly share: number;
}

function PentadCell({ range, ordinal, name, away, share }: CellProps) {
  const text = useText();
  const type = useFixedType();
  // The bar is full for past pentads, empty for coming ones and partly filled for the present one.
  const passed = away === 0 ? share : away < 0 ? 1 : 0;
  // Cells fade alike on both sides: 1 for the present one, then 0.796 and 0.456, and from three
  // away the floor of 0.16, so that none vanishes.
  const opacity = Math.max(0.16, 1 - Math.max(0, Math.abs(away) - 0.4) * 0.34);
  return (
    <div className={styles.cell} data-now={away === 0 || undefined} style={{ opacity }}>
      <span className={styles.ordinal} style={type.plain(11, { em: 0.16 })}>
        {ordinal}
      </span>
      <PentadName name={name} />
      <span className={styles.dates} style={type.plain(11, { em: 0.06 })}>
        {dateRange(text, range)}
      </span>
      <i className={styles.bar} style={{ '--passed': passed } as CSSProperties} />
    </div>
  );
}

function dateRange(text: Text, { firstDate, lastDate }: PentadRange): string {
  // English pads days and months to two digits, so 5 becomes 05; other languages keep the bare
  // number.
  const number = languageOfText(text) === 'en' ? twoDigits : String;
  const [startDay, endDay] = [number(firstDate.day), number(lastDate.day)];
  const [startMonth, endMonth] = [number(firstDate.month), number(lastDate.month)];
  // The month is named once if both ends share it. Both were formatted by the same function, so
  // comparing the texts is as good as comparing the numbers.
  return startMonth === endMonth
    ? text('faceDateRangeSameMonth', { month: startMonth, startDay, endDay })
    : text('faceDateRangeTwoMonths', { startMonth, startDay, endMonth, endDay });
}

/** Characters stand in one column, or in two from the right. */
function PentadName({ name }: { readonly name: string }) {
  const type = useFixedType();
  // Names in other scripts run as ordinary words, since the columns below put each sign on its own
  // line.
  if (!type.isHan)
    return (
      <span className={styles.words} style={type.display(15, { weight: 500, height: 1.45 })}>
        {name}
      </span>
    );
  // Splitting by grapheme keeps a sign of several code units whole.
  const signs = graphemes(name);
  // Up to five signs stay in one column. Longer names are halved with the odd sign in the first
  // column, so 7 become 4 and 3.
  const half = signs.length < 6 ? signs.length : Math.ceil(signs.length / 2);
  // A short name leaves the second half empty; it is dropped here so that the count of columns,
  // and with it the larger size, comes out right.
  const columns = [signs.slice(0, half), signs.slice(half)].filter(({ length }) => length > 0);
  const size = columns.length === 1 ? 28 : 24;
  return (
    <span className={styles.columns} style={type.display(size, { height: 1.22 })}>
      {columns.map((column) => (
        <span key={column.join('')}>{column.join('\n')}</span>
      ))}
    </span>
  );
}

/** What of the year is still rolled up, with the name of the term that comes first. */
function Roll({ now, offsetMinutes }: { readonly now: ScrollNow; readonly offsetMinutes: number }) {
  const text = useText();
  const type = useFixedType();
  const { term } = now;
  // At term 23 this asks for index 24 of the same year, so it relies on solarTermOccurrence
  // carrying past the year's end.
  const next = solarTermOccurrence(term.year, term.index + 1, offsetMinutes);
  const name = solarTermNameOf(text, next.name);
  return (
    <i className={styles.roll} data-testid="pentad-scroll-roll">
      {languageOfText(text) !== 'en' && (
        <span data-han={type.isHan || undefined} style={type.display(12, { height: 1.15 })}>
          {type.isHan ? graphemes(name).join('\n') : name}
        </span>
      )}
    </i>
  );
}

function FootLine({ now }: { readonly now: ScrollNow }) {
  const text = useText();
  const type = useFixedType();
  const { term, pentad } = now;
  return (
    <p className={styles.foot} data-testid="pentad-scroll-foot">
      <FittedText>
        <span style={type.display(17)}>{solarTermNameOf(text, term.name)}</span>
        <span className={styles.quiet} style={type.plain(13)}>
          {`${pointBetween}${pentadOrdinalLabel(text, pentad)} `}
        </span>
        <span style={type.plain(14)}>{pentadPhenologyName(text, term.index, pentad)}</span>
      </FittedText>
    </p>
  );
}

export const pentadScroll: DeskForm = {
  Face: PentadScrollFace,
  // The spoken form is built from the frame alone and draws on nothing the component has worked
  // out.
  speak: (text, frame) =>
    joinSpokenParts(text, [clockTextOf(text, frame), termWithPentad(text, frame)]),
};
