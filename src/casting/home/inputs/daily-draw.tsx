/*
 * Shows what belongs to the draw of a day: its date, the place, and below them the recent draws,
 * or a note on the basis of the draw when there are none. It keeps no state of its own; date and
 * pillars come from the home view's moment, the past draws from home.dailyHistory. A tap on a past
 * draw hands that sign to home.openCastResult, without an entrance.
 */
import { contentLanguageOf } from '#l10n/content-language.ts';
import { shortDay } from '#l10n/names/date-words.ts';
import { useText } from '#l10n/use-text.tsx';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { StaggeredReveal } from '#ui/motion/staggered-reveal.tsx';
import { useHome, useHomeView } from '../panel/home-context.ts';
import { usePageStep } from '../panel/page-step.ts';
import { Chevron } from './chevron.tsx';
import styles from './daily-draw.module.css';
import { PlaceRow } from './place-row.tsx';
import { SectionLabel, SettingsRow } from './rows.tsx';

/** The day of the draw, its place, and the draws before. */
export function DailyDraw() {
  const home = useHome();
  const { momentSnapshot } = useHomeView();
  const text = useText();
  const type = useType();
  const step = usePageStep();
  // The lunar date may be missing. With one, it is the row's value and the civil day its subtitle;
  // without one, the civil day moves up to the value and the subtitle stays empty, so the day
  // isn't shown twice.
  const { pillars, lunarDate } = momentSnapshot;
  const monthDay = shortDay(text, pillars.civil);
  // Asked for anew with each render, so the list is as fresh as the last render of this component.
  const { recent } = home.dailyHistory();
  // Names of hexagrams are looked up by content language, which is derived from the interface
  // language. The labels and dates around them go through text instead.
  const language = contentLanguageOf(type.language);
  return (
    <div className={styles.daily}>
      <SettingsRow
        title={text('pickerDateLabel')}
        value={lunarDate ? lunarDateText(text, lunarDate) : monthDay}
        subtitle={lunarDate && monthDay}
      />
      <StaggeredReveal progress={step} enter={1} leave={2} slidePixels={12}>
        <div data-testid="daily-mid">
          <PlaceRow />
        </div>
      </StaggeredReveal>
      <div className={styles.gap} />
      <StaggeredReveal progress={step} enter={2} leave={2}>
        <div className={styles.recent} data-testid="daily-large">
          {recent.length > 0 ? (
            <>
              <SectionLabel title={text('dailyCardRecentTitle')} />
              {recent.map((sign) => (
                <Pressable
                  key={sign.id}
                  className={styles.draw}
                  press={{ scale: 1 }}
                  testId={`daily-recent-${sign.id}`}
                  onTap={() => home.openCastResult(sign, { entrance: 'none' })}
                >
                  <span style={type.plain(13.5, { em: 0.08 })}>
                    {shortDay(text, sign.calendar.civil)}
                  </span>
                  <span className={styles.name} style={type.serif(15, { em: 0.1 })}>
                    {localizedHexagramName(language, sign.reading.primary)}
                  </span>
                  <Chevron style={type.plain(13)} />
                </Pressable>
              ))}
            </>
          ) : (
            <p className={styles.note} style={type.plain(12.5, { height: 1.7, em: 0.08 })}>
              {text('dailyCardBasisNote')}
            </p>
          )}
        </div>
      </StaggeredReveal>
    </div>
  );
}
