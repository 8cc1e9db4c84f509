/*
 * Puts a term challenge into words for the seal, the challenge page and the card that leads to it.
 * The term index gives the Chinese name of the term, and that name is the key to the localized
 * one, which the longer texts are built around. The status line picks its sentence by phase first,
 * and then by completion or by the days left.
 */
import type { TermChallenge } from '#backend/manifest/challenge-schedule.ts';
import { goal } from '#backend/manifest/challenge-schedule.ts';
import { yearPairOf } from '#calendar/sexagenary.ts';
import { solarTerms } from '#calendar/solar-terms.ts';
import { type TermChallengeProgress, totalSeals } from '#days/term-challenge-progress.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { wrapLtrIsolate } from '#l10n/names/date-words.ts';
import { localizedSolarTermName, solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { pillarName } from '#l10n/words/calendar-names.ts';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';

/** 立冬, as it stands on the seal. */
export const termGlyphs = ({ termIndex }: TermChallenge): string => solarTerms[termIndex]!.name;

/**
 * Goes by way of the glyphs, so the name in words and the glyphs on the seal come from the same
 * index.
 */
export const challengeTermName = (text: Text, challenge: TermChallenge): string =>
  solarTermNameOf(text, termGlyphs(challenge));

/** "Winter Begins seal, 2026", 立冬印，丙午年 */
export const sealTileLabel = (text: Text, challenge: TermChallenge): string =>
  text('sealCalendarSealOfYear', {
    name: challengeTermName(text, challenge),
    nameAlt: localizedSolarTermName('en', termGlyphs(challenge)),
    year: pillarName(text, yearPairOf(challenge.termYear)),
    yearAlt: String(challenge.termYear),
  });

/**
 * Seals so far against the goal: with 4 seals, sealedCount is 4 and sealTotal is the goal from the
 * schedule.
 */
export const sealCountText = (text: Text, progress: TermChallengeProgress): string =>
  text('sealProgressCount', { sealedCount: totalSeals(progress), sealTotal: goal });

/** Where the user stands with a challenge, in one line. */
export function termChallengeStatusLine(text: Text, progress: TermChallengeProgress): string {
  const { challenge, phase, term, dayIndex, completedAtMs } = progress;
  const termName = challengeTermName(text, challenge);
  // Comes before any look at completion, so a term that is over reads the same whether or not its
  // seal was earned.
  if (phase === 'over') return text('termFifteenDaysPassed', { termName });
  if (phase === 'active')
    return completedAtMs === undefined
      ? sealCountText(text, progress)
      : joinTexts(text, [
          text('sealCompletedNotice', { sealSubject: termName }),
          text('sealsStampedCount', { sealCount: totalSeals(progress) }),
        ]);
  // Neither over nor active, so the term is still ahead and dayIndex holds the days until it. At 3
  // the text gets the number both as a Chinese numeral and as 3; at 0 there is nothing to count
  // down, and the hour of the start is told instead.
  return dayIndex > 0
    ? text('countdownDaysTo', {
        target: termName,
        daysText: chineseNumeral(dayIndex),
        days: dayIndex,
      })
    : text('termBeginsTodaySentence', { time: wrapLtrIsolate(text, term.localStart), termName });
}
