/*
 * Shows one day: its lunar date, its title, a way to the day's own page, and its signs with their
 * actions as checkboxes. The signs are looked up in the calendar's index by the text of the date,
 * and a day without any gets a panel that leads to casting instead. Each sign reads its own
 * record, and a tap on an action changes the store and not any state held here. The check mark
 * then follows from the record.
 */
import { type GregorianDate, gregorianDateText } from '#calendar/gregorian.ts';
import { longDay } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import { doubleHourOfBranch } from '#l10n/words/calendar-names.ts';
import { useSignRecord } from '#reading/card/sign-card/use-sign-record.ts';
import { slipFaceOf } from '#reading/shelf/slip/slip-face.ts';
import { slipMarks } from '#reading/shelf/slip/slip-marks.ts';
import { SlipPicture, useSlipLook } from '#reading/shelf/slip/slip-picture.tsx';
import { SlipSheet } from '#reading/shelf/slip/slip-sheet.tsx';
import { keepChange } from '#services/keep-change.ts';
import { useReadings } from '#services/use-readings.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { signListTitle } from '#signs/words/sign-texts.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SettingsRowCard } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { ActivityEmptyPanel } from '../activity/activity-empty-panel.tsx';
import { lunarDayOfSign } from '../lunar-day-of-sign.ts';
import { openSignFromMe } from '../open-sign.ts';
import { useGoCasting } from '../use-go-casting.ts';
import styles from './seal-day-detail.module.css';
import type { SealCalendar } from './use-seal-calendar.ts';

interface SealDayDetailProps {
  readonly date: GregorianDate;
  /**
   * Just the two parts it needs, so that it does not depend on the rest of the calendar.
   */
  readonly calendar: Pick<SealCalendar, 'index' | 'today'>;
  readonly onOpenDay: (date: GregorianDate) => void;
}

/** A day's signs, each with its actions to be sealed. */
export function SealDayDetail({ date, calendar, onOpenDay }: SealDayDetailProps) {
  const { index, today } = calendar;
  const text = useText();
  const type = useType();
  const goCasting = useGoCasting();
  // Serves as key of the index and for comparing days. Year, month and day stand in this order
  // with two digits for the last two, so that texts sort like dates: 2026-09-30 comes before
  // 2026-10-01.
  const key = gregorianDateText(date);
  const signs = index.signsByDay.get(key) ?? [];
  // Undefined on a day without signs. That leaves the lunar date empty, as it is taken from a
  // sign, and brings up the empty panel, whose message differs between a day gone by and today or
  // later.
  const [newest] = signs;
  return (
    <div className={styles.detail} data-testid={`seal-day-detail-${key}`}>
      <p className={styles.lunarDate} style={type.plain(12)}>
        {newest && lunarDayOfSign(text, newest)}
      </p>
      <h2 className={styles.title} style={type.display(22, { weight: 700, height: 1.2, em: 0.2 })}>
        {longDay(text, date)}
      </h2>
      <Pressable
        className={styles.openDay}
        style={type.plain(14)}
        testId="seal-open-day"
        onTap={() => onOpenDay(date)}
      >
        {text('thisDay')} <ForwardChevron />
      </Pressable>
      {signs.map((sign) => (
        <SignOfDay key={sign.id} sign={sign} isToday={key === gregorianDateText(today)} />
      ))}
      {!newest && (
        <ActivityEmptyPanel
          icon="seal"
          message={text(key < gregorianDateText(today) ? 'noCardOnDay' : 'noCardYet')}
          action={text('castACard')}
          onTap={goCasting}
        />
      )}
    </div>
  );
}

/**
 * Used both for laying out the marks and for the picture that draws them; with two different sizes
 * the marks would not fit the slip.
 */
const slipSize = { width: 77, height: 188 };

interface SignOfDayProps {
  readonly sign: SignResult;
  /**
   * Reaches both the face, from which the marks are made, and the sheet around the picture.
   */
  readonly isToday: boolean;
}

function SignOfDay({ sign, isToday }: SignOfDayProps) {
  const readings = useReadings();
  const text = useText();
  const type = useType();
  const look = useSlipLook();
  // Gives each action with its isSealed, so the checkboxes have no state of their own that could
  // differ from what is stored.
  const { actions } = useSignRecord(readings, sign);
  const marks = slipMarks(slipSize, slipFaceOf(sign, { readings, text, isToday }), look);
  // The card and the actions are separate controls: a tap on the card opens the sign, a tap on an
  // action seals it or takes the seal off again. The promise of that change goes to keepChange, as
  // the tap itself waits for nothing.
  return (
    <section className={styles.sign}>
      <SettingsRowCard>
        <Pressable
          className={styles.card}
          testId={`seal-sign-${sign.id}`}
          onTap={() => openSignFromMe(sign)}
        >
          <SlipSheet isToday={isToday}>
            <SlipPicture marks={marks} {...slipSize} />
          </SlipSheet>
          <span className={styles.words}>
            <span style={type.serif(22, { height: 1.3 })}>{signListTitle(text, sign)}</span>
            <span className={styles.hour} style={type.plain(12, { height: 1.3 })}>
              {doubleHourOfBranch(text, sign.calendar.pillars.hourBranch)}
            </span>
          </span>
          <Icon name="forward" className={styles.chevron} />
        </Pressable>
      </SettingsRowCard>
      <h3 className={styles.heading} style={type.plain(12)}>
        {text('threeForToday')}
      </h3>
      {actions.map(({ id, text: action, isSealed }) => (
        <Pressable
          key={id}
          role="checkbox"
          aria-checked={isSealed}
          className={styles.action}
          testId={`seal-action-${id}`}
          onTap={() => void keepChange(readings.toggleSignAction(sign.id, id))}
        >
          <span className={styles.mark}>{isSealed && <Icon name="check" size={14} />}</span>
          <span className={styles.actionText} style={type.serif(15, { height: 1.7 })}>
            {action}
          </span>
        </Pressable>
      ))}
    </section>
  );
}
