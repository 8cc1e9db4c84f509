/*
 * Lays out the facts about a sign's moment: the day pillar, the solar term, and as a third either
 * the direction faced or the clock used. An observed sign shows the direction; other methods show
 * the clock, which can be tapped to choose a place. One clock object serves the whole section: it
 * supplies the hint above the facts, the basis in the clock cell, and the actions that choose a
 * place or dismiss the hint.
 */
import type { ReactNode } from 'react';
import { solarTermStatus } from '#calendar/moment.ts';
import { solarTermOccurrenceAt } from '#calendar/solar-terms.ts';
import { ChineseNames } from '#l10n/chinese-names.tsx';
import { joinTexts } from '#l10n/join-texts.ts';
import { pointBetween } from '#l10n/line-breaks.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { localizedNayinName, pillarName } from '#l10n/words/calendar-names.ts';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import type { SolarHint } from '#place/location/solar-observer.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { RowChevron } from '#ui/controls/row-chevron.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AtlasOpener } from './atlas-opener.tsx';
import { facingText } from './facing-text.ts';
import { Section } from './paper-section.tsx';
import styles from './time-and-place.module.css';
import { type ReadingClock, useClockBasis } from './use-clock-basis.ts';

/** When and where a sign was cast. */
export function TimeAndPlace({ sign }: { readonly sign: SignResult }) {
  const text = useText();
  // Held here and not in the cells, so that the hint row, the term cell and the clock cell act on
  // the same state.
  const clock = useClockBasis(sign);
  return (
    <Section name="time_place" title={text('timeAndPlaceTitle')}>
      {clock.hint && <SolarHintRow hint={clock.hint} onTap={clock.choosePlace} />}
      <dl className={styles.facts}>
        <Fact caption={text('dayPillarNayinLabel')}>
          <ChineseNames>{dayPillarText(text, sign)}</ChineseNames>
        </Fact>
        <Fact caption={text('solarTermLabel')}>
          <TermCell sign={sign} onLeave={clock.dismissHint} />
        </Fact>
        {sign.input.methodKind === 'observed' ? (
          <Fact caption={text('placeFacingLabel')}>
            <span data-testid="deep-facing">{facingText(text, sign)}</span>
          </Fact>
        ) : (
          <Fact caption={text('hourPillarLabel')}>
            <ClockCell clock={clock} />
          </Fact>
        )}
      </dl>
    </Section>
  );
}

/**
 * The nayin belongs to the same stem and branch pair as the pillar's name, so both are read from
 * one day pair.
 */
function dayPillarText(text: Text, { calendar }: SignResult): string {
  const { dayPair } = calendar.pillars;
  return joinTexts(text, [pillarName(text, dayPair), localizedNayinName(text, dayPair.nayin)]);
}

function termDayText(text: Text, { input }: SignResult): string {
  // Counted from the sign's own instant and offset, not from now, so the words stay the same
  // whenever the sign is opened.
  const { current, daysSince } = solarTermStatus(input.instantMs, input.tzOffsetMinutes);
  return text('daysAfterTerm', {
    termName: solarTermNameOf(text, current),
    days: daysSince,
    daysText: chineseNumeral(daysSince),
  });
}

interface TermCellProps {
  readonly sign: SignResult;
  /**
   * Passed on to the atlas opener; the section uses it to dismiss the hint.
   */
  readonly onLeave: () => void;
}

function TermCell({ sign, onLeave }: TermCellProps) {
  const text = useText();
  const type = useType();
  const words = termDayText(text, sign);
  // A term comes round every year, so the atlas route needs the year next to the term's index.
  const { index, year } = solarTermOccurrenceAt(sign.input.instantMs, 0);
  return (
    <AtlasOpener
      route="atlasTerm"
      args={{ term: index, year }}
      style={type.plain(14, { height: 1.5 })}
      testId="deep-term"
      onLeave={onLeave}
    >
      {words}
    </AtlasOpener>
  );
}

/**
 * A caption and its value as one dt and dd pair. The div around them is allowed inside a dl and
 * lets the pair be styled as a unit.
 */
function Fact({ caption, children }: { readonly caption: string; readonly children: ReactNode }) {
  const type = useType();
  return (
    <div className={styles.fact}>
      <dt className={styles.caption} style={type.plain(12, { em: 0.14 })}>
        {caption}
      </dt>
      <dd className={styles.value} style={type.plain(14, { height: 1.5 })}>
        {children}
      </dd>
    </div>
  );
}

function ClockCell({ clock }: { readonly clock: ReadingClock }) {
  const text = useText();
  const type = useType();
  const { kind, placeLabel } = clock.basis;
  // Any kind other than solar reads as plain clock time. With a place known, the place takes the
  // first line and this moves below it; without one, this takes the first line and there is no
  // second.
  const reckoning = text(kind === 'solar' ? 'apparentSolarTimeLabel' : 'solarClockTime');
  return (
    <Pressable
      className={styles.place}
      style={type.plain(14, { height: 1.5 })}
      testId="deep-place"
      onTap={() => void clock.choosePlace()}
    >
      <span>
        {placeLabel ?? reckoning}
        <RowChevron />
      </span>
      {placeLabel && (
        <span className={styles.reckoning} style={type.plain(11.5, { height: 1.45, em: 0.04 })}>
          {reckoning}
        </span>
      )}
    </Pressable>
  );
}

interface SolarHintRowProps {
  readonly hint: SolarHint;
  /**
   * Asynchronous, as choosing a place takes time. The row does not wait for the promise and drops
   * it.
   */
  readonly onTap: () => Promise<void>;
}

function SolarHintRow({ hint, onTap }: SolarHintRowProps) {
  const text = useText();
  const type = useType();
  const { ahead, unit, amount } = hint;
  // The amount is already in the unit given, so it is not converted here: 2 with hours reads as
  // two hours, 25 with the other unit as 25 minutes. The amount carries no direction; the flag for
  // ahead picks the sentence around it.
  const offset =
    unit === 'hours'
      ? text('solarOffsetHours', { count: amount })
      : text('minutesCount', { minutes: amount });
  return (
    <Pressable
      className={styles.hint}
      style={type.plain(12.5, { height: 1.6, em: 0.03 })}
      testId="deep-solar-hint"
      onTap={() => void onTap()}
    >
      <span className={styles.dot} />
      <span>
        {text(ahead ? 'solarAheadOfClock' : 'solarBehindClock', { offset })}
        {pointBetween}
        <span className={styles.link}>{text('solarUseLocation')}</span>
      </span>
    </Pressable>
  );
}
