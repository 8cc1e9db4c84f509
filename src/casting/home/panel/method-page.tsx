/*
 * Builds the page on which a method receives its input: a header with title and subtitle, and the
 * input below it. MethodPage takes the input from a table by method, except for coins, whose
 * header follows the toss as it happens. CoinsPage listens to the cast frame and passes the landed
 * lines to coinsProgressLine, which words them. That function is exported and needs nothing but a
 * text object and the lines, so the same wording can be spoken elsewhere.
 */
import type { ReactNode } from 'react';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan, writesReadings } from '#l10n/language-traits.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
import { openKnowledgeBasePage } from '#services/knowledge.ts';
import type { CastMethod } from '#signs/engine/casting-request.ts';
import { hexagramForLines } from '#signs/tables/hexagram-lines.ts';
import { hexagramShortTitle } from '#signs/tables/hexagram-meanings.ts';
import { hexagramFullName } from '#signs/tables/hexagram-names.ts';
import { trigrams } from '#signs/tables/trigrams.ts';
import { castMethodLabel } from '#signs/words/cast-method-label.ts';
import { trigramImage, trigramName } from '#signs/words/trigram-texts.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { StaggeredReveal } from '#ui/motion/staggered-reveal.tsx';
import { ForwardChevron } from '#ui/text/chevrons.tsx';
import { useListenable } from '#ui/use-value.ts';
import { CastTime } from '../inputs/cast-time.tsx';
import { CoinLineStack } from '../inputs/coin-line-stack.tsx';
import { DailyDraw } from '../inputs/daily-draw.tsx';
import { NumbersInput } from '../inputs/numbers-input.tsx';
import { ObservedInput } from '../inputs/observed-input.tsx';
import { QuestionText } from '../inputs/question-text.tsx';
import { DetailHeader } from './detail-header.tsx';
import { useHome, useHomeView } from './home-context.ts';
import styles from './method-page.module.css';
import { usePageStep } from './page-step.ts';
import { methodTexts } from './page-texts.ts';

/** Here a method is given what it casts from. */
export function MethodPage({ method }: { readonly method: CastMethod }) {
  const view = useHomeView();
  const text = useText();
  // Leaving here for coins also narrows the method's type to the keys that the inputs table has.
  if (method === 'coins') return <CoinsPage />;
  return (
    <div className={styles.page}>
      <DetailHeader {...methodTexts(text, method, view)} />
      <div className={styles.input}>{inputs[method]}</div>
    </div>
  );
}

/**
 * The elements are created once, when the module loads, and can be shared because they take no
 * props. The Record type makes a method without an entry a compile error.
 */
const inputs: Readonly<Record<Exclude<CastMethod, 'coins'>, ReactNode>> = {
  time: <CastTime />,
  text: <QuestionText />,
  dial: <DialGuide />,
  daily: <DailyDraw />,
  observed: <ObservedInput />,
  numbers: <NumbersInput />,
};

const guideLines = ['dialHoldTurnHint', 'dialOuterRingHint', 'dialReleaseHint'] as const;

function DialGuide() {
  const text = useText();
  const type = useType();
  return (
    <StaggeredReveal progress={usePageStep()} enter={1} leave={2} slidePixels={12}>
      <div className={styles.guide} style={type.plain(13, { height: 1.7, em: 0.08 })}>
        {guideLines.map((line) => (
          <p key={line}>{text(line)}</p>
        ))}
        <Pressable
          className={styles.guideLink}
          testId="home-dial-guide"
          onTap={() => void openKnowledgeBasePage({ anchor: 'method.dial' })}
        >
          {text('readGuideAction')} <ForwardChevron />
        </Pressable>
      </div>
    </StaggeredReveal>
  );
}

function CoinsPage() {
  const { coins } = useHome();
  const { castInput, stepIndex } = useHomeView();
  const text = useText();
  // The newest line counts once its coins are down.
  useListenable(coins.castFrame);
  // The input can hold a line whose coins are still moving, so the subtitle is cut to the landed
  // count: with 4 entered and 3 landed it speaks of 3.
  return (
    <div className={styles.page}>
      <DetailHeader
        title={castMethodLabel(text, 'coins')}
        subtitle={coinsProgressLine(text, castInput.coins.slice(0, coins.landedLineCount))}
        accented={stepIndex === 0}
        note={coins.shaking.isHintVisible && text('coinShakeHint')}
      />
      <div className={styles.coins}>
        <CoinLineStack />
      </div>
    </div>
  );
}

/** How far the coins have come: lines, then the lower trigram, then the hexagram. */
export function coinsProgressLine(text: Text, landed: readonly number[]): string {
  const language = languageOfText(text);
  const content = contentLanguageOf(language);
  // Odd values become true and even ones false, the form in which the hexagram and trigram tables
  // are searched: 7, 8, 9 gives true, false, true.
  const lines = landed.map((line) => line % 2 === 1);
  const count = lines.length;
  if (count === 0) return text('coinsSixTossesHint');
  // A hexagram needs all six lines, so it is looked up here and not earlier. Readers of Han get
  // its full name, others a short title.
  if (count === 6) {
    const hexagram = hexagramForLines(lines);
    const hexagramName = readsHan(language)
      ? hexagramFullName(content, hexagram)
      : hexagramShortTitle(text, hexagram);
    return text('coinsSixLinesCast', { hexagramName });
  }
  // Vietnamese gets the plain digit, the other languages the word from chineseNumeral.
  const countText = language === 'vi' ? String(count) : chineseNumeral(count);
  const progress = text('coinsLinesCast', { countText, count });
  if (count < 3) return progress;
  // Compares by place from the first line on, so with 5 landed lines the fourth and fifth play no
  // part. The assertion relies on the table holding every pattern of three lines; with fewer than
  // three the function has already returned.
  const lower = trigrams.find((trigram) =>
    trigram.lines.every((line, place) => line === lines[place]),
  )!;
  // Languages that neither read Han nor write readings get the trigram's image in place of its
  // name.
  const nameOf = readsHan(language) || writesReadings(language) ? trigramName : trigramImage;
  const named = text('lowerTrigramNamed', { trigramName: nameOf(text, lower) });
  return joinTexts(text, [progress, named]);
}
